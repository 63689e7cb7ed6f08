#include "base/widgets/price_button.h"

#include "base/models/events.h"
#include "base/tables/misc.h"
#include "base/time/server_time.h"
#include "engine/graphics/canvas.h"
#include "engine/scene/input.h"
#include "game/state/player/self_player.h"
#include "names/event.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class PriceButtonTest : public GameTest {
 protected:
  static Ref<PriceButton> button(Size size, const std::string& caption = "Draw ten") {
    Ref<PriceButton> button = make<PriceButton>(caption);
    button->setContentSize(size);
    button->setMoney("crystal");
    director().runningScene()->addChild(button);
    return button;
  }
};

TEST_F(PriceButtonTest, CaptionAndPriceHaveRoomInEverySize) {
  for (const Size size : {Size{140, 64}, {200, 76}, {176, 50}, {320, 60}, {132, 56}}) {
    const Ref<PriceButton> button = this->button(size);
    button->setPrice(12'345'678, 0);
    const Rect caption = button->title().bounds();
    const Rect price = button->price().bounds();
    const Rect face{0, 0, size.width, size.height};
    for (const Rect& part : {caption, price}) {
      EXPECT_GE(part.x, face.x) << size.width;
      EXPECT_LE(part.right(), face.right()) << size.width;
    }
    const bool isBeside = caption.right() <= price.x, isAbove = caption.y >= price.top() - 6;
    EXPECT_TRUE(isBeside || isAbove) << size.width << "x" << size.height;
  }
}

TEST_F(PriceButtonTest, APriceThatIsTooHighIsShownAndStillTakesTaps) {
  selfPlayer().crystal = 50;
  const Ref<PriceButton> button = this->button({200, 76});
  button->setPrice(60);
  EXPECT_TRUE(button->isTooExpensive());
  EXPECT_TRUE(button->touch().isEnabled());
  selfPlayer().crystal = 60;
  dispatchEvent(event::ECONOMY_AFTER);
  EXPECT_FALSE(button->isTooExpensive());
  // While a game has switched it off, it stays so.
  button->touch().setEnabled(false);
  button->setPrice(70);
  EXPECT_FALSE(button->touch().isEnabled());
  button->setPrice(0);
  EXPECT_EQ(button->price().text(), "Free");
  button->hidePrice();
  EXPECT_EQ(button->title().position().x, 100);
}

TEST_F(PriceButtonTest, EnergyThatComesBackLightsTheButtonAgain) {
  SelfPlayer& player = selfPlayer();
  player.lev = 10;
  player.energy = 5;
  player.lastEnergy = serverTime().getServerTime();
  const Ref<PriceButton> button = this->button({200, 76});
  button->setMoney("energy");
  button->setPrice(6);
  EXPECT_TRUE(button->isTooExpensive());
  passTime(tables::misc->energyIncrTime + 2);
  EXPECT_FALSE(button->isTooExpensive());
  EXPECT_TRUE(button->isEnabled());
}

TEST_F(PriceButtonTest, ADoubleTapDoesNothingThatItDidNotSayBefore) {
  struct Case {
    const char* caption;
    int before, after, taps;
  };
  for (const Case& then :
       {Case{"Turn (2)", 990, 1000, 2}, Case{"Withdraw", 10, 10, 1}, Case{"Turn (2)", 0, 10, 1}}) {
    const Ref<PriceButton> button = this->button({200, 76}, "Turn (3)");
    button->setPrice(then.before);
    int count = 0;
    button->onTap([&] {
      ++count;
      button->Button::setTitle(then.caption);
      button->setPrice(then.after);
    });
    const Point middle = button->worldBounds().middle();
    const auto tap = [&] {
      Canvas canvas({1280, 720});
      button->visit(canvas, {}, Shade());
      input().touchBegan(1, middle);
      input().touchEnded(1, middle);
      passTime(0.2);
    };
    tap();
    tap();
    EXPECT_EQ(count, then.taps) << then.caption << " for " << then.after;
    passTime(0.4);
    tap();
    EXPECT_EQ(count, then.taps + 1);
    button->removeFromParent();
    passTime(0.4);
  }
}

}  // namespace
}  // namespace vyn
