#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/event_calendar_table.h"
#include "game/activities/draws/draw_tables.h"
#include "game/activities/draws/event_draw.h"
#include "game/activities/draws/girls_treasure.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class DrawsTest : public VeteranTest {
 protected:
  void openPage(int activity) {
    play("given event " + std::to_string(activity));
    play("activity_page " + std::to_string(activity));
  }
  int64_t held(int item) { return itemCount(item); }
  const Value& details(int activity) { return activityList().details(activity); }
};

// One free draw a day may not bring more than a small event may give.
TEST_F(DrawsTest, FreeDrawsStayWithinTheBudget) {
  for (const EventDraw& draw : Registered<EventDraw>::all()) {
    if (draw.number > 1) continue;
    SCOPED_TRACE(draw.activity);
    const PrizePool pool = draw.pool({});
    const std::vector<double> chances = pool.averageChances();
    const int days = tables::eventCalendar->days(draw.activity);
    if (tables::eventCalendar->size(draw.activity) != "small") continue;
    double pieces = 0, gold = 0, crystals = 0, drinks = 0, sweeps = 0;
    for (size_t i = 0; i < chances.size(); ++i) {
      const Reward prize = draw.prize(pool.prizes[i].id);
      const double count = chances[i] * static_cast<double>(prize.count) * days;
      if (prize.id == -1) crystals += count;
      if (prize.id == -2) gold += count;
      if (prize.id == 50001013) sweeps += count;
      if (prize.id == 50001002) drinks += count;
      if (prize.id == 50001004) drinks += 5 * count;
      if (prize.id / 1000 == 50020 || prize.id == 50091004) pieces += count;
    }
    EXPECT_LE(pieces, 3);
    EXPECT_LE(gold, 35'000);
    EXPECT_LE(crystals, 20);
    EXPECT_LE(drinks, 15);
    EXPECT_LE(sweeps, 5);
  }
}

TEST_F(DrawsTest, TicketsAreBoughtUpToTheLimitAndDrawn) {
  constexpr int ticket = 50166001;
  play("given items 50166001 0");
  openPage(Activities::Contract);
  play("awards[1]/claim, see_awards");
  EXPECT_EQ(held(ticket), 1);
  const int64_t crystals = selfPlayer().crystal;
  play("activity_contract_buy_ticket, max, ok, right, see_awards");
  EXPECT_EQ(held(ticket), 11);
  EXPECT_EQ(selfPlayer().crystal, crystals - 200);
  EXPECT_EQ(details(Activities::Contract)["buy_times"].integer(), 10);
  EXPECT_NE(errorCodeOf(mid::ACTIVITY_CONTRACT_BUG_TICKET, {{"num", 1}}), 0);
  EXPECT_FALSE(isShown("activity_contract_buy_ticket")) << "none is for sale any more";

  play("event_draw, button_2, until activity_contract_award_show, summon_out");
  EXPECT_EQ(held(ticket), 1);
  EXPECT_FALSE(isShown("button_again")) << "that takes ten more";
  play("return, thing, until activity_contract_award_show, summon_out, return");
  EXPECT_EQ(held(ticket), 0);
  EXPECT_NE(errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1223}, {"sub_award_id", 1}}), 0);
}

TEST_F(DrawsTest, ExtrasOfADrawReachTheBag) {
  static constexpr int ticket = 50166001, prize = 50001002, extra = 50001004;
  const Registered<server::ServedActivity> withExtras{
      {.id = Activities::Contract,
       .claim = [](const Value&, Value& player, server::World&) -> Value {
         server::takeItem(player, ticket, 1);
         server::grant(player, {{extra, 2}});
         return {{"awards", server::grant(player, {{prize, 1}})},
                 {"items", Value::list({Value{{"item_id", extra}, {"item_num", 2}}})}};
       }}};
  play("given items 50166001 1");
  openPage(Activities::Contract);
  const int64_t before = held(extra);
  play("event_draw, button_1, wait 5");
  EXPECT_EQ(held(extra), before + 2);
}

TEST_F(DrawsTest, SpentCrystalsBringWishesAndTheirPointsBuy) {
  openPage(Activities::CollegeConsume);
  server::countDeed(player(), {.name = deed::spentCrystals, .count = 1300});
  play("sleep 1m, wait 1");
  EXPECT_EQ(text("status"), "Draws left: 3");
  play("event_draw, button_2, until draw_result, summon_out, return");
  play("go_home, activity_page 1308");
  const Value& base = details(Activities::CollegeConsume)["base_info"];
  EXPECT_EQ(base["free_times"].integer(), 0);
  EXPECT_EQ(base["point"].integer(), 3);
  play("activity_consume_exchange, goods[2]/buy, see_awards");
  EXPECT_EQ(details(Activities::CollegeConsume)["base_info"]["point"].integer(), 0);
  EXPECT_FALSE(node("goods[3]/buy").as<Button>()->isEnabled());
}

