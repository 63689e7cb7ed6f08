#include "game/state/hero/teams.h"

#include <algorithm>

#include "base/tables/hero_ids.h"
#include "game/state/hero/hero.h"
#include "tests/support/game_test.h"

namespace vyn {
namespace {

using TeamsTest = GameTest;

TEST_F(TeamsTest, TheBestHeroStandsInFront) {
  struct {
    int id, tableID, star, level;
  } inOrder[] = {
      {5, 10001001, 5, 1}, {4, 10001001, 4, 100}, {3, 10001001, 4, 99}, {7, 10001001, 4, 99}};
  std::vector<Ref<Hero>> heroes;
  for (const auto& [id, tableID, star, level] : inOrder) {
    heroes.push_back(
        Hero::from({{"partner_id", id}, {"table_id", tableID}, {"star", star}, {"lev", level}}));
  }
  std::ranges::reverse(heroes);
  std::ranges::sort(heroes, heroSortFunc);
  EXPECT_EQ(getFormationStr(heroes), "5|4|3|7");
  EXPECT_FALSE(heroSortFunc(heroes[0], heroes[0]));
  EXPECT_EQ(getFormationStr({}), "");
}

TEST_F(TeamsTest, AwakenedHeroesComeFromOthers) {
  EXPECT_EQ(getOriginHeroIds("11001002|10001005|11001000|9001001"),
            "10001002|10001005|11001000|9001001");
  EXPECT_EQ(getOriginHeroIds(""), "");
}

}  // namespace
}  // namespace vyn
