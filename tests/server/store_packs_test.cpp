#include <gtest/gtest.h>

#include <map>

#include "game/activities/centre/activity.h"
#include "game/shops/gift_push/gift_push_table.h"
#include "game/shops/golden_hand/golden_hand.h"
#include "game/shops/recharge/charge_table.h"
#include "game/shops/recharge/giftbag_tables.h"
#include "game/ui/rewards/reward.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/steps.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/veteran.h"
#include "tests/fixtures/server_alone.h"

// What the store's packs are worth in crystals: more than their price, but none so much that nobody
// would buy the others.
namespace server {
namespace {

using vyn::AwardStep;

// By what the shops and the golden hand ask for it.
double worthOf(const vyn::Reward& part) {
  constexpr int crystals = -1, gold = -2;
  static const std::map<int, double> prices{
      {-13, 0.4},      {-17, 30},      {50001002, 4},   {50001004, 20}, {50001013, 5},
      {50001024, 260}, {50011003, 40}, {50014003, 100}, {50015003, 30}, {50091002, 17},
      {50091003, 400}, {50091004, 40}, {50091006, 30},  {50094002, 20}, {50098001, 50},
      {50098002, 150}, {50099011, 50},
  };
  const auto count = static_cast<double>(part.count);
  if (part.id == crystals) return count;
  if (part.id == gold) return 10 * count / vyn::GoldenHand::minGold(40, 1);
  if (part.id / 1000 == 50020) return 40 * count;
  EXPECT_TRUE(prices.contains(part.id)) << part.id << " has no price here";
  return prices.contains(part.id) ? prices.at(part.id) * count : 0;
}

class StorePacksTest : public ServerAlone {
 protected:
  // Without what it may hold by chance.
  static double worthOfGift(int gift) {
    double worth = 0;
    for (const vyn::Reward& part : vyn::rewardsOfGift(gift)) worth += worthOf(part);
    return worth;
  }
  static double worthOfBundle(const vyn::BundleTable& table, int id) {
    return table.diamond(id) + worthOfGift(table.giftId(id));
  }
  static double worthOfStep(const AwardStep& step) {
    double worth = 0;
    for (int gift : step.gifts) worth += worthOfGift(gift);
    for (const vyn::Reward& item : step.items) worth += worthOf(item);
    return worth;
  }

  vyn::AwardSteps steps(int activity) {
    return stepsOf(activityRecord(world, activity), world.player, world.now());
  }
  // With what a fund pays later, in the steps that it opens.
  double worthOfOffer(int activity, const AwardStep& offer) {
    double worth = worthOfStep(offer);
    const vyn::AwardSteps before = steps(activity);
    take(world, activity, offer, {});
    for (const AwardStep& step : steps(activity)) {
      if (!isInTable(before, step.id, &AwardStep::id)) worth += worthOfStep(step);
    }
    return worth;
  }