TEST_F(DrawsTest, AWheelBringsAStarForEachTurnAndTheShopTakesThem) {
  openPage(Activities::SqTurntable);
  play("turntable, turn_one, wait 8, see_awards, go_home, activity_page 1389");
  EXPECT_EQ(details(Activities::SqTurntable)["lucky_star"].integer(), 1);
  EXPECT_EQ(text("status"), "Draws left: 0");
  play("activity_moon_raffle_shop, goods[4]/buy, right, see_awards");
  EXPECT_EQ(details(Activities::SqTurntable)["lucky_star"].integer(), 0);
  EXPECT_EQ(details(Activities::SqTurntable)["exchange_times"].text(), "0|0|0|1|0");
  EXPECT_NE(errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1389}, {"award_id", 4}}), 0);
}

TEST_F(DrawsTest, ATapEndsTheTurnOfAWheel) {
  openPage(Activities::SqTurntable);
  play("turntable, turn_one, turntable/block, until alert_award 0.5");
}

TEST_F(DrawsTest, AWholeRoundOfAWheelReachesItsLastGiftAndTheBestOfItsShop) {
  openPage(Activities::SqTurntable);
  const int days = tables::eventCalendar->days(Activities::SqTurntable);
  for (int day = 1; day <= days; ++day) {
    if (day > 1) play("sleep 1d, wait 1, go_home, activity_page 1389");
    play("turntable, turn_one, wait 8, see_awards, go_home, activity_page 1389");
  }
  EXPECT_EQ(details(Activities::SqTurntable)["lucky_star"].integer(), days);
  for (int gift : tables::activitySqRaffleGift->ids()) {
    EXPECT_LE(tables::activitySqRaffleGift->raffleTime(gift), days);
  }
  const int64_t pieces = held(50020007);
  play("activity_moon_raffle_shop, goods[1]/buy, right, see_awards");
  EXPECT_EQ(held(50020007), pieces + 1);
}

TEST_F(DrawsTest, HeroesThatThePlayerLacksComeMoreOften) {
  const auto chanceWith = [](std::vector<int> owned) {
    return chanceOfNewHero(
        2, {.owned = [owned](int id) -> int64_t { return std::ranges::count(owned, id); }});
  };
  EXPECT_EQ(chanceWith({}), 1);
  EXPECT_EQ(chanceWith({10001013}), 7 / 8.0);
  EXPECT_EQ(chanceWith({10001013, 10001002, 10001009, 10001015}), 0);
}

TEST_F(DrawsTest, TenMoreAreOfferedWhileThereAreTenTickets) {
  play("given items 50166001 20");
  openPage(Activities::Contract);
  play("event_draw, button_2, until activity_contract_award_show, summon_out");
  EXPECT_TRUE(isShown("button_again"));
  play("button_again, summon_out");
  EXPECT_EQ(held(50166001), 0);
  EXPECT_FALSE(isShown("button_again"));
}

TEST_F(DrawsTest, ClosingTheWindowEarlyStillShowsThePrize) {
  openPage(Activities::LOVELETTER);
  play("event_draw, thing, close");
  EXPECT_TRUE(isOpen("draw_result"));
  EXPECT_FALSE(isOpen("event_draw"));
}

TEST_F(DrawsTest, ATicketIsReadBeforeItsPrizeIsShown) {
  openPage(Activities::Lottery);
  play("event_draw, button_1, until alert_award");
  EXPECT_TRUE(isOpen("alert_award"));
  EXPECT_TRUE(text("common_alert/text").starts_with("Your ticket: ")) << text("common_alert/text");
  play("common_alert/middle, see_awards");
}

TEST_F(DrawsTest, PrizesOfCapsulesWaitForOtherRewardsThatAreShown) {
  const auto prizes = [](int count) {
    return Value::list({{{"table_id", 50001013}, {"item_num", count}},
                        {{"table_id", 50001012}, {"item_num", count}}});
  };
  openPage(Activities::GaCha);
  openWindow("activity_gacha_award", {{"table_id", Activities::GaCha}, {"awards", prizes(1)}});
  selfPlayer().showRewards(prizes(2));
  for (int list : {1, 2}) {
    passTime(3);
    EXPECT_TRUE(isOpen("alert_award")) << list;
    closeWindow("alert_award");
  }
  passTime(1);
  EXPECT_FALSE(isOpen("activity_gacha_award"));
}

}  // namespace
}  // namespace vyn
