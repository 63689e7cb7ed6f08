#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The 21 matches of the Reef League, by their numbers. Times are seconds from the league's start.
struct ActivityFishGamblingOddScheTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> round{this, "round"}, day{this, "day"}, session{this, "session"};
  Column<int> startTime{this, "start_time"};  // betting opens
  Column<int> endTime{this, "end_time"};      // betting closes, and the fish fight
  ActivityFishGamblingOddScheTable() { parse("activity_fish_gambling_odd_sche", "game_id"); }
};
TABLE(ActivityFishGamblingOddScheTable, activityFishGamblingOddSche)

// The seven matches of each cup, as the news call them.
struct ActivityFishGamblingScheduleTable : ConfigTable {
  Column<int> gameId{this, "game_id"};
  Column<std::string> name{this, "name"};
  Column<int> time{this, "time"}, subDay{this, "sub_day"};  // the hour and the day of its cup
  ActivityFishGamblingScheduleTable() { parse("activity_fish_gambling_schedule", "game_id"); }
};
TABLE(ActivityFishGamblingScheduleTable, activityFishGamblingSchedule)

// What the league takes as a pledge, and for how many silver coins.
struct ActivityFishGamblingPledgeTable : ConfigTable {
  Column<int> itemId{this, "item_id"}, coinNum{this, "coin_num"};
  Column<std::string> itemName{this, "item_name"};
  ActivityFishGamblingPledgeTable() { parse("activity_fish_gambling_pledge"); }

  // If an item has two rows, the later one counts.
  int coinNumByItem(int item) const {
    return isMortageItem(item) ? coinNum(ofItem_(item).back()) : 0;
  }
  bool isMortageItem(int item) const { return !ofItem_(item).empty(); }

 private:
  Index<int> ofItem_{&itemId};
};
TABLE(ActivityFishGamblingPledgeTable, activityFishGamblingPledge)

}  // namespace vyn
