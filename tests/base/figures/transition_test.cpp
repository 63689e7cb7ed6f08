#include "base/figures/transition.h"

#include <numeric>

#include "base/figures/bars.h"
#include "base/figures/shader_sprites.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class TransitionTest : public GameTest {
 protected:
  template <class T>
  T& enter(Ref<T> node) {
    return director().runningScene()->add(node);
  }
  std::function<void()> note(char letter) {
    return [this, letter] { log += letter; };
  }

  std::string log;
};

TEST_F(TransitionTest, ABarChangesItsTargetMidway) {
  ProgressBar& bar = enter(make<ProgressBar>(make<Sprite>("images/battle_hp_progress.png")));
  bar.setPercent(0.7f);
  bar.setBarSize(200, 20);
  EXPECT_EQ(bar.getPercent(), 0);  // it had no size yet

  bar.setPercent(1, 0.5, note('a'));
  passTime(0.25);
  EXPECT_NEAR(bar.getPercent(), 0.5, 0.05);
  bar.setPercent(0.2f, 0.5, note('b'));
  EXPECT_EQ(log, "a");
  passTime(0.25);
  EXPECT_NEAR(bar.getPercent(), 0.35, 0.05);
  passTime(0.5);
  EXPECT_EQ(bar.getPercent(), 0.2f);
  EXPECT_EQ(log, "ab");
  bar.setPercent(2, 0, note('c'));
  EXPECT_EQ(bar.getPercent(), 1);
  EXPECT_EQ(log, "abc");
}

TEST_F(TransitionTest, TheOldCallbackMayTakeTheBarAwayOrMoveItItself) {
  Ref<ProgressBar> bar = make<ProgressBar>(make<Sprite>("images/battle_hp_progress.png"));
  bar->setBarSize(200, 20);
  director().runningScene()->addChild(bar);
  bar->setPercent(1, 1, [&] { bar->setPercent(0.9f, 1); });
  passTime(0.2);
  bar->setPercent(0.5f);
  passTime(1);
  EXPECT_EQ(bar->getPercent(), 0.5f);

  ProgressBar& last = *bar;
  last.setPercent(1, 1, [&] { std::exchange(bar, nullptr)->removeFromParent(); });
  last.setPercent(0.1f);
  EXPECT_FALSE(bar);
}

TEST_F(TransitionTest, AFadingBackgroundKeepsTheColourItWasGoingTo) {
  ColoredSprite& sky = enter(make<ColoredSprite>("images/circle.png"));
  sky.setColorDelta({255, 0, 0, 255}, 1, note('a'));
  passTime(0.5);
  sky.setOpacity(128, 1, note('b'));
  EXPECT_EQ(log, "a");
  passTime(1.1);
  EXPECT_EQ(log, "ab");
  EXPECT_EQ(sky.opacity(), 128);
  sky.setOpacity(0);
  EXPECT_EQ(sky.opacity(), 0);
}

TEST_F(TransitionTest, AnExperienceBarAlwaysShowsSomething) {
  const Ref<Sprite> grows = make<Sprite>("images/ui/bar_green.png");
  const Ref<Sprite> end = make<Sprite>("images/circle.png");  // 16 wide
  ExpBar& bar = enter(make<ExpBar>(ExpBar::Parts{{}, grows, end, {204, 20}, 2}));
  struct Case {
    float percent, filled, scaleOfEnd;
  };
  for (auto [percent, filled, scaleOfEnd] :
       {Case{0, 1, 1 / 16.f}, {4, 8, 0.5f}, {50, 100, 1}, {150, 200, 1}}) {
    bar.setPercent(percent);
    EXPECT_FLOAT_EQ(grows->contentSize().width * grows->scaleX(), filled);
    EXPECT_FLOAT_EQ(end->position().x, 2 + filled);
    EXPECT_FLOAT_EQ(end->scaleX(), scaleOfEnd);
  }
}

TEST_F(TransitionTest, ALineIsCutToItsLength) {
  SplitLine& line = enter(make<SplitLine>(SplitLine::Settings{.size = 100}));
  EXPECT_EQ(line.contentSize().width, 100);
  EXPECT_EQ(line.children().at(0)->children().size(), 9u);  // tiles of 12
  EXPECT_EQ(line.color(), (Color{60, 60, 60}));
  line.setColor("#f5d283");
  line.setColor("gold");
  EXPECT_EQ(line.color(), (Color{245, 210, 131}));
  EXPECT_TRUE(make<SplitLine>(SplitLine::Settings{.size = 1281})->children().empty());
}

}  // namespace
}  // namespace vyn
