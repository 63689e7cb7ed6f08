#pragma once

#include "game/events/anniversaries/third/third_tables.h"

// The moles at the founders' fair.
namespace vyn {

// The runs, by the `bt_type` of the request.
struct ActivityAnniversaryDiglettTable : ConfigTable {
  Column<int> totalTime{this, "total_time"};     // seconds; 0: until too many have got away
  Column<int> stageTime{this, "stage_time"};     // seconds of a stage; each next one is quicker
  Column<double> interval{this, "interval"};     // between two moles
  Column<double> moveScale{this, "move_scale"};  // how much shorter a stage's times are
  Column<std::vector<int>> monster{this, "monster"}, monsterNums{this, "monster_nums"};
  // Pairs of seconds between which points count double or triple.
  Column<std::vector<int>> doubleTimes{this, "double_times"}, threeTimes{this, "three_times"};
  ActivityAnniversaryDiglettTable() { parse("activity_anniversary_diglett"); }
};
TABLE(ActivityAnniversaryDiglettTable, activityAnniversaryDiglett)

struct ActivityDiglettTypeTable : ConfigTable {
  enum Type { Plain = 1, Helmet, Golden };  // a helmet takes the first blow
  Column<std::string> name{this, "name"};
  Column<int> point{this, "point"}, type{this, "type"};
  Column<double> upTime{this, "up_time"}, stayTime{this, "stay_time"}, downTime{this, "down_time"};
  // As it comes up, after the first blow and after the last.
  Column<std::string> icon1{this, "icon1"}, icon2{this, "icon2"}, icon3{this, "icon3"};
  ActivityDiglettTypeTable() { parse("activity_diglett_type"); }
};
TABLE(ActivityDiglettTypeTable, activityDiglettType)

struct ActivityDiglettShopTable : ConfigTable {
  Column<int> itemId{this, "item_id"}, itemNum{this, "item_num"}, buyLimit{this, "buy_limit"},
      sellPrice{this, "sell_price"};
  ActivityDiglettShopTable() { parse("activity_diglett_shop"); }
};
TABLE(ActivityDiglettShopTable, activityDiglettShop)

struct ActivityDiglettRankTable : FairRankTable {
  ActivityDiglettRankTable() : FairRankTable("activity_diglett_rank") {}
};
TABLE(ActivityDiglettRankTable, activityDiglettRank)

}  // namespace vyn
