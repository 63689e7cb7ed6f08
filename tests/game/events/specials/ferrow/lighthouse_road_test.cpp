#include "base/tables/translation.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/road.h"
#include "game/state/player/self_player.h"
#include "tests/support/veteran_test.h"

namespace vyn {
namespace {

class LighthouseRoadTest : public VeteranTest {
 protected:
  const Value& details() { return player()["activities"]["1402"]["details"]; }
  const Value& base() { return details()["base_info"]; }
  static FerrowFestival& road() { return model<FerrowFestival>(); }

  // The next step, as somebody takes it who wants to arrive.
  void goOn() {
    play("choice_1, wait 1");
    if (isOpen("alert_award")) play("see_awards");
    if (isOpen("ferrow_new_adventure")) return;
    play("fight_out, wait 3");
    if (isOpen("alert_award")) play("see_awards");
    play("btn_return, wait 2");
    if (isOpen("school_story_talk")) play("school_story_talk/skip, wait 1");
  }
};

// Whatever lies by the road, the first button leads past it: to the lighthouse, or home.
TEST_F(LighthouseRoadTest, APartyWalksByTapsUntilItIsHome) {
  walkTo("ferrow_new_adventure");
  EXPECT_EQ(base()["energy"].toInt(), 50);
  for (int taps = 0; road().isOnRoad(); ++taps) {
    ASSERT_LT(taps, 80);
    goOn();
  }
  EXPECT_EQ(details()["log"].size(), size_t{ferrow::roadLength});
}

}  // namespace
}  // namespace vyn
