#include "game/events/minigames/fish/fights/fish_fight.h"

#include <cmath>

#include "base/text/format.h"
#include "game/events/minigames/fish/fights/fish_table.h"
#include "names/FishAttributeType.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class FishFightTest : public GameTest {
 protected:
  static constexpr int count = ActivityFishTable::count;

  static std::string told(const FishActions& actions) {
    std::string all;
    for (const FishAction& action : actions) {
      all += format("%d,%d,%d,%d ", action.kind, action.side, action.amount, action.event);
    }
    return all;
  }
};

TEST_F(FishFightTest, AReplayIsTheSameFight) {
  for (int fish = 1; fish <= count; ++fish) {
    FishFight first(fish, fish % count + 1);
    std::string course;
    while (!first.isEnded()) course += told(first.step());
    std::optional<FishFight> again = FishFight::ofReport(*parseJson(first.writeReport()));
    ASSERT_TRUE(again);
    std::string replayed;
    while (!again->isEnded()) replayed += told(again->step());
    EXPECT_EQ(replayed, course) << "fish " << fish;
    EXPECT_EQ(again->winner()->fish(), first.winner()->fish());
  }
}

// Opening odds come from the scores, so a bettor loses money by no fish and gains none.
TEST_F(FishFightTest, EachFishWinsAsOftenAsItsScoreSays) {
  constexpr int fights = 12;
  double seconds = 0, quick = 0;
  for (int fish = 1; fish <= count; ++fish) {
    double expected = 0, won = 0;
    for (int other = 1; other <= count; ++other) {
      if (other == fish) continue;
      const ActivityFishTable& table = *tables::activityFish;
      expected += fights / (1 + std::pow(table.score(other) / table.score(fish), 6));
      for (int i = 0; i < fights; ++i) {
        FishFight fight(fish, other);
        double length = 1;
        while (!fight.isEnded()) length += secondsOf(fight.step());
        won += &fight.a() == fight.winner();
        seconds += length;
        quick += length < 30;
      }
    }
    constexpr double all = fights * (count - 1);
    EXPECT_NEAR(won / all, expected / all, 0.16) << tables::activityFish->name(fish);
    EXPECT_GT(won, 0.15 * all);
    EXPECT_LT(won, 0.85 * all);
  }
  constexpr double all = fights * count * (count - 1);
  EXPECT_NEAR(seconds / all, 62, 12);
  EXPECT_LT(quick / all, 0.1);
}

TEST_F(FishFightTest, BrokenReportsAreRefused) {
  FishFight fight(5, 6);
  fight.run();
  const Value report = *parseJson(fight.writeReport());
  EXPECT_TRUE(FishFight::ofReport(report));
  for (auto [name, value] :
       std::initializer_list<std::pair<const char*, Value>>{{"fighterATableID", 17},
                                                            {"fighterBTableID", "shark"},
                                                            {"leimingIndex", 16},
                                                            {"leimingIndex", {}},
                                                            {"eventIndex", 6},
                                                            {"fighter", {}}}) {
    Value broken = report;
    broken.set(name, value);
    EXPECT_FALSE(FishFight::ofReport(broken)) << name << " " << value.text();
  }
  EXPECT_FALSE(FishFight::ofReport({}));
}

TEST_F(FishFightTest, ASkillDueInAPauseIsLostAndOfTwoOnlyTheFirstBegins) {
  auto skillsOf = [](const Value& skillsA, const Value& skillsB) {
    std::optional<FishFight> fight = FishFight::ofReport(
        {{"fighterATableID", 3},
         {"fighterBTableID", 11},
         {"fighter",
          {{"A", {{"seed", 1}, {"skills", skillsA}}}, {"B", {{"seed", 2}, {"skills", skillsB}}}}}});
    std::vector<int> sides;
    while (!fight->isEnded() && fight->count() < 130) {
      for (const FishAction& action : fight->step()) {
        if (action.kind == FishAction::Skill) sides.push_back(action.side);
      }
    }
    return sides;
  };
  EXPECT_EQ(skillsOf({{"40", 110}}, {{"40", 106}}), std::vector{1});
  EXPECT_EQ(skillsOf({{"1", 110}, {"120", 110}}, {{"121", 106}}), std::vector{2});
}

// The percents of the table are shares for the fighters.
TEST_F(FishFightTest, ChancesAreSharesInAFight) {
  const ActivityFishTable& table = *tables::activityFish;
  EXPECT_DOUBLE_EQ(table.attr(14, FishAttributeType::BAOJI), table.crt(14) / 100);
  EXPECT_EQ(table.attr(14, FishAttributeType::HP), table.hp(14));
  EXPECT_EQ(table.attr(99, FishAttributeType::HP), 0);
}

}  // namespace
}  // namespace vyn
