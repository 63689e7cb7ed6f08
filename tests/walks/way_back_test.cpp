#include "base/windows/message_box.h"
#include "engine/scene/input.h"
#include "engine/widgets/list_view.h"
#include "game/guild/members/tea_talk.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

// A walk, and more steps that open something in its window.
struct Opened {
  const char *walk, *steps;
};

class WayBackTest : public VeteranTest, public testing::WithParamInterface<Opened> {};

TEST_P(WayBackTest, EscapeClosesWhatLiesOpenBeforeItsWindow) {
  const auto [walk, steps] = GetParam();
  const std::string window = walkNamed(walk).window();
  walkTo(walk);
  play(steps);
  input().keyPressed(Key::Back);
  play("wait 1");
  EXPECT_TRUE(isOpen(window));
  input().keyPressed(Key::Back);
  play("wait 1");
  EXPECT_FALSE(isOpen(window));
}

INSTANTIATE_TEST_SUITE_P(Windows, WayBackTest,
                         testing::Values(Opened{"hero_main.card", "wait 1"},
                                         Opened{"academy_arena", "visible_btn1, wait 1"},
                                         Opened{"chat.emoticons", "wait 1"},
                                         Opened{"chocolate_map", "bonus, wait 1"},
                                         Opened{"activity_fishing_main.choosing", "wait 1"},
                                         Opened{"board_task_info_window.choosing", "wait 1"}));

class QuickHands : public VeteranTest {
 protected:
  void tapFor(Point at, double seconds) {
    input().touchBegan(theFinger, at);
    passTime(0.05);
    input().touchEnded(theFinger, at);
    passTime(seconds - 0.05);
  }
  static Point middleOf(std::string_view place) { return node(place)->worldBounds().middle(); }
};

TEST_F(QuickHands, ThreeTapsLeadHomeFromATalk) {
  walkTo("hero_dialog");
  passTime(1);
  const Point back = middleOf("hero_dialog/return_btn");
  for (int tap = 0; tap < 3; ++tap) tapFor(back, 0.3);
  EXPECT_TRUE(isHome()) << whereAmI();
}

TEST_F(QuickHands, ASwipeRightAfterATapScrollsWhatLayBelow) {
  walkTo("library_bg");
  passTime(1);
  Point finger = middleOf("library_bg/close");
  const auto scrolled = [] { return node("tujian_hero/heroes").as<ListView>()->scrolled(); };
  ASSERT_EQ(scrolled(), 0);
  tapFor(finger, 0.2);
  input().touchBegan(theFinger, finger);
  for (int move = 0; move < 10; ++move) {
    passTime(0.02);
    input().touchMoved(theFinger, finger = finger + Point{0, 20});
  }
  EXPECT_GT(scrolled(), 100);
  input().touchEnded(theFinger, finger);
  passTime(0.5);
  EXPECT_TRUE(isOpen("tujian_hero") && !isOpen("tujian_herodetail"));
}

TEST_F(QuickHands, ASwipeRightAfterATapMovesTheMapThatLayBelow) {
  walkTo("academy_arena");
  play("zoom_in_btn, detail_btn, wait 1");
  Point finger = middleOf("academy_arena_detail/close");
  const auto map = [] { return node("academy_arena/bg")->worldBounds(); };
  const Rect before = map();
  tapFor(finger, 0.2);
  input().touchBegan(theFinger, finger);
  for (int move = 0; move < 10; ++move) {
    passTime(0.02);
    input().touchMoved(theFinger, finger = finger - Point{20, 20});
  }
  input().touchEnded(theFinger, finger);
  EXPECT_NE(map(), before);
}

TEST_F(QuickHands, ADoubleTapAppliesToAGuildAndDoesntWithdraw) {
  walkTo("team_main");
  passTime(1);
  std::string button;
  for (int row = 1; text(button = format("rows[%d]/join_btn", row)) != "Apply";) ++row;
  const Point apply = middleOf(button);
  tapFor(apply, 0.25);
  tapFor(apply, 0.25);
  EXPECT_EQ(asked(mid::APPLY_TEAM).size(), 1u);
  EXPECT_EQ(asked(mid::CANCEL_APPLY_TEAM).size(), 0u);
  tapFor(apply, 0.25);
  EXPECT_EQ(asked(mid::CANCEL_APPLY_TEAM).size(), 1u);
}

