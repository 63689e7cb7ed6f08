#pragma once

#include "base/data/config_table.h"

// The missions of activities. Rows count from 1.
namespace vyn {

// A chain: each mission opens when the one before it was rewarded.
struct ActivityTwentyFourMissionTable : ConfigTable {
  Column<std::string> content{this, "content"};
  Column<int> type{this, "type"};
  Column<int> num{this, "num"};
  Column<int> giftCode{this, "gift"};
  ActivityTwentyFourMissionTable() { parse("activity_twenty_four_mission"); }
};
TABLE(ActivityTwentyFourMissionTable, activityTwentyFourMission)

// What everybody gets once so many players have joined the journey.
struct ActivityQuilletTravelBonusTable : ConfigTable {
  Column<int> reqNum{this, "req_num"};
  Column<int> gift{this, "gift"};
  ActivityQuilletTravelBonusTable() { parse("activity_quillet_travel_bonus"); }
};
TABLE(ActivityQuilletTravelBonusTable, activityQuilletTravelBonus)

}  // namespace vyn
