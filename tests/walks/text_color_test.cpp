#include "walks/text_color.h"

#include "engine/widgets/button.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

using TextColorTest = GameTest;

TEST_F(TextColorTest, AButtonsTintCountsAsWell) {
  const Ref<Button> button = make<Button>("images/ui/button_blue-normal.png");
  button->setSlice(24, 24, 24, 24);
  button->setContentSize({200, 66});
  button->setTitle("Go");
  const auto contrast = [&] {
    const Node& picture = *button->children().front();
    return contrastOf(button->title(), {{&picture, picture.worldBounds()}}).value();
  };
  const float plain = contrast();
  button->setTints({60, 60, 60}, {60, 60, 60});
  EXPECT_GT(contrast(), plain + 1) << "white on a dark button";
  button->setTints({}, {});
  button->setColor({60, 60, 60});
  EXPECT_LT(contrast(), plain - 0.5f) << "both are dark";
}

}  // namespace
}  // namespace vyn