TEST_F(QuickHands, ADoubleTapLooksForAMatchAndDoesntCancelIt) {
  walkTo("region_arena.casual");
  const Point find = middleOf("match_btn");
  for (int tap = 0; tap < 2; ++tap) tapFor(find, 0.25);
  EXPECT_EQ(asked(mid::REGION_CASUAL_MATCH_ENEMY).size(), 1u);
  EXPECT_EQ(asked(mid::REGION_CASUAL_CANCEL_MATCH).size(), 0u);
}

TEST_F(QuickHands, ADoubleTapOnAShopsTabStaysInThatShop) {
  walkTo("shop.scrolls");
  const size_t loaded = asked(mid::LOAD_SHOP).size();
  const Point tailor = middleOf("Tailor");
  for (int tap = 0; tap < 2; ++tap) tapFor(tailor, 0.25);
  EXPECT_EQ(asked(mid::LOAD_SHOP).size(), loaded + 1);
}

TEST_F(QuickHands, PiecesForOneWishAreGivenAsQuicklyAsOneTaps) {
  walkTo("team_tea_talk");
  const Value wish = model<TeaTalk>().teaTalkWishList[1]["wish_info"];
  const int lacking = wish["need_num"].toInt() - wish["current_num"].toInt();
  const Point give = middleOf("wishes[2]/give_btn");
  for (int tap = 0; tap < lacking; ++tap) tapFor(give, 0.25);
  EXPECT_EQ(std::ssize(asked(mid::TEA_TALK_PRESENT)), lacking);
}

TEST_F(QuickHands, LeavingTheBagDoesNotWaitForItsOrderToBeSaved) {
  walkTo("backpack");
  wire().loseOnce(mid::BACKPACK_SORT_TYPE);
  play("return_btn, wait 1");
  EXPECT_TRUE(isHome()) << whereAmI();
}

TEST_F(QuickHands, AMissedButtonCanBeTappedAtOnce) {
  walkTo("sweep_window");
  play("sweep_window/ok, wait 1");
  const Rect sweep = node("multi_button")->worldBounds();
  tapFor({sweep.middle().x, sweep.top() + 4}, 0.25);
  tapFor(sweep.middle(), 1);
  EXPECT_TRUE(isOpen("sweep_window"));
}

TEST_F(QuickHands, ARowOfTasksIsClaimedAtOnePlaceAndNoneIsFollowed) {
  play("given deed fight_won 20 20, given deed bought, home task, wait 1");
  const Point claim = middleOf("missions[1]/claim");
  const auto claimed = [this] { return asked(mid::TAKE_MISSION_AWARD).size(); };
  for (size_t row = 1; isShown("missions[1]/claim"); ++row) {
    // The others show all that it has brought, and put that away.
    for (int tap = 0; tap < 3; ++tap) tapFor(claim, 0.25);
    ASSERT_EQ(claimed(), row);
  }
  EXPECT_GE(claimed(), 4u);
  tapFor(claim, 0.25);
  EXPECT_TRUE(isOpen("task"));
}

TEST_F(VeteranTest, EscapeAlsoClosesAWindowWithoutAButtonWhereTheStageHasBarsAboveAndBelow) {
  setScreenSize({1280, 800});
  walkTo("pic_tip");
  input().keyPressed(Key::Back);
  passTime(1);
  EXPECT_FALSE(isOpen("pic_tip"));
}

TEST_F(VeteranTest, EscapeClosesANoticeBeforeTheCardBelowIt) {
  walkTo("hero_main.card");
  play("wait 1");
  notice("Somebody has a present for you.");
  passTime(1);
  ASSERT_TRUE(isOpen("common_alert"));
  input().keyPressed(Key::Back);
  passTime(1);
  EXPECT_FALSE(isOpen("common_alert"));
  EXPECT_TRUE(isShown("hero_main/card_block"));
}

}  // namespace
}  // namespace vyn
