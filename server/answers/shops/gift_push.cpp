#include "game/shops/gift_push/gift_push_table.h"
#include "names/Activities.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/shops/store.h"
#include "server/belongings.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

namespace {

// The offers that still last.
Value offersOf(const Value& player, int64_t now) {
  Value lasting = Value::list();
  for (const Value& offer : player["gift_infos"]) {
    const int seconds = vyn::tables::giftPush->time(offer["gift_id"].integer());
    if (offer["push_time"].integer() + seconds > now) lasting.add(offer);
  }
  return lasting;
}

bool has(const Value& offers, int gift) {
  return std::ranges::any_of(
      offers, [gift](const Value& offer) { return offer["gift_id"] == Value(gift); });
}

Value withoutOffer(const Value& offers, int gift) {
  Value others = Value::list();
  for (const Value& offer : offers) {
    if (offer["gift_id"] != Value(gift)) others.add(offer);
  }
  return others;
}

Value sellOffer(int gift, Value& player, World&) {
  if (!has(player["gift_infos"], gift)) throw Refusal{notPossible};
  player.set("gift_infos", withoutOffer(player["gift_infos"], gift));
  const Value items = grantGift(player, vyn::tables::giftPush->giftId(gift));
  countTowardsVip(player, vyn::tables::giftPush->charge(gift), items);
  return {{"items", items}};
}

const Registered<StoreProduct> soldOffers{
    {[](int id, World&) { return vyn::tables::giftPush->has(id); }, sellOffer}};

}  // namespace

DAILY_RESET("gifts_offered") { return Value::list(); }

static const Registered<ServedActivity> giftOffers{
    {.id = vyn::Activities::GiftPushNew,
     .tell = [](Value& details, const Value& player, World& world) {
       details.set("condition_info", player["gift_counts"]);
       details.set("gift_infos", offersOf(player, world.now()));
     }}};

ANSWER(mid::GIFT_PUSH_NEW) {
  const int gift = request["gift_id"].toInt();
  const bool isWaiting = has(offersOf(player, world.now()), gift);
  const std::vector<int> today = player["gifts_offered"].integers();
  if (vyn::tables::giftPush->isOpen(gift) != 1 || isWaiting) throw Refusal{notPossible};
  // Once a day is enough, whether it was bought or not.
  if (isInTable(today, gift)) return Value::record();
  player.edit("gifts_offered").add(gift);
  const Value offer{{"gift_id", gift}, {"push_time", world.now()}};
  // Offers that are over stay: a client that still shows one may sell it.
  player.set("gift_infos", withoutOffer(player["gift_infos"], gift).add(offer));
  world.pushNotice(vyn::NoticeType::GIFT_PUSH, offer);
  return Value::record();
}

// "given offer 80003002"
PREPARATION(offer) {
  player.edit("gift_infos").add({{"gift_id", words[0]}, {"push_time", world.now()}});
}

ANSWER(mid::GIFT_PUSH_NEW_CLICK) { return Value::record(); }
ANSWER(mid::GIFT_PUSH_INFO) { return {{"condition_info", player["gift_counts"]}}; }

ANSWER(mid::GIFT_PUSH_CONDITION_COUNT) {
  const std::string name = "condition_" + request["condition"].text();
  earn(player.edit("gift_counts"), name.c_str(), request["count"].integer());
  return Value::record();
}

}  // namespace server
