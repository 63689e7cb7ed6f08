#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using PausingTimestepTest = VeteranTest;

TEST_F(PausingTimestepTest, AfterACallEachGameWaitsForTheFirstTouch) {
  const std::pair<const char*, const char*> games[] = {
      {"third_diglett_hammer", ""},
      {"gold_catch", ""},
      {"chocolate_fruits_catch", ""},
      {"dragon_boat_boating", ""},
      {"dragon_boat2017_boating", ""},
      {"throw_sandbag", "btn_start, wait 1, "},
      {"flappy_bird_main", "btn_practice, wait 3.6, "}};
  for (const auto& [walk, begin] : games) {
    SCOPED_TRACE(walk);
    resetAll();
    walkTo(walk);
    play(std::string(begin) + "sleep 1h, wait 5");
    EXPECT_TRUE(isShown("waits_for_touch"));
    tapAt(node("waits_for_touch")->toWorld({}));
    EXPECT_FALSE(node("waits_for_touch"));
  }
}

TEST_F(PausingTimestepTest, AGameThatIsAlreadyPausedDoesntAlsoWaitForATouch) {
  const std::pair<const char*, const char*> halts[] = {
      {"third_diglett_hammer", "third_diglett_hammer/close"},
      {"gold_catch", "control_btn"},
      {"gold_catch", "gold_catch/close"},
      {"chocolate_fruits_catch", "control_btn"},
      {"chocolate_fruits_catch", "chocolate_fruits_catch/close"},
      {"dragon_boat_boating", "button_pause"},
      {"FlappyBirdScene", "return_btn"}};
  for (const auto& [walk, halt] : halts) {
    SCOPED_TRACE(std::string(walk) + ": " + halt);
    resetAll();
    walkTo(walk);
    play(std::string(halt) + ", sleep 1h, wait 1");
    EXPECT_FALSE(node("waits_for_touch"));
  }
}

}  // namespace
}  // namespace vyn
