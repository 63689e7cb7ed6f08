#pragma once

#include "base/data/config_table.h"

// The packs that activities sell, for crystals or in the phone's store. A pack of the store is
// known by its charge_id.
namespace vyn {

// -- In the store

// One for each level that the player reaches, cheaper for a while.
struct ActivityLevelChargeGiftTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> level{this, "level_condition"};
  Column<int> gift{this, "gift"};
  Column<std::string> productID{this, "ios_product_id"};
  Column<std::string> discountProductID{this, "discount_ios_product_id"};
  Column<int> chargeID{this, "charge_id"}, discountChargeID{this, "discount_charge_id"};
  Column<double> charge{this, "charge"}, discountCharge{this, "discount_charge"};
  explicit ActivityLevelChargeGiftTable(const std::string& file = "activity_level_charge_gift") {
    parse(file);
  }
};
TABLE(ActivityLevelChargeGiftTable, activityLevelChargeGift)
struct ActivityLevelChargeGiftTable2 : ActivityLevelChargeGiftTable {
  ActivityLevelChargeGiftTable2() : ActivityLevelChargeGiftTable("activity_level_charge_gift2") {}
};
TABLE(ActivityLevelChargeGiftTable2, activityLevelChargeGift2)

struct StorePackTable : ConfigTable {
  Column<double> charge{this, "charge"}, originalCharge{this, "original_charge"};
  Column<int> giftId{this, "gift_id"};
  // 0 where the price hasn't fallen.
  double formerPrice(int64_t id) const {
    return originalCharge(id) > charge(id) ? originalCharge(id) : 0;
  }
};

struct ActivityMonthLimitTable : StorePackTable {
  Column<std::string> name{this, "name"};
  Column<std::string> iosProductId{this, "ios_product_id"};
  Column<int> buyLimit{this, "buy_limit"};  // 0: none
  Column<int> vipLimit{this, "vip_limit"};  // below it the pack isn't shown
  explicit ActivityMonthLimitTable(const std::string& file = "activity_month_limit") {
    parse(file, "charge_id");
  }
};
TABLE(ActivityMonthLimitTable, activityMonthLimit)
struct ActivityMonthLimit2Table : ActivityMonthLimitTable {
  ActivityMonthLimit2Table() : ActivityMonthLimitTable("activity_month_limit2") {}
};
TABLE(ActivityMonthLimit2Table, activityMonthLimit2)
struct ActivityMonthLimit3Table : ActivityMonthLimitTable {
  ActivityMonthLimit3Table() : ActivityMonthLimitTable("activity_month_limit3") {}
};
TABLE(ActivityMonthLimit3Table, activityMonthLimit3)

struct ActivityNewServerPushTable : StorePackTable {
  Column<std::string> name{this, "name"};
  Column<int> diamond{this, "diamond"};    // crystals besides the gift
  Column<int> discount{this, "discount"};  // in percent
  Column<int> buyLimit{this, "buy_limit"};
  Column<std::string> iosProductID{this, "ios_product_id"};
  Column<std::string> icon{this, "icon"};
  ActivityNewServerPushTable() { parse("activity_new_server_push", "charge_id"); }
};
TABLE(ActivityNewServerPushTable, newServerPush)

struct ActivitySelectGiftTable : StorePackTable {
  Column<std::string> name{this, "name"};
  Column<std::string> iosProductId{this, "ios_product_id"};
  ActivitySelectGiftTable() { parse("activity_select_gift", "charge_id"); }
  int chargeId(int position) const { return nth(ids(), position); }
};
TABLE(ActivitySelectGiftTable, activitySelectGift)

struct ActivityTimeLimitTable : StorePackTable {
  Column<std::string> chargeName{this, "name"};
  Column<std::string> iosProductID{this, "ios_product_id"};
  ActivityTimeLimitTable() { parse("activity_time_limit", "charge_id"); }
  int chargeId(int position) const { return nth(ids(), position); }
};
TABLE(ActivityTimeLimitTable, activityTimeLimit)

// -- For crystals

struct CrystalPackTable : ConfigTable {
  Column<std::string> name{this, "name", " "};
  Column<std::string> price{this, "price"};
  // Without a discount it is the price.
  int discount_price(int64_t id) const {
    return discounted_(id).value_or(Value(price(id)).toInt());
  }
  double formerPrice(int64_t id) const { return discounted_(id) ? Value(price(id)).number() : 0; }

 private:
  Column<std::optional<int>> discounted_{this, "discount_price"};
};

struct ActivityNewYearTable : CrystalPackTable {
  Column<int> discount{this, "discount", 10};  // tenths of the price
  Column<int> gift{this, "gift_id"};
  Column<int> buylimit{this, "buy_limit"};
  Column<std::string> gift_list{this, "gift_list", " "};
  Column<std::string> icon{this, "icon"};
  Column<int> limit_type{this, "limit_type", 3};
  Column<int> level_limit{this, "level_limit"};
  ActivityNewYearTable() { parse("activity_newyear"); }
};
TABLE(ActivityNewYearTable, activityNewYear)

struct ActivitySpringFestivalTable : CrystalPackTable {
  Column<int> discount{this, "discount", 10};
  Column<int> gift{this, "gift_id"};
  Column<int> buyCount{this, "buy_limit"};
  Column<std::string> gift_list{this, "gift_list", " "};
  Column<std::string> icon{this, "icon"};
  Column<int> vip{this, "vip"};
  explicit ActivitySpringFestivalTable(const std::string& file = "activity_springfestival") {
    parse(file);
  }
};
TABLE(ActivitySpringFestivalTable, activitySpringFestival)
struct ActivityPetGiftTable : ActivitySpringFestivalTable {
  Column<std::vector<int>> detailIcon{this, "detail_icon"};
  Column<std::string> detailText{this, "detail_text"};
  ActivityPetGiftTable() : ActivitySpringFestivalTable("activity_petgift") {}
};
TABLE(ActivityPetGiftTable, activityPetGift)

// What patrons can buy each week. Some let them choose.
struct ActivityVipGiftTable : CrystalPackTable {
  Column<int> giftid{this, "gift_id"};
  Column<int> buylimit{this, "buy_limit"};
  Column<int> level_limit{this, "vip_limit"};  // the VIP level
  Column<std::vector<int>> giftChoice{this, "gift_choice"};
  Column<int> giftChoiceNum{this, "gift_choice_num"};
  Column<std::vector<std::string>> dropDesc{this, "drop_desc"};
  Column<std::string> dropIcon{this, "drop_icon"};
  Column<int> type{this, "type"}, week{this, "week"};
  Index<int> ofType{&type};
  ActivityVipGiftTable() { parse("activity_vipoff"); }
  // The week of the first row of this type.
  int getWeekByType(int ofThis) const {
    const std::vector<int>& rows = ofType(ofThis);
    return rows.empty() ? 0 : week(*std::ranges::min_element(rows));
  }
};
TABLE(ActivityVipGiftTable, ActivityVipGift)

// -- Dates, one sweet after the other

struct ActivityIdDateTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> charge{this, "charge"};
  Column<int> giftID{this, "gift_id"};
  ActivityIdDateTable() { parse("activity_date_indonesia"); }
};
TABLE(ActivityIdDateTable, activityIdDate)

}  // namespace vyn
