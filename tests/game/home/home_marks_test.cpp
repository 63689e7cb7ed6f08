#include "game/home/home_button.h"
#include "tests/fixtures/process_copy.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using HomeMarks = VeteranTest;

// One that lights up only once its window was opened reminds nobody.
TEST_F(HomeMarks, ShineBeforeTheirWindowsWereOpened) {
  logIn();
  passTime(2);
  for (const HomeButton& button : Registered<HomeButton>::all()) {
    if (!button.hasNews || !button.exists() || !button.isOpen() || button.hasNews()) continue;
    const std::string later = inCopyOfProcess([&] {
      tapHome(button.id);
      passTime(1);
      goHome();
      return std::string(button.hasNews() ? "marked" : "");
    });
    EXPECT_EQ(later, "") << button.id;
  }
}

}  // namespace
}  // namespace vyn
