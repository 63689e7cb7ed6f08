#include "base/tables/hero.h"
#include "game/battle/rules/battle_table.h"
#include "game/events/anniversaries/fourth/map/campaign_tables.h"
#include "game/events/festivals/all_night/map/night_map.h"
#include "game/events/festivals/chocolate/map/chocolate_map_tables.h"
#include "tests/fixtures/server_alone.h"

namespace vyn {
namespace {

using MapEnemiesTest = server::ServerAlone;

TEST_F(MapEnemiesTest, AreThoseOfTheLastWave) {
  const std::initializer_list<const MapStageTable*> maps{&*tables::activityAnni4thCampaignTable,
                                                         &*tables::allNightCampaign,
                                                         &*tables::chocolateCampaignTable};
  for (const MapStageTable* map : maps) {
    for (int stage : map->ids()) {
      const std::vector<int> enemies = map->monsterDisplay(stage);
      EXPECT_EQ(enemies, tables::battle->fight3(map->fightId(stage))) << stage;
      for (int place = 0; int enemy : enemies) {
        ++place;
        EXPECT_EQ(nth(map->monsterStar(stage), place), tables::hero->star(enemy)) << stage;
        EXPECT_EQ(nth(map->monsterQuality(stage), place), tables::hero->color(enemy)) << stage;
        EXPECT_EQ(nth(map->monsterLevel(stage), place), tables::hero->level(enemy)) << stage;
      }
    }
  }
}

}  // namespace
}  // namespace vyn
