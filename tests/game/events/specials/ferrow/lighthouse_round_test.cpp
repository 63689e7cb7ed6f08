#include "game/events/specials/ferrow/ferrow_festival.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class LighthouseRoundTest : public EventRoundTest {
 protected:
  LighthouseRoundTest() : EventRoundTest(Activities::FerrowFestival) {}
  FerrowFestival& road() { return model<FerrowFestival>(); }

  // Along the coast, always by the first answer, until the party is at the lighthouse or home.
  void walkTheRoad() {
    play("ferrow_main_wnd");
    if (road().getMemberInfos().empty()) {
      play("party, cells[1], cells[2], cells[3], cells[4], cells[5], button_1");
    }
    play("set_out");
    while (road().isOnRoad()) {
      play("choice_1, wait 1, see_awards");
      if (isOpen("battle_top")) play("fight_out, wait 3, see_awards, btn_return, wait 2");
    }
  }
  // The one fight of the day that needs no rope.
  void fightLampEater() {
    play("ferrow_small_house, fight, wait 1");
    if (!isShown("slots/hero")) play("list_layer[1], list_layer[2], list_layer[3], list_layer[4]");
    play("button_battle, fight_out, until ferrow_damage_wnd, leave, wait 3");
    // After some words, when there is a new prize.
    if (isOpen("school_story_talk")) play("school_story_talk/skip, see_awards");
  }
};

TEST_F(LighthouseRoundTest, TwoWeeksFromTheFirstMilestoneToTheLampEater) {
  skipToStart();
  int day = 1;
  for (; !road().checkIsFirstComplete() && day <= 5; ++day) {
    if (day > 1) nextDay();
    takeAll();
    walkTheRoad();
  }
  ASSERT_TRUE(isOpen("school_story_talk")) << "a story is told on arrival";
  play("school_story_talk/skip, until ferrow_small_house, ranks, close, chests, button_3, close");
  play("go_home, activity_page 1402, ferrow_main_wnd, lantern, add_energy, ok, wait 1");
  EXPECT_EQ(text("energy"), "100/100") << "there was a sandwich in the day's parcel";
  for (; day <= 8; ++day) {
    nextDay();
    const int64_t damage = details()["boss_info"]["damage"].integer();
    fightLampEater();
    EXPECT_GT(details()["boss_info"]["damage"].integer(), damage);
  }
  skipToEnd();
  EXPECT_EQ(letters("The Lamp Eater has moved on"), 1);
  skipToNextRound();
  EXPECT_FALSE(isShown("entries/ferrow_small_house")) << "the way has to be found again";
}

}  // namespace
}  // namespace vyn
