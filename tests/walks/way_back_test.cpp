#include "base/windows/message_box.h"
#include "engine/scene/input.h"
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
                                         Opened{"chat.emoticons", "wait 1"},
                                         Opened{"chocolate_map", "bonus, wait 1"},
                                         Opened{"activity_fishing_main.choosing", "wait 1"},
                                         Opened{"board_task_info_window.choosing", "wait 1"}));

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
