#include "base/figures/floats.h"

#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class FloatsTest : public GameTest {};

TEST_F(FloatsTest, ANumberOfAFightIsFirstSeenAsItBeginsToGrow) {
  const Ref<Node> number = floatingNumber("1514", "battle_float_physical", {});
  Node& over = director().runningScene()->add(make<Node>());
  over.after(0, [&] { playFloats(over, {number}, popAndRise()); });  // in the middle of a frame
  while (!number->isRunning() || !number->visible()) passTime(1.0 / 60);
  EXPECT_LT(number->scaleX(), 0.5f);
}

}  // namespace
}  // namespace vyn
