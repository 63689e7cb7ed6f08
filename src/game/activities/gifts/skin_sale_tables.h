#pragma once

#include "base/data/config_table.h"

// The activities that sell or give away skins.
namespace vyn {

struct ActivitySkinChargeTable : ConfigTable {
  Column<int> gift{this, "gift_id"};
  Column<int> price{this, "price"};  // crystals to buy
  Column<int> skinItem{this, "skin_item"};
  explicit ActivitySkinChargeTable(const std::string& file = "activity_skin_charge") {
    parse(file);
  }
};
TABLE(ActivitySkinChargeTable, activitySkinCharge)

// Missions before a skin goes on sale. Those of type 1 bring a gift, the others a discount.
struct ActivitySkinWarmup2Table : ConfigTable {
  Column<int> type{this, "type"};
  Column<int> reqType{this, "req_type"};
  Column<int> req{this, "req"};
  Column<std::string> desc{this, "desc"};
  Column<double> discount{this, "discount"};
  Column<int> gift{this, "gift"};
  ActivitySkinWarmup2Table() { parse("activity_skin_warmup2"); }
};
TABLE(ActivitySkinWarmup2Table, activitySkinWarmup2)

}  // namespace vyn
