#include "game/guide/guide_window.h"

#include "base/tables/translation.h"
#include "base/windows/leaving.h"
#include "base/windows/message_box.h"
#include "base/windows/window_manager.h"
#include "engine/graphics/screen.h"
#include "engine/scene/director.h"
#include "engine/scene/input.h"
#include "engine/scene/shapes.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"
#include "names/mid.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {
using Step = GuideStoryType;

class GuideTest : public PlayedGame {
 protected:
  GuideTest() {
    logIn();
    control->setContentSize({120, 60});
    control->setPosition(300, 200);
    onTap(*control, [this] { ++taps; });
    director().runningScene()->addChild(control, -1);
    server.on(mid::SEND_OPERATION_LOG, [this](const Value& params) {
      logs.push_back(params["operation_id"].toInt());
      return Value::record();
    });
  }

  void at(int step) {
    world.player.set("guide_id", 0);
    StoryData::get().setGuideID(step, true);
  }
  int step() { return StoryData::get().getGuideID(); }
  Value savedStep() { return world.player["guide_id"]; }
  void show(const GuideOptions& how = {}) {
    showGuideWnd(*control, how);
    passTime(0.4);
  }
  void touch(Point point) {
    input().touchBegan(0, point);
    input().touchEnded(0, point);
    passTime(0.3);
  }

  Ref<Node> control = make<Node>();
  int taps = 0;
  std::vector<int> logs;
};

TEST_F(GuideTest, LetsOnlyItsControlBeTapped) {
  at(Step::GUIDE_EQUIP_START);
  show();
  touch({299, 230});  // the control begins at 300,200
  touch({360, 261});
  EXPECT_EQ(taps, 0);
  EXPECT_EQ(text("toast/message"), tr("GUIDE_TIPS"));
  control->setPosition(700, 500);
  passTime(0.1);
  touch({301, 201});
  EXPECT_EQ(taps, 0);
  touch({701, 501});
  EXPECT_EQ(taps, 1);
  EXPECT_TRUE(isOpen("guide"));

  show({.size = {20, 20}});
  touch({701, 501});
  EXPECT_EQ(taps, 1);
  show({.size = {20, 20}, .allowsOtherTaps = true});
  touch({701, 501});
  EXPECT_EQ(taps, 2);
}

TEST_F(GuideTest, EscapeTapsTheWayBackThatItShows) {
  control->setName("return_btn");
  at(Step::GUIDE_EQUIP_START);
  show();
  stepBack();
  EXPECT_EQ(taps, 1);
}

TEST_F(GuideTest, SpeaksWithoutHidingTheControl) {
  at(Step::GUIDE_EQUIP_START);
  for (float x : {0.f, 300.f, 580.f, 1160.f}) {
    for (float y : {0.f, 200.f, 330.f, 660.f}) {
      for (bool mirrored : {false, true}) {
        control->setPosition(x, y);
        show({.tip = {640, 360}, .mirrored = mirrored});
        const Rect bubble = node("guide/tip_bg")->worldBounds();
        EXPECT_TRUE(bubble.within(control->worldBounds()).empty()) << x << " " << y;
        EXPECT_EQ(bubble, bubble.within({0, 0, 1280, 720})) << x << " " << y;
      }
    }
  }
}

TEST_F(GuideTest, StaysWhereSheIsWhileTheControlOnlyFloats) {
  at(Step::GUIDE_EQUIP_START);
  for (float y = 300; y < 330; y += 7) {
    control->setPosition(580, y);
    show({.tip = {640, 330}});
    const Point place = node("guide/speech")->position();
    for (int lift = 1; lift <= 7; ++lift) {
      control->setPosition(580, y + static_cast<float>(lift));
      passTime(0.05);
      EXPECT_EQ(node("guide/speech")->position(), place) << y << " " << lift;
    }
  }
  const Point place = node("guide/speech")->position();
  control->setPosition(place);
  passTime(0.1);
  EXPECT_NE(node("guide/speech")->position(), place);
}

TEST_F(GuideTest, TheDarkStaysFromOneStepToTheNext) {
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  std::unique_ptr<engine::Screen> screen;
  try {
    screen = std::make_unique<engine::Screen>(64, 36);
  } catch (const Error& error) {
    GTEST_SKIP() << error.what();
  }
  const Ref<Node> snow = make<engine::ColorLayer>(Color{255, 255, 255}, Size{1280, 720});
  director().runningScene()->addChild(snow, -1);
  const auto corner = [&] {
    director().draw(screen->canvas());
    return int{screen->pixels().bytes[0]};
  };
  EXPECT_EQ(corner(), 255);
  at(Step::GUIDE_EQUIP_START);
  openWindow("guide_only_dialog", {{"text", "One"}});
  passTime(0.6);
  const int dark = corner();
  EXPECT_LT(dark, 150);
  openAnew("guide_only_dialog", {{"text", "Two"}});
  EXPECT_EQ(corner(), dark);
  closeWindow("guide_only_dialog");
  showGuideWnd(*control);
  EXPECT_EQ(corner(), dark);
  notice("The connection is slow.");  // darkens the screen as well
  for (int frame = 0; frame < 15; ++frame) {
    passTime(1.0 / 60);
    EXPECT_LT(corner(), 160) << frame;
  }
  tap("common_alert/middle");
  closeWindow("guide");
  passTime(0.1);
  EXPECT_EQ(corner(), 255);
}

