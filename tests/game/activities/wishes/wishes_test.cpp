#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/exchanges/stone_pact.h"
#include "game/activities/wishes/balloons.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/WishCandleType.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class WishesTest : public VeteranTest {
 protected:
  void openPage(int activity) {
    play("given event " + std::to_string(activity));
    play("activity_page " + std::to_string(activity));
  }
  Value& kept(int activity) { return server::activityDetails(world(), activity); }
  const Value& details(int activity) { return activityList().details(activity); }
  void hear() { play("sleep 1m, wait 1"); }
  int refusedReward(int activity, int award, int sub, int choice) {
    return errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", activity},
                                                  {"award_id", award},
                                                  {"sub_award_id", sub},
                                                  {"choice_ids", choice}});
  }
};

TEST_F(WishesTest, AWishThatBringsOnlyGoldShowsIt) {
  openPage(Activities::NewCandle);
  play("candle_wishes, cells[3]");
  EXPECT_TRUE(isShown("candle_wish/reward_1"));
}

TEST_F(WishesTest, CandlesAreCountedUntilAWishIsFullAndRanksArePaid) {
  keep(50167101, 1);
  openPage(Activities::NewCandle);
  play("candle_wishes, cells[1], btn_wish_normal, see_awards");
  EXPECT_EQ(held(50167101), 0);
  play("btn_wish_normal, wait 3");
  EXPECT_EQ(asked(mid::ACTIVITY_NEW_CANDLE_WISH).size(), 1u)
      << "no candle was left for a second wish";
  const int64_t crystals = selfPlayer().crystal;
  play("btn_wish_diamond, common_alert/right, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals - 15);
  EXPECT_EQ(details(Activities::NewCandle)["base_info"]["wish_times"].integer(), 2);

  setField(kept(Activities::NewCandle), "wish_info.1.wish_times", 200);
  setField(kept(Activities::NewCandle), "base_info.wish_times", 500);
  hear();
  EXPECT_EQ(text("text_loading_bar"), "200/200");
  EXPECT_EQ(errorCodeOf(mid::ACTIVITY_NEW_CANDLE_WISH,
                        {{"id", 1}, {"wish_type", WishCandleType::yuanbao}}),
            server::notPossible);
  play("go_home, sleep 11d, wait 1");
  const Value& mails = player()["mails"];
  EXPECT_TRUE(std::ranges::any_of(mails, [](const Value& mail) {
    return mail["content"].text().find("Candles on the Lake") != std::string::npos ||
           mail["title"].text().find("Candles on the Lake") != std::string::npos;
  }));
}

TEST_F(WishesTest, AWallOfBalloonsHidesItsBestPrizeOnce) {
  openPage(Activities::Balloon);
  play("balloons");
  for (int place = 1; place < Balloons::onWall; ++place) {
    play("balloon_" + std::to_string(place) + ", wait 1, see_awards");
  }
  EXPECT_EQ(refusedReward(Activities::Balloon, 0, Balloons::popOne, 1), server::notPossible);
  const PrizePool pool = Balloons::prizesOf(1);
  const Prize best = *std::ranges::find(pool.prizes, true, &Prize::isRare);
  const Value& kept = details(Activities::Balloon)["pool"];
  const double last = pool.chances(kept)[0];
  EXPECT_EQ(last, pool.left(kept, best) == 1 ? 1 : 0)
      << "the last balloon holds the best prize unless it was found before";
  play("balloon_9, wait 1, see_awards");
  EXPECT_EQ(details(Activities::Balloon)["wall"].integer(), 2);
  EXPECT_EQ(held(Balloons::dart()), 60 - 9);

  for (int i = 0; i < 3; ++i) play("new_balloons, common_alert/right, wait 1");
  play("new_balloons, wait 3");
  EXPECT_EQ(refusedReward(Activities::Balloon, 0, Balloons::newOnes, 0), server::notPossible);
}

TEST_F(WishesTest, TheKnotStandsForOneBlessingAndTheBagOpensOnce) {
  openPage(Activities::Wufu);
  Value& round = kept(Activities::Wufu);
  round.set("special_fu", 1);
  for (int blessing : {2, 3, 4}) {
    setField(round, "is_award." + std::to_string(blessing), 1);
  }
  server::countDeed(player(), {.name = deed::fightWon, .kind = CampaignType::NORMAL, .count = 40});
  hear();
  play("activity_wufu, icon_bag, wait 1");
  EXPECT_EQ(text("text_progress"), "Blessings: 4/5");
  EXPECT_FALSE(isShown("alert_award"));
  play("node_1, see_awards, icon_bag, see_awards");
  EXPECT_FALSE(isShown("icon_bag"));
  EXPECT_EQ(refusedReward(Activities::Wufu, 6, 0, 0), server::notPossible);
  play("node_1, until activity_wufu_blessing");
}

TEST_F(WishesTest, ADateGoesOnStepByStepAndAwardsComeAfterTheScene) {
  openPage(Activities::New_Date);
  EXPECT_EQ(refusedReward(Activities::New_Date, 2, 0, 0), server::notPossible);
  const int64_t crystals = selfPlayer().crystal;
  play("date_parts, claims[1]/claim, until activity_date, wait 1");
  EXPECT_FALSE(isOpen("alert_award"));
  play("skip, see_awards, claims[2]/claim, common_alert/right, until activity_date, wait 8");
  EXPECT_FALSE(isOpen("activity_date"));
  play("see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals - 20);
}

TEST_F(WishesTest, PiecesBecomePactsWithinTheirLimits) {
  struct {
    int64_t times, stones;
    int max;
  } cases[] = {{3, 95, 3}, {10, 95, 4}, {5, 10, 0}, {0, 95, 0}};
  for (const auto& [times, stones, max] : cases) {
    EXPECT_EQ((StonePact{.rate = 20}.maxPacts(times, stones)), max);
  }
  openPage(Activities::StoneExchange);
  play("stone_offers, cells[1], btn_add, btn_sure, see_awards");
  EXPECT_EQ(held(50020001), 60 - 40);
  EXPECT_EQ(held(50005148), 60 + 2);
  EXPECT_EQ(errorCodeOf(mid::ACTIVITY_STONE_EXCHANGE_BUY, {{"id", 1}, {"time", 4}}),
            server::notPossible);
  keep(50020001, 10);
  restart();
  play("activity_page 1229, stone_offers, cells[1]");
  EXPECT_EQ(text("txt_use_num"), "0");
  play("btn_sure, until common_alert");
}

TEST_F(WishesTest, PiecesOfAHeroBecomeThoseOfAnother) {
  keep(50020001, 5);
  keep(50020004, 1);
  openPage(Activities::HeroExchange);
  play("hero_exchange, num_right_btn, num_right_btn");
  EXPECT_EQ(text("num_select_text"), "4 pieces");
  play("hero_right_btn");
  EXPECT_EQ(text("red_text"), "You have too few pieces");
  play("hero_left_btn");
  EXPECT_EQ(text("num_select_text"), "0 pieces");
  play("num_right_btn, ok_btn, see_awards");
  EXPECT_EQ(held(50020001), 3);
  EXPECT_EQ(held(50020015), 61);
  const int hero = player()["heros"][0]["partner_id"].toInt();
  EXPECT_EQ(refusedReward(Activities::HeroExchange, hero, 10001015, 3), server::notPossible);
}

}  // namespace
}  // namespace vyn