  // Without those of events, whose own things have no price.
  static std::vector<int> bags() {
    std::vector<int> ids = vyn::tables::giftbag->ids();
    std::erase_if(ids, [](int id) { return vyn::tables::giftbag->activity(id) != 0; });
    return ids;
  }
};

TEST_F(StorePacksTest, NoneIsATrapAndNoneMakesTheOthersWorthless) {
  constexpr int pinch = 80001002;
  const double plain = vyn::tables::charge->diamond(pinch) / vyn::tables::charge->charge(pinch);
  int count = 0;
  const auto check = [&](const std::string& name, double price, double worth) {
    ++count;
    EXPECT_GT(worth, 1.2 * plain * price) << name;
    EXPECT_LT(worth, 5 * plain * price) << name;
  };
  const auto checkBundle = [&](const vyn::BundleTable& table, int id) {
    check(table.chargeName(id), table.charge(id), worthOfBundle(table, id));
  };
  for (int id : vyn::tables::giftPush->ids()) checkBundle(*vyn::tables::giftPush, id);
  for (int id : bags()) checkBundle(*vyn::tables::giftbag, id);
  for (const vyn::Activity& row : Registered<vyn::Activity>::all()) {
    if (!row.steps) continue;
    for (const AwardStep& step : steps(row.id)) {
      if (!step.offer || step.state() != AwardStep::Ready) continue;
      check(step.offer->name, Value(step.offer->price).number(), worthOfOffer(row.id, step));
    }
  }
  EXPECT_GT(count, 30);
}

TEST_F(StorePacksTest, EachIsAProductOfItsOwnOnAnIPhone) {
  std::map<std::string, int> sold;
  const auto check = [&](const std::string& product, int id) {
    EXPECT_NE(product, "") << id;
    EXPECT_EQ(sold.emplace(product, id).first->second, id) << product;
  };
  for (int id : vyn::tables::charge->ids()) check(vyn::tables::charge->iosProductID(id), id);
  for (int id : vyn::tables::giftPush->ids()) check(vyn::tables::giftPush->iosProductID(id), id);
  for (int id : vyn::tables::giftbag->ids()) check(vyn::tables::giftbag->iosProductID(id), id);
  for (const vyn::Activity& row : Registered<vyn::Activity>::all()) {
    if (!row.steps) continue;
    for (const AwardStep& step : steps(row.id)) {
      if (step.offer) check(step.offer->iosProductID, step.offer->chargeID);
    }
  }
}

TEST_F(StorePacksTest, EachCountsAsManyCrystalsAsItBringsAndAsItsPriceBuys) {
  static int64_t counted;
  static const Registered<DeedListener> counter{{[](Value&, const Deed& done) {
    if (done.name == deed::charged) counted += done.count;
  }}};
  int count = 0;
  const auto check = [&](int id, double price) {
    const Value before = world.player;
    counted = 0;
    ask(vyn::buyWithPlayMoney, {{"charge_id", id}});
    const auto rise = [&](const char* field) {
      return world.player[field].integer() - before[field].integer();
    };
    const int64_t min = std::max(static_cast<int64_t>(std::ceil(price)) * 60, rise("crystal"));
    EXPECT_GE(counted, min) << id;
    EXPECT_GE(rise("charge"), min) << id;
    world.player = before;
    ++count;
  };
  for (int id : vyn::tables::giftPush->ids()) {
    world.player.edit("gift_infos").add({{"gift_id", id}, {"push_time", world.now()}});
    check(id, vyn::tables::giftPush->charge(id));
  }
  for (int id : vyn::tables::giftbag->getChargeIds()) {
    check(id, vyn::tables::giftbag->charge(id));
  }
  for (const vyn::Activity& row : Registered<vyn::Activity>::all()) {
    if (!row.steps) continue;
    for (const AwardStep& step : steps(row.id)) {
      if (!step.offer || step.state() != AwardStep::Ready) continue;
      check(step.offer->chargeID, Value(step.offer->price).number());
    }
  }
  EXPECT_GT(count, 30);
}

TEST_F(StorePacksTest, ABagIsWorthWhatItSays) {
  for (int id : bags()) {
    const double worth = worthOfBundle(*vyn::tables::giftbag, id);
    EXPECT_NEAR(vyn::tables::giftbag->totalValue(id), worth, worth / 20) << id;
  }
}

TEST_F(StorePacksTest, TheBagOfAnEventIsSoldToThoseWhoCanPlayIt) {
  constexpr int jubilee = 1324, clawTickets = 80271001;
  prepare(world, "event", Value::list({jubilee}));
  const auto isSold = [&] {
    return std::ranges::any_of(ask(vyn::mid::QUERY_CHARGE_DATA)["giftbags"], [](const Value& bag) {
      return bag["charge_id"] == Value(clawTickets);
    });
  };
  EXPECT_TRUE(isSold());
  world.player.set("lev", 24);
  EXPECT_FALSE(isSold());
  world.player.set("lev", 25);
  EXPECT_TRUE(isSold());
  sleep(12);
  EXPECT_TRUE(isActivityOpen(world, jubilee));
  EXPECT_FALSE(isSold()) << "the games are over";
}

// The phone's store may take the money, and report the purchase days later.
TEST_F(StorePacksTest, APaymentBringsTheGoodsOrCrystals) {
  constexpr int jubilee = 1324, clawTickets = 80271001, seniorPass = 80240001;
  const auto crystalsFor = [&](int id, int cents) {
    const int64_t before = world.player["crystal"].integer();
    ask(vyn::buyWithPlayMoney, {{"charge_id", id}, {"cents", cents}});
    return world.player["crystal"].integer() - before;
  };
  prepare(world, "event", Value::list({jubilee}));
  sleep(12);
  EXPECT_EQ(tryTo(vyn::buyWithPlayMoney, {{"charge_id", clawTickets}})["error_code"],
            Value(notPossible));
  EXPECT_EQ(crystalsFor(clawTickets, 499), 300);
  ask(vyn::buyWithPlayMoney, {{"charge_id", seniorPass}});
  EXPECT_EQ(crystalsFor(seniorPass, 999), 600) << "one is enough";
}

}  // namespace
}  // namespace server
