#pragma once

#include "game/activities/maps/stage_map.h"
#include "game/state/hero/hero.h"

// The road of the old friends, as client and server both know it.
namespace vyn {

// Its stages, each with the one that follows.
struct TwoYearsCampaignTable : MapStageTable {
  Column<int> gift{this, "gift"};  // for the first win
  TwoYearsCampaignTable() {
    parse("activity_anni2_campaign", "campaign_id",
          {{"battle_id", "fight_id"}, {"icon", "avatar"}});
  }
};
// What stars bring, by levels from 1.
struct TwoYearsCampaignAwardTable : ConfigTable {
  Column<int> star{this, "star"}, reward{this, "reward"};
  TwoYearsCampaignAwardTable() { parse("activity_anni2_reward", "lv"); }
};
// What a guest would like to have before coming along.
struct TwoYearsMissionTable : ConfigTable {
  Column<std::string> desc{this, "desc"};
  Column<int> item{this, "item"};
  Column<int> num{this, "num", 1};
  TwoYearsMissionTable() { parse("activity_anni2_mission"); }
};
TABLE(TwoYearsCampaignTable, twoYearsCampaign)
TABLE(TwoYearsCampaignAwardTable, twoYearsCampaignAward)
TABLE(TwoYearsMissionTable, twoYearsMission)

namespace friendsRoad {

constexpr int firstStage = 1001, maxTeamSize = 5;

// Gives a hero the strength that everybody has on this road.
void formatTwoYearsHero(Hero& hero);
// All heroes of the academy, before any awakening.
std::vector<int> everybody();
// A friend, whose id is the table id.
Ref<Hero> friendOf(int tableID);
// The full life of a friend, whose record has a table_id, or an enemy, whose record has a
// monster_id.
double fullHp(const Value& record);
inline bool hasFallen(const Value& record) { return record["hp"].number() < 1; }

}  // namespace friendsRoad
}  // namespace vyn
