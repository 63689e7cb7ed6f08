#include "game/activities/centre/activity_fields.h"
#include "game/events/festivals/grab_gifts/kite_tables.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/ranked.h"
#include "server/answers/events/festivals/grab_gifts/gifts.h"
#include "server/answers/shops/store.h"
#include "server/belongings.h"

// The answers that the three events of thrown gifts have in common, and their announcements to the
// region.
namespace server {
using vyn::kites, vyn::luckyPackets, vyn::mid, vyn::redLetters;

void noteShare(Value& details, const ThrownGift& gift, const Value& share) {
  details.edit("gifts").edit("grabbed").set(std::to_string(gift.id), share);
  vyn::addToField(details, "gifts.grabs_today", 1);
}

namespace {

Value told(const ThrownGifts& gifts, const ThrownGift& gift) {
  return gifts.sender(gift)
      .set("packet_id", gift.id)
      .set("id", gift.kind)
      .set("num", gift.count)
      .set("content", gift.words)
      .set("ans_id", gift.answer)
      .set("left", gifts.left(gift));
}

Value tellGifts(const GiftEvent& event, World& world) {
  activityDetails(world, event.activity);
  const ThrownGifts gifts(event, world);
  Value offered = Value::list(), emptied = Value::list();
  for (const ThrownGift& gift : gifts.latest()) {
    (gifts.isOnOffer(gift) ? offered : emptied).add(told(gifts, gift));
  }
  const Value& own = activityDetails(world, event.activity)["gifts"];
  Value canSend = Value::list(), haveSent = Value::list();
  for (int kind : event.kinds().ids()) {
    canSend.add(itemCount(world.player, event.kinds().item(kind)));
    haveSent.add(vyn::fieldAt(own, "have_send." + std::to_string(kind)).integer());
  }
  return {{"self_info",
           {{"self_info", canSend},
            {"have_send", haveSent},
            {"grab_packet_id", own["grab_packet_id"].integer()},
            {"daily_grab_times", own["grabs_today"]}}},
          {"red_packets", offered},
          {"last_packets", emptied}};
}

// All that the player has thrown.
Value tellOwnGifts(const GiftEvent& event, World& world) {
  activityDetails(world, event.activity);
  const ThrownGifts gifts(event, world);
  Value own = Value::list();
  for (const ThrownGift& gift : gifts.own()) own.add(told(gifts, gift));
  return {{"log_list", own}};
}

Value tellOfGift(const GiftEvent& event, const Value& request, World& world) {
  if (!request.has("packet_id")) return tellOwnGifts(event, world);
  activityDetails(world, event.activity);
  const ThrownGifts gifts(event, world);
  const ThrownGift gift = gifts.find(request["packet_id"]);
  return {{"log_list", gifts.log(gift)}, {"num", gift.count}};
}

Value sendGift(const GiftEvent& event, const Value& request, Value& player, World& world) {
  constexpr size_t maxWordsSize = 200;  // bytes
  const vyn::GrabGiftTable& kinds = event.kinds();
  Value& details = playableDetails(world, event.activity);
  const int kind = request["id"].toInt();
  const int64_t count = request["num"].integer();
  const std::string words = request["content"].text();
  const bool isKite = &event == &kites;
  const bool hasPlace =
      !isKite || vyn::tables::activityKiteQuestion->has(request["ans_id"].integer());
  if (!kinds.has(kind) || count < 1 || count > event.maxAtOnce || words.size() > maxWordsSize ||
      !hasPlace) {
    throw Refusal{notPossible};
  }
  takeItem(player, kinds.item(kind), count);
  details.edit("gifts").edit("sent").add({{"id", kind},
                                          {"num", count},
                                          {"content", words},
                                          {"ans_id", request["ans_id"].toInt()},
                                          {"time", world.now()}});
  vyn::addToField(details, "gifts.have_send." + std::to_string(kind), count);
  vyn::addToField(details, "gifts.crystals_sent", event.crystalsIn(kind, count));
  Value awards = Value::list();
  for (int64_t i = 0; i < count; ++i) {
    for (const Value& award : grantGift(player, kinds.thanks(kind))) awards.add(award);
  }
  return {{"awards", awards}};
}

Value grabShare(const GiftEvent& event, const Value& request, Value& player, World& world) {
  playableDetails(world, event.activity);
  const ThrownGifts gifts(event, world);
  const ThrownGift gift = gifts.requireFree(request["packet_id"]);
  if (!gifts.isOnOffer(gift)) return {{"failed", 1}};
  const Value share = gifts.nextShare(gift);
  noteShare(playableDetails(world, event.activity), gift, share);
  earn(player, "crystal", share["money"].integer());
  Value reply{{"crystal", share["money"]}};
  if (&event == &redLetters) {
    reply.set("awards", grantGift(player, vyn::tables::redEnvelope->gift(gift.kind)));
  }
  return reply;
}

ANSWER(mid::LOAD_RED_ENVELOPE_INFO) { return tellGifts(redLetters, world); }
ANSWER(mid::LOAD_GIFT_PACKETS_INFO) { return tellGifts(luckyPackets, world); }
ANSWER(mid::LOAD_KITES_INFO) { return tellGifts(kites, world); }

ANSWER(mid::LOAD_RED_ENVELOPE_LOG) { return tellOfGift(redLetters, request, world); }
ANSWER(mid::LOAD_GIFT_PACKETS_LOG) { return tellOfGift(luckyPackets, request, world); }
ANSWER(mid::LOAD_KITES_LOG) { return tellOfGift(kites, request, world); }
ANSWER(mid::LOAD_SEND_KITES_LOG) { return tellOwnGifts(kites, world); }

ANSWER(mid::RED_PACKETS_RANK) { return ranksNow(world, redLetters.activity); }

ANSWER(mid::SEND_RED_ENVELOPE) { return sendGift(redLetters, request, player, world); }
ANSWER(mid::SEND_GIFT_PACKETS) { return sendGift(luckyPackets, request, player, world); }
ANSWER(mid::SEND_KITES) { return sendGift(kites, request, player, world); }

ANSWER(mid::GRAB_RED_ENVELOPE) { return grabShare(redLetters, request, player, world); }
ANSWER(mid::GRAB_GIFT_PACKETS) { return grabShare(luckyPackets, request, player, world); }

// -- Rounds and days

template <const GiftEvent& event>
ServedActivity thrownGifts() {
  return {.id = event.activity,
          .begin = [](const Value&, World&) -> Value {
            return {{"gifts",
                     {{"have_send", std::vector<int>(event.kinds().size())},
                      {"grabs_today", 0},
                      {"grabbed", Value::record()},
                      {"sent", Value::list()}}}};
          },
          .newDay = [](Value& details, const Value&,
                       World&) { details.edit("gifts").set("grabs_today", 0); },
          .tell =
              [](Value& details, const Value&, World&) {
                for (const char* kept : {"sent", "signed_up", "voted", "votes"}) {
                  details.edit("gifts").remove(kept);
                }
              }};
}
const Registered<ServedActivity> letterDays{thrownGifts<redLetters>()},
    packetDays{thrownGifts<luckyPackets>()}, kiteDays{thrownGifts<kites>()};
const Registered<ServedActivity> generous{rankPrizes<vyn::Activities::RedEnvelope>()};

constexpr const GiftEvent* events[] = {&redLetters, &luckyPackets, &kites};

// A purchase of crystals brings every kind of gift whose threshold it reaches.
Value giftsOfPurchase(const Value& recharge, World& world) {
  Value awards = Value::list();
  for (const GiftEvent* event : events) {
    if (!isActivityPlayable(world, event->activity)) continue;
    const vyn::GrabGiftTable& kinds = event->kinds();
    for (int kind : kinds.ids()) {
      if (recharge["delta"].integer() < kinds.amount(kind)) continue;
      awards.add(grantReward(world.player, {kinds.item(kind), kinds.activityAmount(kind)}));
    }
  }
  return awards;
}
const Registered<PurchaseExtra> purchases{{giftsOfPurchase}};

// -- Announcements to the region

void tellRegion(World& world, int push, const ThrownGift& gift, const Value& sender) {
  world.push(
      world.player["region"].toInt(), push,
      {{"msg",
        {{"player_name", sender["player_name"]}, {"id", gift.kind}, {"packet_id", gift.id}}}});
}

void tellNews(const GiftEvent& event, World& world) {
  const ThrownGifts gifts(event, world);
  for (const ThrownGift& gift : gifts.latest()) {
    const bool isNew = gift.time == world.now(), isGone = gifts.endOf(gift) == world.now();
    if ((!isNew && !isGone) || !isActivityPlayable(world, event.activity)) continue;
    tellRegion(world, isNew ? event.sentPush : event.emptiedPush, gift, gifts.sender(gift));
  }
}
const Registered<EachSecond> newsOfGifts{{[](Value& player, World& world) {
  for (const GiftEvent* event : events) {
    const Value& round = keptRound(player, event->activity);
    if (round && !round["is_over"]) tellNews(*event, world);
  }
}}};

}  // namespace
}  // namespace server
