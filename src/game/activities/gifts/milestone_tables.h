#pragma once

#include "base/data/config_table.h"

// Activities that pay out as the player's purchases, days or levels add up.
namespace vyn {

// Type 1 counts the day's purchases, type 2 the points of all days.
struct ActivityGoddessStrategyTable : ConfigTable {
  Column<int> type{this, "type"};
  Column<std::vector<int>> gift{this, "gift"};
  Column<int> recharge{this, "recharge"};
  Column<int> point{this, "get_point"};
  Index<int> getGiftsByType{&type};
  ActivityGoddessStrategyTable() { parse("activity_goddess_strategy"); }
};
TABLE(ActivityGoddessStrategyTable, activityGoddessStrategy)

// Type 1 counts the player's own purchases, type 2 those of the whole region.
struct ActivityVarnelTreasureTable : ConfigTable {
  Column<int> type{this, "type"};
  Column<int> gift{this, "gift"};
  Column<int> recharge{this, "recharge"};
  Index<int> getGiftsByType{&type};
  ActivityVarnelTreasureTable() { parse("activity_varnel_treasure"); }
};
TABLE(ActivityVarnelTreasureTable, activityVarnelTreasure)

// Each step has three gifts to choose from.
struct ActivityVarnelTreasureNewTable : ConfigTable {
  Column<int> recharge{this, "recharge"};
  ActivityVarnelTreasureNewTable() { parse("activity_varnel_treasure_new"); }

  int gift(int slot, int id) const { return gift_(id, slot); }
  const std::string& name(int slot, int id) const { return name_(id, slot); }

 private:
  NumberedColumn<int> gift_{this, "gift", 3};
  NumberedColumn<std::string> name_{this, "name", 3};
};
TABLE(ActivityVarnelTreasureNewTable, varnelTreasureNew)

// A row can be taken only on its own days of the activity.
struct ActivityStoneTable : ConfigTable {
  Column<int> level{this, "level"};
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  Column<int> recharge{this, "recharge"};
  Column<int> dayMin{this, "day_min"}, dayMax{this, "day_max"};
  ActivityStoneTable() { parse("activity_stone"); }
};
TABLE(ActivityStoneTable, activityStone)

// A week with one hero: one or two rows a day.
struct ActivityCultivateTable : ConfigTable {
  enum Type { ForLogin = 1, ForSpending = 2 };
  Column<std::string> desc{this, "desc"};
  Column<int> day{this, "day"};
  Column<int> type{this, "type"};
  Column<int> condition{this, "condition"};  // crystals to spend
  Column<int> chargeId{this, "charge_id"};
  Column<int> gift{this, "gift"};
  Column<int> stoneNums{this, "stone_nums"};
  Column<std::string> icon1{this, "icon1"}, icon2{this, "icon2"};
  Column<std::string> text1{this, "text1"}, text2{this, "text2"};
  Index<int> getIdByDay{&day};
  ActivityCultivateTable() { parse("activity_cultivate"); }
};
TABLE(ActivityCultivateTable, activityCultivate)

// What the store sells in that week.
struct ActivityCultivateChargeTable : ConfigTable {
  Column<int> chargeId{this, "charge_id"};
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  Column<int> vipExp{this, "vip_exp"};
  Column<double> charge{this, "charge"};
  Column<std::string> iosProductId{this, "ios_product_id"};
  ActivityCultivateChargeTable() { parse("activity_cultivate_charge", "mission_id"); }
};
TABLE(ActivityCultivateChargeTable, activityCultivateCharge)

// What the growth fund pays back at each level.
struct ActivityFundTable : ConfigTable {
  Column<int> level{this, "level"};
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  ActivityFundTable() { parse("activity_fund"); }
};
TABLE(ActivityFundTable, activityFund)

// What is put in once and comes back day by day, or week by week. A row's id is its activity's
// number and two digits: 00 is what it costs, 01 the first payment.
struct ActivitySavingsTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> price{this, "price"};
  Column<int> gift{this, "gift"};
  ActivitySavingsTable() { parse("activity_savings"); }
};
TABLE(ActivitySavingsTable, activitySavings)

// Funds that pay back day by day: a list of gifts for each.
struct DailyFundTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<double> cost{this, "cost"};  // in crystals, or in the store
  Column<int> rebateNum{this, "rebate_num"};

  std::vector<std::vector<int>> items(int64_t id) const {
    std::vector<std::vector<int>> all;
    for (int i = 1; i <= rebateNum(id); ++i) {
      if (!rebate_(id, i).empty()) all.push_back(rebate_(id, i));
    }
    return all;
  }

 protected:
  static constexpr int maxRebates = 31;

 private:
  NumberedColumn<std::vector<int>> rebate_{this, "rebate", maxRebates};
};
struct FundNewTable : DailyFundTable {
  Column<int> vipReq{this, "vip_req"};
  FundNewTable() { parse("activity_fund_new"); }
};
TABLE(FundNewTable, fundNew)
struct FundNewAgainTable : DailyFundTable {
  Column<int> diamond{this, "diamond"};
  Column<int> charge_id{this, "charge_id"};
  Column<std::string> iosProductId{this, "ios_product_id"};
  FundNewAgainTable() { parse("activity_fund_new2"); }
};
TABLE(FundNewAgainTable, fundNewAgain)

// A row for each day.
struct ActivityHeroSellingTable : ConfigTable {
  Column<std::vector<int>> recharge{this, "recharge"};  // for the day's first, second, ... award
  Column<std::string> name{this, "name"};
  Column<std::vector<int>> gift{this, "gift"};
  Column<int> item{this, "item"};
  Column<std::string> icon{this, "icon"};
  Column<std::string> giftList{this, "gift_list"};
  ActivityHeroSellingTable() { parse("activity_herosell"); }
};
TABLE(ActivityHeroSellingTable, activityHeroSelling)

// What the next of Halvick's cards costs, by how many were bought.
struct HalvickCostTable : ConfigTable {
  Column<int> cost{this, "diamond"};
  HalvickCostTable() { parse("activity_halvick_cost", "progress"); }
};
TABLE(HalvickCostTable, halvickCost)

struct HalvickRewardTable : ConfigTable {
  Column<int> gift{this, "gift_id"};
  HalvickRewardTable() { parse("activity_halvick_reward"); }
};
TABLE(HalvickRewardTable, halvickReward)

struct HalvickExtraRewardTable : ConfigTable {
  Column<int> progress{this, "progress"};
  Column<int> gift{this, "gift"};
  HalvickExtraRewardTable() { parse("activity_halvick_extra_reward"); }
};
TABLE(HalvickExtraRewardTable, halvickExtraReward)

}  // namespace vyn
