#include "base/tables/translation.h"
#include "base/text/text.h"
#include "base/windows/window_manager.h"
#include "game/events/festivals/all_night/all_night.h"
#include "game/events/festivals/all_night/boss/boss_tables.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"
#include "tests/game/events/festivals/all_night/night_items.h"

namespace vyn {
namespace {

class NightGuestTest : public VeteranTest {
 protected:
  const Value& info() { return player()["activities"]["1199"]["details"]["boss_info"]; }
};

TEST_F(NightGuestTest, ABellIsAFightAndItsDamageFillsTheMissions) {
  keep(guestsBell, 2);
  play("given white_night 1 0, activity_page 1199, all_night_boss");
  EXPECT_EQ(text("text_rank_num"), "");
  EXPECT_EQ(text("list[1]/text_progress"), "00K/50K");
  play("btn_battle, list_layer[1], list_layer[2], button_battle, fight_out");
  play("until all_night_boss_result");
  const int64_t damage = info()["self_damage"].integer();
  EXPECT_GT(damage, 50'000);
  EXPECT_EQ(text("text_damage"), tr("THIRD_ANNIVERSARY_BOSS_TEXT9") + num2ThousandsStr(damage));
  play("close, until all_night_boss, wait 1");
  EXPECT_EQ(text("text_top_num"), "1");
  EXPECT_GT(model<AllNight>().bossInfo()["rank"].toInt(), 0);

  const int64_t crystals = selfPlayer().crystal;
  play("list[1]/btn, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals + 5);
  EXPECT_EQ(text("list[1]/title"), tables::activityPolarNightBossMission->title(2));
  EXPECT_NE(errorCodeOf(mid::POLAR_NIGHT_BOSS_GET_AWARD, {{"idx", 1}}), 0);
  EXPECT_NE(errorCodeOf(mid::POLAR_NIGHT_BOSS_GET_AWARD, {{"idx", 10}}), 0);

  // A player who leaves a fight also sees what it has brought.
  play("btn_battle, button_battle, wait 12, btn_pause, btn_exit");
  play("until all_night_boss_result, close");
  EXPECT_EQ(asked(mid::POLAR_NIGHT_BOSS_FIGHT_RESULT).back()["star"].maybeNumber(), 0);
  play("until all_night_boss, wait 1, btn_battle");
  EXPECT_EQ(text("toast/message"), tr("ALL_NIGHT_BOSS_TEXT_9"));
}

TEST_F(NightGuestTest, TheNextBetterPlayerIsShownWithTheRegionInTheRecord) {
  play("go_home");
  openWindow("all_night_boss_result",
             {{"rank", 4}, {"pre_player", {{"region", 7}, {"lev", 50}, {"rank", 3}}}});
  EXPECT_EQ(text("player_container/region"), "S7");
}

TEST_F(NightGuestTest, NoGuestComesBeforeTheFirstLampIsLit) {
  play("given white_night 0 0, activity_page 1199, all_night_boss");
  EXPECT_EQ(text("toast/message"), tr("ALL_NIGHT_BOSS_LOCKED"));
  const Value result = {{"damage", 1}, {"formation", "1"}};
  EXPECT_NE(errorCodeOf(mid::POLAR_NIGHT_BOSS_FIGHT_RESULT, result), 0);
}

TEST_F(NightGuestTest, NobodyIsPickedAgainstTheGuestOfLastNight) {
  keep(guestsBell, 1);
  play("given white_night 1 0, activity_page 1199, all_night_boss, btn_battle, sleep 18h, wait 1");
  EXPECT_FALSE(isOpen("battle_select_team"));
}

TEST_F(NightGuestTest, RankAndForgottenMissionsComeByMail) {
  play("given event 1199, given white_night 1 0, given night_boss 250000, activity_page 1199");
  play("go_home, sleep 7d, wait 1");
  EXPECT_EQ(letters("The guests of the night have left"), 1);
  EXPECT_EQ(letters("Thanks from the guests of the night"), 1);
}

}  // namespace
}  // namespace vyn
