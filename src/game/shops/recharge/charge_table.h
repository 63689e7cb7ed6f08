#pragma once

#include <optional>

#include "base/data/config_table.h"

namespace vyn {

// What the crystal shop sells for real money, by charge id: heaps of crystals, and cards that bring
// a privilege for some days.
struct ChargeTable : ConfigTable {
  Column<std::string> chargeName{this, "name"}, chargeNameNew{this, "name_new", lines};
  Column<std::string> chargeDoubleName{this, "first_charge_name"};
  Column<int> showType{this, "show_type", 1};  // 0 for what the shop shows
  Column<int> isPrivilege{this, "is_privilege"};
  Column<double> charge{this, "charge"};  // the price
  Column<int> diamond{this, "diamond"};
  Column<int> extraDiamond{this, "extra_diamond"};             // on top
  Column<int> firstExtraDiamond{this, "first_extra_diamond"};  // instead of that, the first time
  Column<int> monthCard{this, "month_card"};                   // how many days a card is valid
  Column<int> monthCardSort{this, "month_card_sort"}, cardType{this, "card_type"};
  Column<std::string> iconUrl{this, "icon"}, iconNew{this, "icon_new"};
  Column<int> recommend{this, "recommend"}, firstRecommend{this, "first_recommend"};
  Column<std::string> iosProductID{this, "ios_product_id"};
  Column<int> buyLimit{this, "buy_limit"};

  std::vector<int> getChargeIds() const;            // the heaps of crystals
  std::vector<int> getPrivilegeIds() const;         // the cards
  std::optional<int> chargeId(int position) const;  // of a heap, from 1
  int bonus(int id, bool isFirst) const { return (isFirst ? firstExtraDiamond : extraDiamond)(id); }
  int beforeId(int discountID) const;  // the offer of which this is the cheaper twin, or 0

  ChargeTable() { parse("charge", "charge_id"); }

 private:
  Column<int> discountChargeID_{this, "discount_charge_id"};
};

// Offers for real money that features make, by charge id.
struct ChargeListTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"}, vipExp{this, "vip_exp"}, diamond{this, "diamond"};
  Column<double> charge{this, "charge"}, originalCharge{this, "original_charge"};
  Column<std::string> iosProductId{this, "ios_product_id"};
  ChargeListTable() { parse("charge_list", "charge_id"); }
};

TABLE(ChargeTable, charge)
TABLE(ChargeListTable, chargeList)

}  // namespace vyn
