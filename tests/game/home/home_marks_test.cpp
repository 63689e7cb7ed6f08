#include "base/names/names.h"
#include "game/home/home_button.h"
#include "tests/fixtures/forked_process.h"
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
    const std::string later = runInFork([&] {
      tapHome(button.id);
      passTime(1);
      goHome();
      return std::string(button.hasNews() ? "marked" : "");
    });
    EXPECT_EQ(later, "") << button.id;
  }
}

TEST_F(HomeMarks, ShineAlsoWhereTheirLoadAtTheLoginWasLost) {
  start();
  const auto marked = [this](int lost) {
    return runInFork([&] {
      if (lost) wire().loseOnce(lost);
      logIn();
      passTime(5);
      std::string ids;
      for (const HomeButton& button : Registered<HomeButton>::all()) {
        if (button.hasNews && button.hasNews()) ids += std::string(button.id) + " ";
      }
      return ids;
    });
  };
  const std::string all = marked(0);
  for (int lost : {mid::LOAD_ACHIEVEMENT_INFO, mid::ILLUSION_LOAD_INFO}) {
    EXPECT_EQ(marked(lost), all) << nameOf("mid", lost);
  }
}

}  // namespace
}  // namespace vyn
