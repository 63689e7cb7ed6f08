#include "game/events/festivals/fireworks/firework.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class FireworkRoundTest : public EventRoundTest {
 protected:
  FireworkRoundTest() : EventRoundTest(Activities::FIREWORK) {}
  void sendAll() {
    for (int type = 1; type <= 3; ++type) {
      const int64_t rockets = held(50179000 + type);
      if (rockets == 0) continue;
      play("self_firework[" + std::to_string(type) + "]" + (rockets > 1 ? ", max" : ""));
      play("ok, wait 1");
      if (isOpen("halloween_award_items")) play("halloween_award_items/close");
    }
  }
};

TEST_F(FireworkRoundTest, AWeekOfTenPhotosAndAllRocketsOfTheMornings) {
  const Firework& sparks = model<Firework>();
  skipToStart();
  for (int day = 1; day <= 7; ++day) {
    takeAll();
    play("firework_main");
    if (day <= 5) play("photograph 3, background, photograph 3, background");
    sendAll();
    if (day < 7) nextDay();
  }
  EXPECT_EQ(sparks.photosLeft(), 0);
  EXPECT_GE(sparks.lev(), 5);
  EXPECT_GE(sparks.exchangeTicket(), 170);
  play("btn_exchange, goods[3]/buy, see_awards");
  skipToEnd();
  skipToNextRound();
  EXPECT_EQ(sparks.photosLeft(), 10);
  EXPECT_EQ(sparks.lev(), 1);
}

}  // namespace
}  // namespace vyn
