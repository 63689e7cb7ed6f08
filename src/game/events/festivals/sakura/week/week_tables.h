#pragma once

#include "game/activities/offers/pack_tables.h"

// The small events of the blossom weeks.
namespace vyn {

// What buying crystals brings.
struct ActivitySakuraChargeTable : ConfigTable {
  Column<int> recharge{this, "recharge"};
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  ActivitySakuraChargeTable() { parse("activity_sakura_charge"); }
};
TABLE(ActivitySakuraChargeTable, activitySakuraCharge)

// One gift for each day on which the player comes.
struct ActivitySakuraLoginTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  ActivitySakuraLoginTable() { parse("activity_sakura_login"); }
};
TABLE(ActivitySakuraLoginTable, activitySakuraLogin)

struct ActivitySakuraSellTable : CrystalPackTable {
  Column<int> discount{this, "discount", 10};  // tenths of the price
  Column<int> gift{this, "gift_id"};
  Column<std::string> gift_list{this, "gift_list", " "};
  Column<std::string> icon{this, "icon"};
  Column<int> vip{this, "vip"};  // the level from which on it is sold
  Column<int> buyCount{this, "buy_limit"};
  ActivitySakuraSellTable() { parse("activity_sakura_sell"); }
};
TABLE(ActivitySakuraSellTable, activitySakuraSell)

// Where the signpost may point.
struct ActivityGoHikingTable : ConfigTable {
  Column<int> giftid{this, "gift"};
  Column<int> rewardTimes{this, "reward_times"};  // how often it can be found
  Column<std::string> getIcon{this, "icon"}, getDesc{this, "des"};
  Column<int> dir{this, "dir"};  // counted clockwise from the top, from 1
  ActivityGoHikingTable() { parse("activity_sakura_outing"); }
};
TABLE(ActivityGoHikingTable, activityGoHiking)

}  // namespace vyn
