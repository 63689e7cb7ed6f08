#include "names/Activities.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class WishesRoundTest : public EventRoundTest {
 protected:
  static constexpr int foldedWish = 50182101;
  WishesRoundTest() : EventRoundTest(Activities::SAKURA_WISHES) {}
};

TEST_F(WishesRoundTest, FourMorningsBringAWishAndARareOneThatIsForgottenComesByMail) {
  keep(foldedWish, 0);
  skipToStart();
  for (int day = 1; day <= 7; ++day) {
    takeAll();
    if (held(foldedWish) > 0) play("sakura_wishes, one, until draw_result, summon_out, return");
    if (day < 7) nextDay();
  }
  EXPECT_EQ(details()["wishes"].toInt(), 4);
  if (!isOpen("sakura_wishes")) play("sakura_wishes");
  for (int tens = 0; tens < 3; ++tens) {
    play("ten, common_alert/right, until draw_result, summon_out, return");
  }
  EXPECT_EQ(text("sakura_wishes/count"), "30/30");
  skipToEnd();
  EXPECT_EQ(letters("Wishes on Petals"), 1);
  skipToNextRound();
  EXPECT_EQ(details()["wishes"].toInt(), 0);
}

}  // namespace
}  // namespace vyn
