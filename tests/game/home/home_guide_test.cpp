// How home plays the stories and the guides of functions.
#include "base/models/events.h"
#include "base/windows/features.h"
#include "game/guide/guide_activity_window.h"
#include "game/state/progress/story_data.h"
#include "names/FunctionID.h"
#include "names/GuideStoryType.h"
#include "names/event.h"
#include "tests/fixtures/veteran_test.h"
#include "walks/beginner.h"

namespace vyn {
namespace {

class HomeGuide : public VeteranTest {
 protected:
  using Step = GuideStoryType;
  static void askFor(int guide) {
    dispatchEvent(event::PLAY_FUNC_GUIDE, {{"params", {{"guide_id", guide}}}});
  }
  static void askForFunction(int function) { askFor(Step::OPEN_FUNCTION_START + function); }
  static StoryData& story() { return StoryData::get(); }
};

TEST_F(HomeGuide, AHandWaitsForHomeToRestAndGoesWithATapOnItsButton) {
  logIn();
  story().setFuncIDs({FunctionID::ID_GOLD_HAND, FunctionID::ID_SHOP});
  dispatchEvent(event::MAIN_SCENE_ACTION_START);
  for (int function : story().getFuncIDs()) askForFunction(function);
  EXPECT_FALSE(node("text_open"));
  passTime(0.6);
  EXPECT_EQ(text("text_open"), "New: Shop");

  play("home shop, go_home, wait 0.6");
  EXPECT_EQ(text("text_open"), "New: Golden hand") << "the news that was put off";
  restart();
  play("main_scene_top/coin");
  EXPECT_TRUE(isOpen("golden_hand"));
  EXPECT_FALSE(node("text_open"));
  EXPECT_TRUE(story().getFuncIDs().empty());
}

TEST_F(HomeGuide, TheHandAtTheGoldGoesOnceTheGoldenHandWasFoundElsewhere) {
  logIn();
  story().setFuncIDs({FunctionID::ID_GOLD_HAND});
  askForFunction(FunctionID::ID_GOLD_HAND);
  play("wait 0.6");
  ASSERT_TRUE(node("main_scene_top/hand_coin_btn"));
  play("home task, task/coin_btn");
  EXPECT_TRUE(isOpen("golden_hand"));
  EXPECT_FALSE(node("main_scene_top/hand_coin_btn"));
  EXPECT_TRUE(story().getFuncIDs().empty());
}

TEST_F(HomeGuide, APlayerWhoHasFoundTheArenaIsShownItsFirstFightOnce) {
  logIn();
  story().setFuncIDs({FunctionID::ID_ARENA});
  askForFunction(FunctionID::ID_ARENA);
  for (int visit = 0; visit < 2; ++visit, restart()) {
    play("wait 0.6");
    EXPECT_EQ(isShown("main_scene_middle/hand_arena"), visit == 0);
    EXPECT_EQ(story().getGuideID() == Step::GUIDE_ARENA_START, visit == 0);
    openFeature("arena");
    settle();
    EXPECT_TRUE(isOpen("arena"));
  }
}

TEST_F(HomeGuide, AHeroWhoCanBeSummonedIsShownAtTheHeroesUntilHeHasCome) {
  play("given items 50020004 50, wait 0.1");
  askFor(10001004);
  play("wait 0.6");
  EXPECT_TRUE(isShown("main_scene_bottom/hand_heroes"));
  play("home faq, right_scroll[1]/card, right_scroll[2]/btn");
  play("hero_10001004, @OK, until summon_hero, wait 3");
  goHome();
  EXPECT_FALSE(node("main_scene_bottom/hand_heroes"));
}

TEST_F(HomeGuide, TheSkillsAndTheHardStagesDoNotWait) {
  walkTo("backpack");
  story().setGuideID(Step::GUIDE_FIGHT_5_END, true);
  dispatchEvent(event::MAIN_SCENE_ACTION_START);
  askForFunction(FunctionID::ID_SKILL_UP);
  EXPECT_FALSE(isOpen("backpack"));
  EXPECT_TRUE(isOpen("guide") && isOpen("main_scene_touch"));
  askForFunction(FunctionID::ID_SUPER_CAMPAGIN);
  EXPECT_LT(story().getGuideID(), Step::GUIDE_SKILL_END) << "the lesson goes on";
  story().setGuideID(Step::GUIDE_END);
  askForFunction(FunctionID::ID_SUPER_CAMPAGIN);
  settle();
  EXPECT_EQ(player()["guide_id"].toInt(), Step::GUIDE_SUPER_BATTLE_START);
}

TEST_F(HomeGuide, APlayerWithTwoPetsNeedsNoGuideToTheFirst) {
  player().set("guide_id", Step::GUIDE_PET_ONE);
  logIn();
  EXPECT_EQ(player()["guide_id"].toInt(), Step::GUIDE_PET_THREE);
}

TEST_F(HomeGuide, OnlyAPlayerOfTheFirstLevelIsToldTheStories) {
  for (int level : {1, 2}) {
    resetAll(Who::Newcomer);
    player().set("lev", level).set("story_id", 10000).set("story_state", 1);
    Beginner(*this).logIn();
    passTime(1);
    EXPECT_EQ(isOpen("story"), level == 1);
  }
}

TEST_F(HomeGuide, TheFirstHiddenBossIsExplainedOnce) {
  play("newcomer, given level 11, given stages_won 102004, home campaign, stage_5, start");
  play("list_layer[1], button_battle, fight_out win, until battle_win, wait 3");
  goHome();
  askForFunction(FunctionID::ID_ARENA);
  play("home campaign, hidden_boss");
  for (int step = 0; step < 3; ++step) {
    EXPECT_TRUE(isOpen("guide"));
    tapAt({640, 500});
  }
  EXPECT_EQ(story().getGuideID(), Step::GUIDE_CHAPTER_BOSS_END);
}

TEST_F(HomeGuide, TheTouchThatEndsAnActivitysGuideReachesWhatLiesBeneath) {
  logIn();
  showActivityGuide(*node("main_scene_bottom/heroes"), 1);
  play("main_scene_top/coin");
  EXPECT_FALSE(isOpen("guide_activity"));
  EXPECT_TRUE(isOpen("golden_hand"));
}

TEST_F(HomeGuide, TheMarchsPicturesGoRoundInBothDirections) {
  walkTo("guide_march_graphic");
  play("left_btn");
  EXPECT_EQ(text("caption"), tr("GUIDE_MARCH_3"));
  play("right_btn");
  EXPECT_EQ(text("caption"), tr("GUIDE_MARCH_1"));
}

}  // namespace
}  // namespace vyn
