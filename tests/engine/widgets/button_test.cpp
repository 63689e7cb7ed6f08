#include "engine/widgets/button.h"

#include "engine/widgets/check_box.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/slider.h"
#include "tests/engine/touch_fixture.h"

namespace engine {
namespace {

class ButtonTest : public TouchFixture {
 protected:
  template <class T>
  T& shown(Ref<T> widget) {
    widget->setPosition(100, 100);
    widget->setContentSize({100, 40});
    return scene->add(widget);
  }
};

TEST_F(ButtonTest, IsPressedOnlyWhileTheFingerIsOnIt) {
  Button& button = shown(make<Button>());
  int taps = 0;
  button.onTap([&] { ++taps; });
  input().touchBegan(1, {100, 100});
  EXPECT_TRUE(button.isPressed());
  EXPECT_FLOAT_EQ(button.scaleX(), 0.9f);
  input().touchMoved(1, {200, 100});
  EXPECT_FALSE(button.isPressed());
  EXPECT_EQ(button.scaleX(), 1);
  input().touchMoved(1, {149, 100});  // on the edge, which pressing it takes from under the finger
  input().touchMoved(1, {149, 101});
  EXPECT_TRUE(button.isPressed());
  input().touchEnded(1, {149, 101});
  EXPECT_FALSE(button.isPressed());
  EXPECT_EQ(taps, 1);
  button.setEnabled(false);
  tap({100, 100});
  button.setEnabled(true);
  button.touch().setHitTest([](Point own) { return own.x < 50; });
  tap({120, 100});
  EXPECT_EQ(taps, 1);
  tap({80, 100});
  EXPECT_EQ(taps, 2);
}

TEST_F(ButtonTest, ACheckBoxChangesWithEveryTap) {
  CheckBox& box = shown(make<CheckBox>());
  std::string heard;
  box.onChange([&](bool on) { heard += on ? "on " : "off "; });
  tap({100, 100});
  tap({100, 100});
  box.setOn(true);
  drag({100, 100}, {300, 100});
  EXPECT_EQ(heard, "on off ");
  EXPECT_TRUE(box.isOn());
}

TEST_F(ButtonTest, ASliderFollowsTheFinger) {
  Slider& slider = shown(make<Slider>());
  slider.setRange(1, 11);
  std::vector<float> heard;
  slider.onChange([&](float value) { heard.push_back(value); });
  slider.setValue(500);
  EXPECT_EQ(slider.value(), 11);
  input().touchBegan(1, {80, 100});
  input().touchMoved(1, {100, 100});
  input().touchMoved(1, {0, 300});
  input().touchEnded(1, {0, 300});
  EXPECT_EQ(heard, (std::vector<float>{4, 6, 1}));
}

TEST_F(ButtonTest, ASliderInAListIsPulledAndTheListIsDragged) {
  Ref<ListView> list = make<ListView>(Size{300, 100});
  scene->addChild(list);
  Ref<Slider> slider = make<Slider>();
  slider->setContentSize({300, 100});
  list->push(slider);
  for (int i = 0; i < 5; ++i) {
    list->push(make<Node>());
    list->push(box(*scene, {0, 0, 300, 100}).parent()->children().back());
  }
  drag({30, 50}, {150, 90});
  EXPECT_EQ(slider->value(), 50);
  EXPECT_EQ(list->scrolled(), 0);
  drag({151, 20}, {151, 80});
  EXPECT_EQ(slider->value(), 50);  // back to where it was
  EXPECT_GT(list->scrolled(), 0);
}

}  // namespace
}  // namespace engine
