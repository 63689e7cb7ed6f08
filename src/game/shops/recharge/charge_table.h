#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What the crystal shop sells for real money, by charge id: heaps of crystals, and cards that bring
// a privilege for some days.
struct ChargeTable : ConfigTable {
  Column<std::string> chargeName{this, "name"};
  Column<double> charge{this, "charge"};  // the price
  Column<int> diamond{this, "diamond"};
  Column<int> extraDiamond{this, "extra_diamond"};             // on top
  Column<int> firstExtraDiamond{this, "first_extra_diamond"};  // instead of that, the first time
  Column<int> monthCard{this, "month_card"};                   // how many days a card counts
  Column<std::string> iconUrl{this, "icon"};
  Column<std::string> iosProductID{this, "ios_product_id"};

  std::vector<int> getChargeIds() const;     // the heaps of crystals
  std::vector<int> getPrivilegeIds() const;  // the cards

  ChargeTable() { parse("charge", "charge_id"); }

 private:
  Column<int> isPrivilege_{this, "is_privilege"};
  Column<int> showType_{this, "show_type", 1};  // 0 for what the shop shows
};

TABLE(ChargeTable, charge)

}  // namespace vyn
