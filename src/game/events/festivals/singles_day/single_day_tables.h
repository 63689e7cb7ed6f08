#pragma once

#include "base/data/config_table.h"
#include "game/tasks/missions/goal_columns.h"

// Two by Two: the days of the event, and what their letters ask for.
namespace vyn {

struct ActivitySingleTable : ConfigTable {
  // Each text is a letter: two tasks to be shared out, as "11#12", or one that both have to do.
  Column<std::vector<std::string>> mission{this, "mission"};
  Column<std::vector<int>> privity{this, "privity"};  // what each letter brings, once both are done
  Column<int> gift{this, "gift"};                     // for all of them
  ActivitySingleTable() { parse("activity_single"); }

  int days() const {
    int day = 0;
    while (has(day + 1)) ++day;
    return day;
  }
};
TABLE(ActivitySingleTable, activitySingle)

struct ActivitySingleMissionTable : ConfigTable {
  enum Type { Deed = 1, Boss };

  Column<std::string> desc{this, "desc"};
  Column<int> type{this, "type"};
  Column<std::vector<int>> req{this, "req"};  // how often, or how much damage
  GoalColumns goal{this};
  Column<int> battleId{this, "battle_id"};
  Column<std::string> bossName{this, "boss_name"};
  Column<std::string> skillTitle1{this, "skill_title1"}, skillTitle2{this, "skill_title2"};
  Column<std::string> skillTranslation1{this, "skill_translation1"},
      skillTranslation2{this, "skill_translation2"};
  Column<std::vector<int>> heroRecommend{this, "hero_recommend"};
  ActivitySingleMissionTable() { parse("activity_single_mission"); }
};
TABLE(ActivitySingleMissionTable, activitySingleMission)

}  // namespace vyn
