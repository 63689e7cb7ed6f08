#include "game/events/festivals/fireworks/firework.h"

#include "base/phone/store.h"
#include "engine/widgets/button.h"
#include "game/activities/centre/activities_table.h"
#include "game/events/festivals/fireworks/firework_tables.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int peony = 50179001;

class FireworkTest : public VeteranTest {
 protected:
  Firework& firework() { return model<Firework>(); }
  Value& kept() { return player().edit("activities").edit("1319").edit("details"); }
};

TEST_F(FireworkTest, AFullBloomMakesAGoodPhoto) {
  play("given event 1319, activity_page 1319, firework_main, photograph 3");
  EXPECT_TRUE(isShown("firework_result/success"));
  const int tickets = firework().exchangeTicket();
  EXPECT_GE(tickets, 10);
  play("background, photograph 0");
  EXPECT_TRUE(isShown("firework_result/failure"));
  EXPECT_EQ(firework().exchangeTicket(), tickets);
  EXPECT_EQ(firework().photosLeft(), 8);

  // Fire by fire, and none twice.
  const std::vector<Value> photos = asked(mid::FIREWORK_TAKE_PHOTO);
  EXPECT_NE(photos[0]["fire_id"], photos[1]["fire_id"]);
  const auto refusal = [this, &photos](std::vector<double> times) {
    return errorCodeOf(mid::FIREWORK_TAKE_PHOTO,
                       {{"fire_id", photos[0]["fire_id"]}, {"fire_times", times}});
  };
  EXPECT_NE(refusal({1, 1, 1, 1, 1, 1}), 0);
  EXPECT_NE(refusal({9}), 0);
  EXPECT_NE(
      errorCodeOf(mid::FIREWORK_TAKE_PHOTO, {{"fire_id", 3}, {"fire_times", Value::List{1, 1, 1}}}),
      0)
      << "that one burnt out long ago";
  kept().set("photo_times", Firework::photos);
  EXPECT_NE(refusal({1, 1, 1}), 0);
  restart();
}

TEST_F(FireworkTest, SendingBringsTicketsFeverAndThePlayersNameInTheSky) {
  play("given event 1319, given items 50179001 7, activity_page 1319, firework_main");
  const int64_t gold = selfPlayer().mana, cocoa = held(50001002);
  play("self_firework[1], max, ok, wait 1, halloween_award_items/close");
  EXPECT_EQ(held(peony), 0);
  EXPECT_EQ(firework().exchangeTicket(), 14);
  EXPECT_EQ(text("text_lev"), tr("FIREWORK_LEVEL", 2));
  EXPECT_EQ(text("text_heat_num"), "30/60");
  EXPECT_EQ(held(50001002), cocoa + 4) << "the gift of the second level";
  EXPECT_EQ(firework().details()["fires"][0]["player_name"], Value(selfPlayer().playerName));
  play("self_firework[1]");
  EXPECT_EQ(text("toast/message"), tr("FIREWORK_TEXT_9", "Red Peony"));

  play("btn_exchange, goods[1]/buy, see_awards");
  EXPECT_EQ(selfPlayer().mana, gold + 12'000);
  play("goods[1]/buy");
  EXPECT_EQ(text("toast/message"), tr("FIREWORK_TEXT_17"));
}

TEST_F(FireworkTest, TheSkyGoesOnWhileSomebodyWatches) {
  play("given event 1319, activity_page 1319, firework_main, wait 100");
  const size_t looks = asked(mid::LOAD_SINGLE_ACTIVITY).size();
  play("wait 60");
  EXPECT_GT(asked(mid::LOAD_SINGLE_ACTIVITY).size(), looks);
  play("photograph 2");  // one that was launched in the meantime
  play("background, btn_exchange, wait 60, firework_shop/close, photograph 0");
}

TEST_F(FireworkTest, HoldingAnIconOnlyShowsItsTips) {
  play("given event 1319, activity_page 1319, firework_main, hold self_firework[1]");
  EXPECT_TRUE(isOpen("new_item_tips"));
  release();
  play("wait 1");
  EXPECT_FALSE(isOpen("new_item_tips"));
  EXPECT_FALSE(node("max")) << "a shorter touch asks how many to send";
}

// The shop moves what is sold out to its end, but not before it opens again.
TEST_F(FireworkTest, WhatIsSoldOutStandsLast) {
  play("given event 1319, activity_page 1319, firework_main");
  kept().set("exchange_ticket", 100).set("exchange_times", "5|0|0|0|0|0");
  restart();
  play("activity_page 1319, firework_main, btn_exchange, goods[1]/buy, see_awards");
  EXPECT_EQ(text("goods[1]/name"), "Gold");
  play("firework_shop/close, btn_exchange");
  EXPECT_EQ(text("goods[1]/name"), "Crystals");
  EXPECT_EQ(text("goods[6]/name"), "Gold");
}

// The crystals' fireworks can be claimed where they are offered, and only once.
TEST_F(FireworkTest, NobodyBuysCrystalsForFireworksThatTheyHaveHad) {
  play("given event 1319, given items 50179002 0, activity_page 1319, firework_main, btn_firework");
  play("detail_container[2]/btn_exchange, wait 1");
  ASSERT_TRUE(isOpen("vip_recharge"));
  errorCodeOf(buyWithPlayMoney, {{"charge_id", 80001005}});
  play("wait 1, @OK, vip_recharge/close, btn_firework");
  play("detail_container[2]/btn_exchange, see_awards");
  EXPECT_EQ(held(50179002), 8);
  play("detail_container[2]/btn_exchange, max, ok, wait 1, halloween_award_items/close");
  play("btn_firework");
  EXPECT_FALSE(node("detail_container[2]/btn_exchange").as<Button>()->isEnabled());
}

// A player who comes every day, sends everything and takes good photos of the best kind.
TEST_F(FireworkTest, GivesWhatAMediumEventMay) {
  start();
  constexpr int days = 7;
  const auto& types = *tables::activityFireworkType;
  int64_t fever = 0, tickets = Firework::photos * types.shotTicket(3);
  std::map<int, int64_t> given;
  const auto send = [&](int type, int64_t count) {
    fever += types.fever(type) * count;
    tickets += types.sendTicket(type) * count;
  };
  const auto add = [&](int gift, int64_t times = 1) {
    for (const Reward& part : rewardsOfGift(gift)) given[part.id] += part.count * times;
  };
  add(tables::activities->dailyGift(Activities::FIREWORK), days);
  for (int type : types.ids()) send(type, given[types.itemID(type)]);
  const auto& levels = *tables::activityFireworkFever;
  for (int level : levels.ids()) {
    if (fever >= levels.totalReq(level)) add(levels.gift(level));
  }
  send(3, given[types.itemID(3)]);
  EXPECT_TRUE(tickets > 200 && tickets < 300) << tickets;

  // Nobody can buy all, but may buy any one thing as often as it is there.
  const auto& shop = *tables::activityFireworkShop;
  int64_t all = 0;
  for (int row : shop.ids()) {
    if (shop.buyLimit(row) > 0) all += int64_t{shop.ticket(row)} * shop.buyLimit(row);
    add(shop.gift(row), std::max(0, shop.buyLimit(row)));
  }
  EXPECT_GT(all, tickets);
  EXPECT_LE(given[-1], 100) << "crystals";
  EXPECT_LE(given[-2], 130'000) << "gold";
  EXPECT_LE(given[50020015], 25) << "pieces";
  EXPECT_LE(given[50001002], 60) << "drinks";
  EXPECT_LE(given[50001013], 18) << "sweep tickets";
}

}  // namespace
}  // namespace vyn
