#include "game/events/festivals/beach/beach.h"

#include "base/tables/misc.h"
#include "engine/widgets/gauge.h"
#include "game/activities/centre/activity_list.h"
#include "game/events/festivals/beach/beach_tables.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"
#include "walks/features/reef_player.h"

namespace vyn {
namespace {

constexpr int whistle = 50176001;

class BeachTest : public VeteranTest {
 protected:
  BeachActivity& beach() { return model<BeachActivity>(); }
  Value& kept() { return player().edit("activities").edit("1303").edit("details"); }
  int strike(const std::vector<int>& path, int critical = 0) {
    return errorCodeOf(mid::BEACH_ATTACK, {{"attack_path", path},
                                           {"boss_attack_times", kept()["boss_attack_times"]},
                                           {"with_critical", critical}});
  }
};

TEST_F(BeachTest, TheGuestsLeaveWithinTheWeek) {
  play("given event 1303, activity_page 1303, beach, start_btn");
  int day = 0;
  while (!beach().isGameOver()) {
    ASSERT_LE(++day, 7);
    while (beach().canAttackTimes() > 0) {
      play("join_fish, attack_btn, wait 4");
      if (!node("beach_main_wnd/chest")) continue;
      play("attack_btn");
      EXPECT_EQ(text("toast/message"), tr("BEACH_OPEN_CHEST"));
      play("chest, wait 1, see_awards");
    }
    if (!beach().isGameOver()) play("sleep 1d, wait 1");
  }
  EXPECT_GE(day, 5) << "it takes five days even with the best path each time";
  EXPECT_TRUE(isOpen("beach_enter_wnd"));
  EXPECT_EQ(text("cost_txt_num"), "60") << "only the first game was free";

  play("reward_btn");
  EXPECT_EQ(text("beach_detail/lev_txt"), "10");
  const int64_t crystals = selfPlayer().crystal;
  play("btn_award, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals + 25);
  play("btn_award");
  EXPECT_EQ(text("toast/message"), tr("BEACH_DETAIL_TXT_7"));
  play("btn_lock, \"Shell whistle\", buy_btn, @OK, wait 2, see_awards, vip_recharge/close");
  EXPECT_EQ(held(whistle), 1);
}

TEST_F(BeachTest, TheDoorAsksNothingWhenNoGameIsLeft) {
  play("given event 1303, activity_page 1303");
  const int limit = tables::misc->beachBuyGameLimit;
  activityList().setDetail(beach().activity, "play_times", limit);
  kept().set("play_times", limit);
  play("beach");
  EXPECT_EQ(text("beach_enter_wnd/free_txt"), tr("BEACH_LIMIT_TIP"));
  EXPECT_FALSE(isShown("beach_enter_wnd/cost"));
  EXPECT_FALSE(node("start_btn").as<Button>()->isEnabled());
}

TEST_F(BeachTest, AStrokeJoinsNeighboursOfOneColourOnce) {
  play("given event 1303, activity_page 1303, beach, start_btn");
  kept().set("boss_card_index", 1);  // 3 2 1 3 / 2 3 3 1 / 3 2 3 2 / 2 1 1 1
  EXPECT_NE(strike({}), 0);
  EXPECT_NE(strike({1, 2}), 0) << "the path has two colours";
  EXPECT_NE(strike({1, 11}), 0) << "the two don't touch";
  EXPECT_NE(strike({1, 6, 1}), 0) << "the path uses one place twice";
  EXPECT_NE(strike({0}), 0);
  EXPECT_NE(strike({17}), 0);
  const int64_t crystals = player()["crystal"].integer();
  EXPECT_EQ(strike({1, 6, 7, 4}, 1), 0);
  EXPECT_EQ(kept()["boss_index"].toInt(), 2) << "four red ones, twice as hard, do 120 damage";
  EXPECT_EQ(player()["crystal"].integer(), crystals - 10);
  const Value late = {{"attack_path", Value::List{1}}, {"boss_attack_times", 0}};
  EXPECT_NE(errorCodeOf(mid::BEACH_ATTACK, late), 0) << "the board has changed since";
  restart();
}

TEST_F(BeachTest, AStrokeIsBoughtBeforeItsSecondHalf) {
  play("given event 1303, activity_page 1303, beach, start_btn");
  kept().set("can_attack_times", 0);
  restart();
  player().set("crystal", 15);
  restart();
  play("activity_page 1303, beach, join_fish, crit_btn, attack_btn");
  EXPECT_NE(text("common_alert/text").find("10 crystals"), std::string::npos);
  play("common_alert/right");
  EXPECT_EQ(beach().canAttackTimes(), 1);
  EXPECT_NE(text("common_alert/text").find("more crystals"), std::string::npos)
      << "only 5 crystals are left";
  play("common_alert/left, crit_btn, attack_btn, wait 4");
  EXPECT_EQ(beach().canAttackTimes(), 0);
}

TEST_F(BeachTest, CrystalsBuyThePointsThatTheNextLevelLacks) {
  const int64_t crystals = player()["crystal"].integer();
  play("given event 1303, activity_page 1303, beach, reward_btn, btn_buy, @OK, wait 1");
  EXPECT_LT(player()["crystal"].integer(), crystals);
  play("btn_award, see_awards");
  EXPECT_EQ(player()["activities"]["1303"]["details"]["award_step_n"].toInt(), 1);
}

TEST_F(BeachTest, TheBarKeepsTheTraceOfABlowForAMoment) {
  play("given event 1303, activity_page 1303, beach, start_btn, join_fish 3, attack_btn");
  waitUntil([] { return text("harm_txt").empty(); }, "the blow");
  play("wait 0.3");
  EXPECT_LT(node("hp_front").as<Gauge>()->percent(), node("hp_back").as<Gauge>()->percent());
  play("wait 2");
  EXPECT_EQ(node("hp_front").as<Gauge>()->percent(), node("hp_back").as<Gauge>()->percent());
}

TEST_F(BeachTest, AGameEndsWithItsSeasonOrWhenItIsGivenUp) {
  play("given event 1303, activity_page 1303, beach, start_btn");
  kept().set("can_attack_times", 1).set("points", 5);
  play("join_fish 1, attack_btn, wait 4, give_up_btn, common_alert/right, wait 1");
  EXPECT_FALSE(isOpen("beach_main_wnd"));
  play("sleep 1d, go_home, activity_page 1303");
  EXPECT_EQ(text("status"), tr("BEACH_NEXT_GAME", beachGamePrice(1))) << "no strokes left";
  play("beach");
  play("start_btn, common_alert/right, wait 1");
  EXPECT_EQ(beach().startTimes(), 2);
  play("sleep 7d, wait 2");
  EXPECT_FALSE(isOpen("beach_main_wnd"));
  EXPECT_GE(letters("Bubble Reef"), 1) << "a letter brings the unclaimed gift of the first level";
}

TEST_F(BeachTest, EveryShoalIsWorthALook) {
  start();
  for (int id : tables::beachMatch->ids()) {
    const FishShoal shoal = FishShoal::of(id);
    ASSERT_TRUE(shoal.isWhole()) << id;
    const int damage = shoal.damage(bestPath(shoal), false);
    EXPECT_TRUE(damage >= 65 && damage <= 100) << id << ": " << damage;
  }
}

// Counts the rewards of the chain of bosses, and the normal ones of the levels.
TEST_F(BeachTest, GivesWhatAMediumEventMay) {
  start();
  std::map<int, int64_t> given;
  const BeachBossTable& bosses = *tables::beachBoss;
  for (int boss : bosses.ids()) {
    for (size_t i = 0; i < bosses.rewardItem(boss).size(); ++i) {
      given[bosses.rewardItem(boss)[i]] += bosses.rewardNum(boss)[i];
    }
  }
  const int64_t crystalsAGame = given[-1];
  const PointTrack track = beachTrack();
  for (int level = 1; level <= track.levels; ++level) {
    given[track.normal(level).item] += track.normal(level).count;
  }
  EXPECT_LE(given[-1], 100) << "crystals";
  EXPECT_LE(given[-2], 130'000) << "gold";
  EXPECT_LE(given[-13], 20) << "energy";
  EXPECT_LE(given[50020014], 25) << "pieces";
  EXPECT_LE(given[50001002], 60) << "drinks";
  EXPECT_LE(given[50001013], 18) << "sweep tickets";
  EXPECT_LT(crystalsAGame, beachGamePrice(1)) << "no game pays for the next";
}

}  // namespace
}  // namespace vyn
