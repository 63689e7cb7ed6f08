#include "game/coop/ragnarok/ragnarok_rules.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class FjordTest : public VeteranTest {
 protected:
  const Value& kept() { return player()["activities"]["1203"]["details"]; }
  // Wins the stage whose panel is open.
  void win() {
    play("start");
    if (!isShown("slots/hero")) play("list_layer[1], list_layer[2], list_layer[3], list_layer[4]");
    play("button_battle, fight_out, until battle_win, wait 3, btn_return");
    play("until activity_ragnarok_map, wait 3");
  }
};

TEST_F(FjordTest, TheWayOverTheIceOpensTheRooms) {
  play("given fjord_stages 4, activity_page 1203, ragnarok_main, rooms");
  EXPECT_EQ(text("toast/message"), tr("RAGNAROK_BOSS_TEAM_35"));
  const int64_t lights = held(ragnarok::light());
  play("map, wait 1, point1005/bg");
  win();
  EXPECT_EQ(held(ragnarok::light()), lights + 3);
  EXPECT_TRUE(isShown("point2005"));
  EXPECT_TRUE(isShown("point1006"));
  play("activity_ragnarok_map/return_btn, rooms");
  EXPECT_TRUE(isOpen("ragnarok_rooms")) << text("toast/message");
}

TEST_F(FjordTest, TasksShopAndIceGiveWhatTheySay) {
  play("given fjord_stages 7, activity_page 1203, ragnarok_main");
  const int64_t runes = held(ragnarok::rune());
  play("btn_shop, goods[3]/buy, @OK, see_awards, ragnarok_shop/close");
  EXPECT_EQ(held(ragnarok::rune()), runes - 25);
  const int64_t lights = held(ragnarok::light());
  play("btn_ice, @DRAW_TEN, summon_out, return, ragnarok_gacha_shop/close");
  EXPECT_EQ(held(ragnarok::light()), lights - 10);

  walkTo("chat");
  play("type input_box Hello!, send_btn, wait 1, go_home, activity_page 1203");
  play("ragnarok_main, btn_tasks, claims[1]/claim, see_awards");
  EXPECT_EQ(held(ragnarok::light()), lights - 9);
}

}  // namespace
}  // namespace vyn
