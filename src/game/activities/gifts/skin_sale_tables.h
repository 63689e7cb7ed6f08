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

struct ActivitySkinCharge2Table : ActivitySkinChargeTable {
  ActivitySkinCharge2Table() : ActivitySkinChargeTable("activity_skin_charge2") {}
};
TABLE(ActivitySkinCharge2Table, activitySkinCharge2)

struct ActivitySkinTable : ConfigTable {
  Column<int> gift{this, "gift_id"};
  Column<int> price{this, "price"}, discountPrice{this, "discount_price"};
  Column<int> skinItem{this, "skin_item"};
  ActivitySkinTable() { parse("activity_skin"); }
};
TABLE(ActivitySkinTable, activitySkin)
struct ActivitySkinDiscountTable : ConfigTable {
  Column<int> gift{this, "gift_id"};
  Column<int> skinItem{this, "skin_item"};
  Column<int> price{this, "price"};
  ActivitySkinDiscountTable() { parse("activity_skin_discount"); }
};
TABLE(ActivitySkinDiscountTable, activitySkinDiscount)

// Whole suits. A player who has taken one can't take those that it excludes.
struct ActivitySkinConsumeSetTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> consume{this, "consume"};  // crystals to spend
  Column<std::vector<int>> exclude{this, "exclude"};
  Column<int> gift{this, "gift"};
  Column<int> vipLimit{this, "vip_limit"};
  ActivitySkinConsumeSetTable() { parse("activity_skin_consume_set"); }
};
TABLE(ActivitySkinConsumeSetTable, activitySkinConsumeSet)
struct ActivityHotSpringTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::vector<int>> exclude{this, "exclude"};
  Column<int> getGift{this, "gift"};
  explicit ActivityHotSpringTable(const std::string& file = "activity_skin_set") { parse(file); }
  int charge(int64_t id) const { return nth(charges_(id), 1); }  // crystals to buy

 private:
  Column<std::vector<int>> charges_{this, "charge"};
};
TABLE(ActivityHotSpringTable, activityHotSpring)
struct ActivityHotSpring2Table : ActivityHotSpringTable {
  ActivityHotSpring2Table() : ActivityHotSpringTable("activity_skin_set2") {}
};
TABLE(ActivityHotSpring2Table, activityHotSpring2)

// Steps that make a skin cheaper, for one's own purchases and those of the region.
struct ActivitySkinWarmUpTable : ConfigTable {
  Column<int> gift{this, "gift"};
  Column<int> serverCharge{this, "server_charge"}, serverDiscount{this, "server_discount"};
  Column<int> charge{this, "charge"}, discount{this, "discount"};
  ActivitySkinWarmUpTable() { parse("activity_skin_warmup"); }
};
TABLE(ActivitySkinWarmUpTable, activitySkinWarmUp)
// Rows are known by the skin's item. Heat gathers, and brings the price down.
struct ActivitySkinWarmUpNewTable : ConfigTable {
  Column<int> price{this, "price"};
  Column<std::vector<int>> heatPoint{this, "heat_point"}, discountPoint{this, "discount_point"};
  Column<int> heatPointIncrease{this, "heat_point_increase"};
  Column<int> recharge{this, "recharge"};
  Column<int> exDiscount{this, "ex_discount"};
  Column<int> gift{this, "gift"};
  ActivitySkinWarmUpNewTable() { parse("activity_skin_warmup_new", "skin_item"); }
};
TABLE(ActivitySkinWarmUpNewTable, activitySkinWarmUpNew)

// A wardrobe in which each further suit costs less.
struct ActivityMultiskinSellTable : ConfigTable {
  Column<int> giftId{this, "gift_id"};
  Column<int> skinItem{this, "skin_item"};
  Column<int> price{this, "price"};
  Column<std::string> titleText{this, "title_text"};
  ActivityMultiskinSellTable() { parse("activity_multiskin_sell"); }
};
TABLE(ActivityMultiskinSellTable, activityMultiskinSell)
struct ActivityMultiskinDiscountTable : ConfigTable {
  Column<int> discount{this, "discount"};
  ActivityMultiskinDiscountTable() { parse("activity_multiskin_discount"); }
};
TABLE(ActivityMultiskinDiscountTable, activityMultiskinDiscount)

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
