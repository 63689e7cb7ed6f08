#include "base/tables/media.h"
#include "engine/device/sound.h"
#include "game/modes/story_battle/battle_story_scene.h"
#include "game/state/progress/story_data.h"
#include "names/StatID.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class OpeningFight : public VeteranTest {
 protected:
  Ref<BattleStoryScene> begin(int guideID) {
    logIn();
    StoryData::get().setGuideID(guideID, true);
    play("opening_fight, until story");
    return director().runningScene().as<BattleStoryScene>();
  }
  std::vector<int> logged() {
    std::vector<int> ids;
    for (const Value& log : asked(mid::SEND_OPERATION_LOG))
      ids.push_back(log["operation_id"].toInt());
    return ids;
  }
};

// The story's lines fit only this order.
TEST_F(OpeningFight, GoesAsItsStoryTellsAndIsWonByTheLastSkill) {
  const Ref<BattleStoryScene> scene = begin(0);
  passTime(2);
  EXPECT_EQ(scene->battle().ticks(), 0);
  play("opening_until 90000005");
  EXPECT_FALSE(scene->getOrrick());
  for (const Fighter* hero : scene->battle().team(TeamType::A)) EXPECT_FALSE(hero->isDeath());
  const int lastPrompt = scene->battle().ticks();
  play("opening_out");

  using Log = StatID;
  std::vector<int> logs = logged();
  logs.resize(11);
  EXPECT_EQ(logs, (std::vector<int>{Log::ID_DIALOG1, Log::ID_CLICK_HERO1, Log::ID_DIALOG3,
                                    Log::ID_CLICK_HERO2, Log::ID_DIALOG4, Log::ID_DIALOG7,
                                    Log::ID_DIALOG3, Log::ID_DIALOG2, Log::ID_DIALOG5,
                                    Log::ID_CLICK_HERO3, Log::ID_DIALOG7}));
  EXPECT_TRUE(scene->battle().isWin());
  EXPECT_LT(scene->battle().ticks() - lastPrompt, 90);
  EXPECT_EQ(director().runningSceneName(), "MainScene");
  EXPECT_TRUE(asked(mid::FIGHT_RESULT).empty());
}

TEST_F(OpeningFight, TheBookIsHitAlsoWithoutAiming) {
  const Ref<BattleStoryScene> scene = begin(1'000'000);
  play("opening_until 90000001, click_node3, wait 3");
  EXPECT_FALSE(scene->getOrrick()) << "the story goes on without it";
}

TEST_F(OpeningFight, AnEnemysFullBarIsHeardToo) {
  const Ref<BattleStoryScene> scene = begin(1'000'000);
  play("story_out");
  auto& battle = const_cast<Battle&>(scene->battle());
  battle.giveEnergy(*battle.team(TeamType::B).front(), ENERGY_DECIMAL_BASE);
  passTime(0.1);
  const auto& heard = dynamic_cast<engine::SilentSound&>(engine::sound()).played;
  EXPECT_EQ(std::ranges::count(heard, tables::sound->getSound("battle_energy_full")), 1);
}

TEST_F(OpeningFight, WaitsForThePromptedHeroAndNoOther) {
  const Ref<BattleStoryScene> scene = begin(1'000'000);
  play("opening_until 90000002");
  const int ticks = scene->battle().ticks();
  play("btn_auto, click_node3, wait 3");
  EXPECT_EQ(scene->battle().ticks(), ticks);
  EXPECT_FALSE(scene->battle().autoA());

  tap("skip_btn");
  passTime(1);
  EXPECT_TRUE(isHome());
  EXPECT_EQ(logged(), std::vector<int>{StatID::ID_CLICK_FIRST_SKIP});
}

}  // namespace
}  // namespace vyn
