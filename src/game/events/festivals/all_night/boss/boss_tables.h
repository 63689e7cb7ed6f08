#pragma once

#include <algorithm>

#include "base/data/bands.h"
#include "base/tables/misc.h"
#include "game/battle/rules/battle_table.h"

// The guests of the Long White Night: another boss for each day, whom everybody fights for missions
// and a rank. Missions and tiers count from 1.
namespace vyn {

struct AllNightBossTable : ConfigTable {
  Column<int> battleID{this, "battle_id"};  // by the day of the event
  AllNightBossTable() { parse("activity_polar_night_boss"); }

  // The first one also waits at the very start, and the last one stays.
  int battleOn(int day) const { return battleID(std::clamp(day, 1, std::max(days(), 1))); }
  int monsterOn(int day) const { return nth(tables::battle->fight1(battleOn(day)), 1); }
  int days() const { return static_cast<int>(ids().size()); }
};
TABLE(AllNightBossTable, activityPolarNightBoss)

struct AllNightBossMissionTable : ConfigTable {
  Column<int64_t> damage{this, "damage"};
  Column<int> gift{this, "gift"};
  Column<std::string> title{this, "task_title"}, desc{this, "task_dsc"};
  AllNightBossMissionTable() { parse("activity_polar_night_damage"); }
};
TABLE(AllNightBossMissionTable, activityPolarNightBossMission)

struct AllNightBossAwardTable : ConfigTable {
  Column<int> range{this, "range"};  // the last rank of the tier
  Column<int> gift{this, "gift"};
  Bands bands{&range};
  AllNightBossAwardTable() { parse("activity_polar_night_rank"); }
};
TABLE(AllNightBossAwardTable, activityPolarNightBossRule)

namespace nightBoss {

inline int ticket() { return tables::misc->getValue("activity_polar_night_boss_ticket").toInt(); }
// The place that has to be won before they can be called.
inline int opener() {
  return nth(tables::misc->getValue("activity_polar_night_boss_unlock").integers(), 1);
}
inline bool isOpen(const Value& details) {
  return details["map"]["campaign_list"][std::to_string(opener())]["star"].toInt() > 0;
}
// Whether a goal is reached and its gift still waits.
inline bool isDue(const Value& details, int goal) {
  const AllNightBossMissionTable& goals = *tables::activityPolarNightBossMission;
  const Value& info = details["boss_info"];
  return goals.has(goal) && info["self_damage"].integer() >= goals.damage(goal) &&
         info["person_awarded"][goal - 1].toInt() == 0;
}
inline bool hasGiftsWaiting(const Value& details) {
  return std::ranges::any_of(tables::activityPolarNightBossMission->ids(),
                             [&](int goal) { return isDue(details, goal); });
}

}  // namespace nightBoss
}  // namespace vyn
