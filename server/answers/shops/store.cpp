#include "server/answers/shops/store.h"

#include <cmath>

#include "base/phone/store.h"
#include "game/shops/gift_push/gift_push_table.h"
#include "game/shops/recharge/charge_table.h"
#include "game/shops/recharge/giftbag_tables.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/social/chat.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

// The crystals that this price buys in the shop's smallest heap.
static int64_t crystalsFor(double price) { return static_cast<int64_t>(std::ceil(price)) * 60; }

void countTowardsVip(Value& player, double price, const Value& brought, int64_t counted) {
  int64_t crystals = 0;
  for (const Value& award : brought) {
    if (award["type"].view() == "crystal") crystals += award["item_num"].integer();
  }
  const int64_t paid = std::max({crystalsFor(price), crystals, counted});
  gainVipExp(player, paid - counted);
  countDeed(player, {.name = deed::charged, .count = paid});
}

int64_t timesCharged(const Value& player, int chargeID) {
  return player["charges"][std::to_string(chargeID)].integer();
}

namespace {

// The player's fields for a card, by its card_type. The first is the privilege card.
constexpr struct Card {
  const char *end, *daysLeft;
} cards[] = {{"privilege_month_card_end", "privilege_left_card_day"},
             {"month_card_end", "left_card_day"},
             {"week_card_end", "left_week_card_day"},
             {"energy_card_end", "left_month_tili_day"}};

void countCardDays(Value& player, int64_t now) {
  for (const Card& card : cards) {
    const int64_t left = player[card.end].integer() - now;
    player.set(card.daysLeft, std::max<int64_t>(0, (left + OneDaySec - 1) / OneDaySec));
  }
}
const AsTimePasses cardDays{countCardDays};

Value cardsOf(const Value& player) {
  Value told{{cards[0].end, player[cards[0].end].integer()}};
  for (const Card& card : cards) told.set(card.daysLeft, player[card.daysLeft].integer());
  return told;
}

// New days are added to those that are left of a card. A card that only pays a daily gift counts
// today as its first day, or it would pay on one day too many.
void addCardDays(Value& player, int type, int days, int64_t now) {
  if (type < 0 || type >= std::ssize(cards)) throw Refusal{notPossible};
  const int64_t start = type == 0 ? now : startOfDay(dayOf(now));
  const char* end = cards[type].end;
  player.set(end, std::max(player[end].integer(), start) + days * OneDaySec);
  countCardDays(player, now);
}

Value sellCrystals(int id, Value& player, World& world) {
  const vyn::ChargeTable& table = *vyn::tables::charge;
  const int64_t bought = timesCharged(player, id);
  if (table.buyLimit(id) > 0 && bought >= table.buyLimit(id)) throw Refusal{notPossible};
  const int64_t crystals = table.diamond(id) + table.bonus(id, bought == 0);
  earn(player, "crystal", crystals);
  charge(player, table.diamond(id));
  if (int days = table.monthCard(id)) addCardDays(player, table.cardType(id), days, world.now());
  return {{"delta", crystals}};
}

Value sellBundle(Value& player, int gift, int crystals) {
  Value items = grantGift(player, gift);
  earn(player, "crystal", crystals);
  if (crystals > 0) items.add({{"table_id", -1}, {"type", "crystal"}, {"item_num", crystals}});
  return {{"items", items}};
}

// The time at which a gift bag can be bought again; -1 for one that is sold only once.
int64_t endOfBag(int id, int64_t now) {
  constexpr int weekly = 2, daily = 3;
  const int type = vyn::tables::giftbag->type(id);
  int64_t next = dayOf(now) + 1;
  while (type == weekly && weekOfDay(next) == weekOfDay(dayOf(now))) ++next;
  return type == weekly || type == daily ? startOfDay(next) : -1;
}

bool isBagOnSale(World& world, int id) {
  const int activity = vyn::tables::giftbag->activity(id);
  return isInTable(vyn::tables::giftbag->getChargeIds(), id) &&
         world.player["bags_bought"][std::to_string(id)].integer() != endOfBag(id, world.now()) &&
         (activity == 0 || isActivityPlayable(world, activity));
}

Value sellBag(int id, Value& player, World& world) {
  const vyn::GiftbagTable& table = *vyn::tables::giftbag;
  if (!isBagOnSale(world, id)) throw Refusal{notPossible};
  player.edit("bags_bought").set(std::to_string(id), endOfBag(id, world.now()));
  Value sold = sellBundle(player, table.giftId(id), table.diamond(id));
  countTowardsVip(player, table.charge(id), sold["items"]);
  return sold;
}

Value sellListed(int id, Value& player, World&) {
  const vyn::ChargeListTable& table = *vyn::tables::chargeList;
  charge(player, table.vipExp(id));
  return sellBundle(player, table.gift(id), table.diamond(id));
}

Value sellProduct(int id, Value& player, World& world) {
  for (const StoreProduct& product : Registered<StoreProduct>::all()) {
    if (product.sells(id, world)) return product.sell(id, player, world);
  }
  if (vyn::tables::giftbag->has(id)) return sellBag(id, player, world);
  if (vyn::tables::chargeList->has(id)) return sellListed(id, player, world);
  if (vyn::tables::charge->has(id)) return sellCrystals(id, player, world);
  throw Refusal{notPossible};
}

// A player who has paid gets the goods, or crystals for the money if they are no longer sold: the
// event may have ended while the phone's store was processing the payment.
Value handOver(int id, double paid, Value& player, World& world) {
  const Value before = player;
  try {
    return sellProduct(id, player, world);
  } catch (const Refusal&) {
    if (paid <= 0) throw;
    player = before;
  }
  const int64_t crystals = crystalsFor(paid);
  earn(player, "crystal", crystals);
  charge(player, crystals);
  return {{"delta", crystals}, {"sold_out", 1}};
}

// For the login, which tells the player of those whose push was lost.
void keepAmongLatest(Value& player, Value& recharge) {
  constexpr size_t max = 10;
  Value& latest = player.edit("purchases");
  const int64_t last = latest.empty() ? 0 : latest[latest.size() - 1]["number"].integer();
  recharge.set("number", last + 1);
  latest.add(recharge);
  if (latest.size() > max) latest.remove(size_t{0});
}

}  // namespace

