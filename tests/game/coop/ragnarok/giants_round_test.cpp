#include "game/coop/ragnarok/ragnarok.h"
#include "game/coop/ragnarok/ragnarok_rules.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class GiantsRoundTest : public EventRoundTest {
 protected:
  GiantsRoundTest() : EventRoundTest(Activities::Ragnarok) {}
  Ragnarok& ragnarok() { return model<Ragnarok>(); }

  void fight(const char* back) {
    if (!isShown("slots/hero")) play("list_layer[1], list_layer[2], list_layer[3], list_layer[4]");
    play("button_battle, fight_out, until battle_win, wait 3, btn_return");
    play(format("until %s, wait 2", back));
  }
  void winStage(int stage) {
    play(stage == 1001 ? "map, talk_out, wait 1" : "map, wait 1");
    play(format("point%d/bg, start", stage));
    fight("activity_ragnarok_map");
    play("activity_ragnarok_map/return_btn");
  }
  // Blows a horn, and sends a team against one giant after the other. The boss comes last.
  void wakeGiants() {
    play("alone");
    for (int battles = 0; isOpen("ragnarok_battle") && battles < 12; ++battles) {
      int giant = Ragnarok::giants;
      while (ragnarok().isDead(giant)) --giant;
      play(format("giant_%d/area, fight, wait 1", giant));
      fight("ragnarok_main");
    }
    play("ragnarok_battle_win/ok");
  }
};

TEST_F(GiantsRoundTest, TwoWeeksFromTheLastPierToTheGiantsSleep) {
  for (int item : {ragnarok::ticket(), ragnarok::rune(), ragnarok::light()}) keep(item, 0);
  skipToStart();
  for (int day = 1; day <= 7; ++day) {
    if (day > 1) nextDay();
    takeAll();
    play("ragnarok_main");
    winStage(1000 + day);
    wakeGiants();
  }
  EXPECT_EQ(details()["wins"].toInt(), 7) << "each day brings one horn";
  EXPECT_GE(held(ragnarok::rune()), 280);
  play("btn_tasks, claims[1]/claim, see_awards, ragnarok_task/close");
  play("btn_ice, @DRAW_TEN, summon_out, return, ragnarok_gacha_shop/close");
  play("btn_shop, goods[1]/buy, @OK, see_awards, ragnarok_shop/close");
  play("rooms");
  EXPECT_TRUE(isOpen("ragnarok_rooms"));

  skipToEnd();
  EXPECT_EQ(letters("The giants sleep again"), 1);
  EXPECT_GE(letters("When the Giants Wake"), 1) << "a letter brings the unclaimed gifts of tasks";
  skipToNextRound();
  play("ragnarok_main");
  EXPECT_FALSE(ragnarok().isFuncOpen());
  EXPECT_EQ(details()["wins"].toInt(), 0);
}

}  // namespace
}  // namespace vyn
