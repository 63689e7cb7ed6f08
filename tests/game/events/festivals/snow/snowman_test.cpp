#include "game/events/festivals/snow/snowman.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "game/events/festivals/snow/snow_activity.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int freshSnow = 50'177'001, coal = 50'177'002, horn = 50'177'003, robinGlobe = 50'177'011,
              moonGlobe = 50'177'016, iceBall = 50'177'022;

class SnowmanTest : public VeteranTest {
 protected:
  const Value& details() { return player()["activities"]["1385"]["details"]; }
  // The newest of the fight records, which have just been opened.
  Value newest() { return wire().exchanges.back().reply["records"][0]; }
  // The replay ends as the fight did for the player.
  void watchNewest() {
    const bool isWon = newest()["win"].toInt() == 1;
    play("list[1]/replay_btn, fight_out, wait 1");
    EXPECT_TRUE(isOpen(isWon ? "battle_win" : "battle_lose")) << whereAmI();
  }
};

TEST_F(SnowmanTest, SnowAndCoalMakeHimStrongerAndBringHimClothes) {
  keep(freshSnow, 12);
  keep(coal, 5);
  walkTo("snow_info");
  const Ref<ActivityHero> before = model<SnowActivity>().getHero();
  play("feed, ok, wait 1");
  const Ref<ActivityHero> fed = model<SnowActivity>().getHero();
  EXPECT_GT(fed->getExp(), before->getExp());
  EXPECT_EQ(fed->getColor(), snowman::colorAt(fed->getLevel()));
  play("rows[1]/use, ok, wait 1");
  EXPECT_GT(model<SnowActivity>().getHero()->getZhandouli(), fed->getZhandouli());

  play("pages[2], rows[1]/use, wait 1");
  EXPECT_EQ(model<SnowActivity>().effect(), 1);
  EXPECT_GT(model<SnowActivity>().getHero()->getEffectBuffID(), 0);
  EXPECT_NE(errorCodeOf(mid::SNOW_ACTIVITY_EQUIP_EFFECT, {{"effect_id", 5}}), 0);
}

TEST_F(SnowmanTest, AFightIsWonByTheSnowmanWhoStands) {
  keep(horn, 2);
  walkTo("snow_battle_result");
  const int64_t points = details()["arena_info"]["points"].integer();
  EXPECT_GT(points, 0);
  EXPECT_EQ(held(horn), 1);
  play("leave, until snow_battle, wait 1");
  EXPECT_EQ(text("snow_battle/points"), num2ThousandsStr(points));
  const std::string rival = text("rivals[1]/name");
  play("others, wait 1");
  EXPECT_NE(text("rivals[1]/name"), rival);
  play("records, wait 1");
  watchNewest();
  play("wait 3, btn_return, until arena_record");
}

TEST_F(SnowmanTest, TheOthersAttackOvernight) {
  walkTo("snow_battle");
  play("defense, list_layer[1], list_layer[2], button_ok, wait 1");
  EXPECT_EQ(details()["arena_info"]["defense"].size(), 2);
  play("go_home, sleep 1d, wait 2, activity_page 1385, snow_battle");
  EXPECT_TRUE(isShown("records_news"));
  play("records, wait 1");
  EXPECT_FALSE(player()["snow"]["records"].empty());
  EXPECT_FALSE(isShown("snow_battle/records_news"));

  EXPECT_EQ(newest()["is_attack"].toInt(), 0);
  watchNewest();
}

TEST_F(SnowmanTest, DismissedHeroesDefendNobody) {
  walkTo("snow_battle");
  play("defense, list_layer[1], list_layer[2], button_ok, wait 1, go_home");
  player().set("formations", Value::record());
  for (int hero : details()["arena_info"]["defense"].integers()) {
    EXPECT_EQ(errorCodeOf(mid::DISMISS_HERO, {{"partner_id", hero}}), 0);
  }
  restart();
  play("sleep 1d, wait 2, activity_page 1385, snow_battle");
  EXPECT_FALSE(isShown("records_news"));
}

TEST_F(SnowmanTest, NobodyWinsWithATeamThatHeDoesntHave) {
  walkTo("snow_battle");
  const Value rival = model<SnowActivity>().rivals()[0];
  EXPECT_NE(errorCodeOf(mid::SNOW_ACTIVITY_FIGHT_RESULT,
                        {{"enemy_id", rival["enemy_id"]}, {"formation", "1"}, {"report", "{}"}}),
            0);
  EXPECT_EQ(held(horn), 2);
}

TEST_F(SnowmanTest, LeavingAFightLosesIt) {
  walkTo("snow_battle");
  play("rivals[3]/fight, list_layer[1], list_layer[2], button_battle, until battle_top, wait 5");
  play("btn_pause, btn_exit, until snow_battle_result");
  EXPECT_EQ(text("result"), tr("SNOW_LOST"));
  EXPECT_EQ(details()["arena_info"]["wins"].toInt(), 0);
  EXPECT_EQ(held(horn), 1);
}

TEST_F(SnowmanTest, GlobesAreSwappedForARareOneAndTurnsBringACharm) {
  keep(moonGlobe, 0);
  walkTo("snow_gacha");
  play("button_2, until draw_result, wait 8, go_home, wait 1");
  EXPECT_EQ(details()["gacha"]["turns"].toInt(), 10);
  EXPECT_FALSE(model<SnowActivity>().isUnLockEffect(4));
  play("activity_page 1385, snow_gacha, button_2, until draw_result, wait 8");
  EXPECT_TRUE(model<SnowActivity>().isUnLockEffect(4));

  const int64_t robins = held(robinGlobe);
  play("go_home, activity_page 1385, snow_gacha, button_3, wait 1");
  play("cells[1], cells[1], cells[1], cells[1], cells[1], button_1, see_awards");
  EXPECT_EQ(held(robinGlobe), robins - 5);
}

TEST_F(SnowmanTest, CrystalsBuyCoinsGoodsAndBalls) {
  constexpr int snowball = 50'177'021;
  play("given items 50177004 0, given items 50177001 0, activity_page 1385, snow_gacha, button_1");
  const int64_t crystals = selfPlayer().crystal;
  play("board/cells[1], right, see_awards, go_home");
  EXPECT_EQ(held(50'177'004), 1);
  play("activity_page 1385, snow_shop, goods[1]/buy, right, see_awards, go_home");
  EXPECT_EQ(held(freshSnow), 20);
  const int64_t balls = held(snowball);
  play("activity_page 1386, snow_ball, buy, right, see_awards, wait 1");
  EXPECT_EQ(held(snowball), balls + 10);
  EXPECT_EQ(text("snow_ball/plain"), num2ThousandsStr(balls + 10));
  EXPECT_EQ(selfPlayer().crystal, crystals - 20 - 30 - 20);
}

TEST_F(SnowmanTest, AnIceBallNeverMisses) {
  keep(iceBall, 2);
  walkTo("snow_ball");
  play("balls[2], passer_2");
  waitUntil([] { return isShown("\"Hit! 300 gold\""); }, "what the hit has brought");
  play("wait 1, passer_1, wait 1");
  EXPECT_EQ(text("score"), "2");
  EXPECT_EQ(held(iceBall), 0);
}

TEST_F(SnowmanTest, TheRankingIsPaidWhenTheSnowHasMelted) {
  play("given event 1385 1, given items 50177003 1, activity_page 1385, go_home, sleep 8d, wait 1");
  EXPECT_FALSE(player().has("snow"));
}

}  // namespace
}  // namespace vyn
