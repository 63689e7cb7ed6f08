#include "engine/scene/input.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using CatchStartTest = VeteranTest;

TEST_F(CatchStartTest, ATouchAtTheMomentOfTheStartCounts) {
  const std::pair<const char*, const char*> fields[] = {
      {"chocolate_fruits_start", "chocolate_fruits_catch/touch_area"},
      {"gold_start", "touchNode"},
      {"third_diglett_start", "hole_1"}};
  for (const auto& [countdown, field] : fields) {
    SCOPED_TRACE(countdown);
    resetAll();
    walkTo(countdown);
    const Point place = node(field)->worldBounds().middle();
    const auto isCounting = [name = countdown] {
      const Ref<BaseWindow> window = WindowManager::get().getWindow(name);
      return window && WindowManager::isReady(*window);
    };
    while (isCounting()) {  // taps out of impatience
      input().touchBegan(1, place);
      passTime(0.05);
      input().touchEnded(1, place);
      passTime(0.05);
    }
    input().touchBegan(1, place);
    passTime(0.5);
    EXPECT_TRUE(node(field)->touch().isTouched());
    input().touchEnded(1, place);
  }
}

}  // namespace
}  // namespace vyn
