#include "game/heroes/growth/awakening_trials.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

TEST_F(GameTest, TheLineUpOfATrialTakesFifteenBesideItsHeroAndEachInOneForm) {
  Value records;
  auto own = [&](int row, int level) {
    records.add({{"partner_id", records.size() + 1},
                 {"table_id", row},
                 {"lev", level},
                 {"star", 3},
                 {"color", 1}});
  };
  own(11001001, 1);
  own(9001001, 1);
  own(10001001, 90);
  for (int row = 10001002; row <= 10001016; ++row) own(row, 50);
  selfPlayer().applyHeros({{"heros", records}}, {});
  open("awake_twice_select_team", {{"missionId", 7}, {"heroId", 11001001}});
  auto tapHero = [this](const std::string& place) {
    passTime(0.5);
    tap(place);
    passTime(0.5);
    return text("select_num_txt");
  };

  EXPECT_EQ(tapHero("list_layer[1]"), "0/15");
  EXPECT_EQ(tapHero("list_layer[3]"), "0/15");
  for (int place = 4; place < 18; ++place) tapHero("list_layer[" + std::to_string(place) + "]");
  EXPECT_EQ(tapHero("list_layer[18]"), "15/15");
  EXPECT_EQ(tapHero("list_layer[2]"), "15/15");
  EXPECT_EQ(tapHero("bottom_scroll[14]/avatar"), "14/15");
}

TEST_F(GameTest, ATrialFetchesEverybodyOnceAndDefendsItsHeroOutsideTheTeam) {
  const AwakeningTrials trials{
      [](int) { return 11001001; },
      [](int) {
        return std::vector{71, 72};
      },
      [](int64_t wave) {
        return wave == 7020 || wave == 7021 ? std::vector{71, int(wave)} : std::vector<int>();
      }};
  const TrialStart start =
      trialStart(trials, 7, {Hero::uncollected(11001001), Hero::uncollected(10001003)});
  EXPECT_EQ(start.characters, (std::vector{11001001, 10001003, 71, 7020, 72}));
  ASSERT_EQ(start.params["herosA"].size(), 1u);
  EXPECT_EQ(start.params["herosA"][0].as<Hero>()->getTableID(), 10001003);
}

}  // namespace
}  // namespace vyn