INITIAL_VALUE("purchases") { return Value::list(); }

// How often the player has bought what the store sells.
ANSWER(mid::QUERY_CHARGE_DATA) {
  Value charges = Value::list();
  auto tell = [&](const std::vector<int>& ids) {
    for (int id : ids) {
      charges.add(
          {{"charge_id", id}, {"charge_count", player["charges"][std::to_string(id)].integer()}});
    }
  };
  tell(vyn::tables::charge->ids());
  tell(vyn::tables::giftPush->ids());
  Value bags = Value::list();
  for (int id : vyn::tables::giftbag->ids()) {
    if (!isBagOnSale(world, id)) continue;
    bags.add({{"charge_id", id}, {"end_time", endOfBag(id, world.now())}});
  }
  return {{"charges", charges}, {"giftbags", bags}};
}

static Value buy(const Value& request, Value& player, World& world) {
  const int id = request["charge_id"].toInt();
  constexpr int64_t maxCents = 100'000;
  const int64_t cents = std::clamp<int64_t>(request["cents"].integer(), 0, maxCents);
  Value recharge = handOver(id, static_cast<double>(cents) / 100, player, world);
  for (const PurchaseExtra& extra : Registered<PurchaseExtra>::all()) {
    for (const Value& award : extra.grant(recharge, world)) recharge.edit("event_items").add(award);
  }
  recharge.set("charge_id", id);
  keepAmongLatest(player, recharge);
  player.edit("charges").set(std::to_string(id), timesCharged(player, id) + 1);
  recharge.set("total", player["crystal"]);
  for (const char* told : {"vip", "charge"}) recharge.set(told, player[told]);
  const Value days = cardsOf(player);
  for (const auto& [field, value] : days.fields()) recharge.set(field, value);
  world.pushToPlayer(mid::RECHARGE, {{"params", recharge}});
  return Value::record();
}

ANSWER(vyn::buyWithPlayMoney) { return buy(request, player, world); }

// What was paid for on the phone arrives now: "prepare purchase 80001004 499", perhaps for a region
// that the player has left since.
PREPARATION(purchase) {
  const int here = player["region"].toInt();
  const bool isElsewhere = words.size() > 2;
  if (isElsewhere) world.enterRegion(words[2].toInt());
  buy({{"charge_id", words[0]}, {"cents", words[1]}}, player, world);
  if (isElsewhere) world.enterRegion(here);
}

// The developers' command "buy OFFER".
ANSWER(36918) {
  requireCommands(player);
  return buy(request, player, world);
}

}  // namespace server
