#include "game/state/hero/teams/teams.h"

#include <algorithm>

#include "base/tables/hero_ids.h"
#include "game/state/hero/hero.h"
#include "tests/fixtures/game_test.h"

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

TEST_F(TeamsTest, PickersPutSuperHeroesFirstAndTheAwakenedBeforeTheirEquals) {
  const struct {
    int tableID, level, star, color, stage;
  } inOrder[] = {{9001001, 1, 1, 1, 0},  {10001009, 9, 1, 1, 0}, {10001009, 8, 5, 1, 0},
                 {10001009, 8, 4, 7, 0}, {11001009, 8, 4, 6, 1}, {11001002, 8, 4, 6, 0},
                 {10001001, 8, 4, 6, 0}, {10001002, 8, 4, 6, 0}};
  std::vector<Ref<Hero>> heroes;
  for (const auto& [tableID, level, star, color, stage] : inOrder) {
    heroes.push_back(Hero::from({{"partner_id", heroes.size()},
                                 {"table_id", tableID},
                                 {"lev", level},
                                 {"star", star},
                                 {"color", color},
                                 {"twice_awake_stage", stage}}));
  }
  std::ranges::reverse(heroes);
  std::ranges::sort(heroes, heroNormalSort);
  EXPECT_EQ(getFormationStr(heroes), "0|1|2|3|4|5|6|7");
}

TEST_F(TeamsTest, AHeroPassesTheFilterWhenEachOfItsBitsIsSet) {
  // Wren awakens twice, and is a nimble fighter of the middle row and the first faction.
  const std::vector<Ref<Hero>> wren = {Hero::uncollected(10001001)};
  constexpr int hers = 0b010'010'001'1000;
  EXPECT_EQ(getFilteredHeros(wren, 0).size(), 1u);
  for (int bit = 0; bit < 13; ++bit) {
    EXPECT_EQ(getFilteredHeros(wren, 0x1fff ^ 1 << bit).empty(), (hers >> bit & 1) == 1) << bit;
  }
  // Greta awakens once, and still counts so when she has.
  for (int greta : {10001009, 11001009}) {
    EXPECT_EQ(getFilteredHeros({Hero::uncollected(greta)}, 0b100'111'111'1111).size(), 1u) << greta;
  }
  EXPECT_TRUE(searchHeroByName("HALLO", *wren[0]));
  EXPECT_FALSE(searchHeroByName("W.en", *wren[0]));
}

TEST_F(TeamsTest, AwakenedHeroesHaveAnOriginalId) {
  EXPECT_EQ(getOriginHeroIds("11001002|10001005|11001000|9001001"),
            "10001002|10001005|11001000|9001001");
  EXPECT_EQ(getOriginHeroIds(""), "");
}

}  // namespace
}  // namespace vyn
