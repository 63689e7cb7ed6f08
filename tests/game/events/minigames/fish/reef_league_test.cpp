#include "game/events/minigames/fish/fishing/fishing.h"
#include "game/events/minigames/fish/gambling/fish_gambling.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using ReefLeagueTest = VeteranTest;

TEST_F(ReefLeagueTest, AWholeLeagueFromItsAnnouncementToTheNextOne) {
  play("at 07:00, given event 1226 1, activity_page 1226, activity_fishing_main, wait 1");
  EXPECT_FALSE(isOpen("activity_fishing_main")) << "it begins tomorrow";

  play("sleep 1d, wait 1, go_home, activity_page 1226, activity_fishing_main");
  play("btn_start_1, pull_line in_time, activity_fishing_success/close, wait 1, return_btn");
  EXPECT_GT(model<Fishing>().details()["fishing_info"]["fishing_exp"].integer(), 0);
  play("fish_gambling_main, wait 1, left_hero_container, btn_max, btn_bet, @OK, wait 1");
  const int64_t stake = model<FishGambling>().stake(1, 1);
  EXPECT_GT(stake, 0);

  play("sleep 7d, wait 2, go_home, activity_page 1226, activity_fishing_main");
  play("btn_start_1, wait 1");
  EXPECT_TRUE(isShown("btn_start_1")) << "the last day is for spending";
  play("btn_shop, list[1], close, return_btn, activity_fishing_main/return_btn");
  play("fish_gambling_main, wait 1");
  EXPECT_TRUE(isShown("over_txt"));
  EXPECT_FALSE(isShown("btn_bet"));

  play("sleep 1d, wait 1, go_home, sleep 2d, wait 1, go_home");
  play("activity_page 1226, activity_fishing_main");
  EXPECT_EQ(text("txt_exp"), "0/60");
}

}  // namespace
}  // namespace vyn
