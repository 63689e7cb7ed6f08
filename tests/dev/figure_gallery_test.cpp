#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

TEST_F(GameTest, AHalfMinuteOfMeleeRunsThrough) {
  open("figure_gallery");
  for (const char* button : {"gongji03", "buff", "ghost", "grow", "turn", "gray", "gray", "dead"}) {
    tap(button);
    passTime(0.3);
  }
  tap("melee");
  passTime(30);
  EXPECT_EQ(text("name"), "Melee");
  tap("close");
  EXPECT_FALSE(isOpen("figure_gallery"));
}

}  // namespace
}  // namespace vyn
