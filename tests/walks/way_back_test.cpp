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

}  // namespace
}  // namespace vyn