TEST_F(GuideTest, WaitsForWhatComesFirstAndEndsWithItsControl) {
  at(Step::GUIDE_EQUIP_START);
  show();
  notice("The connection is slow.");
  passTime(0.5);
  EXPECT_FALSE(isShown("guide/speech"));
  tap("common_alert/middle");
  passTime(0.1);
  EXPECT_TRUE(isShown("guide/speech"));

  control->setVisible(false);
  passTime(0.3);
  EXPECT_FALSE(isShown("guide/speech"));
  control->removeFromParent();
  passTime(0.1);
  EXPECT_FALSE(isOpen("guide"));
}

TEST_F(GuideTest, AnyTouchEndsAStepThatOnlySaysSomething) {
  for (int step : {Step::GUIDE_SKILL_END, Step::GUIDE_CHAPTER_BOSS_ONE}) {
    at(step);
    show({.size = {1, 1}});
    const int before = taps;
    touch({310, 210});
    EXPECT_EQ(taps, before + 1);
    EXPECT_FALSE(isOpen("guide"));
    EXPECT_EQ(savedStep(), Value(step));
  }
}

TEST_F(GuideTest, CanBeSkippedOnceTheFirstFightIsFound) {
  at(Step::GUIDE_CAMPAIGN_MAP_DETAIL);
  show();
  EXPECT_FALSE(isShown("guide/click_node"));

  for (auto [before, after] :
       {std::pair(Step::GUIDE_EQUIP_START, Step::GUIDE_TREASURE_END),
        std::pair(Step::GUIDE_CLOUD_CITY_START, Step::GUIDE_CLOUD_CITY_START)}) {
    at(before);
    show();
    tap("guide/click_node");
    tap("right");
    EXPECT_FALSE(isOpen("guide"));
    EXPECT_EQ(savedStep(), Value(after));
  }
}

TEST_F(GuideTest, CanBeSkippedWhileItPointsAtAnAlert) {
  at(Step::GUIDE_STONE_ONE);
  open("common_alert", {{"guideID", Step::GUIDE_STONE_ONE}});
  passTime(0.4);
  tap("guide/click_node");
  tap("common_alert1/right");
  EXPECT_EQ(savedStep(), Value(Step::GUIDE_TREASURE_END));
  tap("common_alert/left");
  EXPECT_FALSE(isOpen("common_alert"));
}

TEST_F(GuideTest, LeadsThroughTheAlertThatCallsAHero) {
  struct {
    const char *window, *yes;
  } alerts[] = {{"common_alert", "common_alert/right"}, {"alert", "alert/yes"}};
  for (auto [window, yes] : alerts) {
    at(Step::GUIDE_STONE_ONE);
    logs.clear();
    bool hasAgreed = false;
    auto agree = [&] { hasAgreed = true; };
    open(window, {{"guideID", Step::GUIDE_STONE_ONE}, {"rcallback", agree}, {"callback", agree}});
    EXPECT_TRUE(isShown("guide/speech"));
    tap(yes);
    EXPECT_TRUE(hasAgreed);
    EXPECT_FALSE(isOpen("guide"));
    EXPECT_EQ(savedStep(), Value(Step::GUIDE_LEVUP_START));
    EXPECT_EQ(logs, (std::vector<int>{StatID::ID_STONE_3, StatID::ID_STONE_4}));
  }
  open("common_alert", {{"guideID", Step::GUIDE_STONE_ONE}});
  EXPECT_FALSE(isOpen("guide")) << "this guide is already over";
}

TEST_F(GuideTest, PointsAtTheWayOutOfTheFirstRewards) {
  at(Step::GUIDE_MISSION_TWO);
  open("alert_award", {{"awards", Value::list({{{"table_id", -1}, {"item_num", 5}}})}});
  EXPECT_EQ(savedStep(), Value(Step::GUIDE_MISSION_THREE));
  ASSERT_TRUE(isOpen("guide"));
  const Point close = node("alert_award/close")->worldBounds().middle();
  touch(close);  // shows all rewards
  touch(close);
  EXPECT_FALSE(isOpen("alert_award"));
  EXPECT_FALSE(isOpen("guide"));
}

}  // namespace
}  // namespace vyn
