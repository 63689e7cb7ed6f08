#include "game/events/festivals/grab_gifts/kite_tables.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/event_calendar.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/events/festivals/grab_gifts/gifts.h"
#include "server/belongings.h"
#include "server/standings.h"

namespace server {
namespace {

using vyn::Activities;
using vyn::mid;

// -- A player who catches a kite has to say where it flies

ANSWER(mid::GRAB_KITES) {
  playableDetails(world, Activities::Kite);
  const ThrownGifts kites(vyn::kites, world);
  const ThrownGift kite = kites.requireFree(request["packet_id"]);
  if (!kites.isOnOffer(kite)) return {{"failed", 1}};
  playableDetails(world, Activities::Kite).edit("gifts").set("grab_packet_id", kite.id);
  return Value::record();
}

ANSWER(mid::ANS_KITE_QUESTION) {
  Value& details = activityDetails(world, Activities::Kite);
  const ThrownGifts kites(vyn::kites, world);
  const ThrownGift kite = kites.requireFree(request["packet_id"]);
  if (details["gifts"]["grab_packet_id"] != Value(kite.id)) {
    throw Refusal{notPossible};
  }
  const vyn::ActivityKiteTable& table = *vyn::tables::kite;
  const bool isRight = request["ans_id"] == Value(kite.answer);
  const int crystals = isRight ? table.pacMoneyRight(kite.kind) : table.pacMoneyWrong(kite.kind);
  details.edit("gifts").set("grab_packet_id", 0);
  noteShare(details, kite, kites.nextShare(kite).set("money", crystals));
  earn(player, "crystal", crystals);
  return {{"award", crystals}};
}

// -- The kite king. Players who have signed up get votes as time passes, and for kites that were
// sent

constexpr int votesPerDay = 3;

Standings candidates(const Value& gifts, int64_t start, int64_t end, int64_t now) {
  return {.seed = start,
          .rivals = 30,
          .best = 420,
          .middle = 150,
          .grown = elapsedFraction(start, end, now),
          .field = "votes",
          .given = &gifts["votes"]};
}

int64_t ownVotes(const Value& gifts, int64_t now) {
  const int64_t since = gifts["signed_up"].integer();
  if (since == 0) return 0;
  constexpr int64_t perKite = 8;
  int64_t kites = 0;
  for (const Value& sent : gifts["sent"]) kites += sent["num"].integer();
  return 1 + kites * perKite + Crowd{.seed = since, .since = since, .perHour = 1}.count(now);
}

ANSWER(mid::LOAD_KITE_KING_INFO) {
  const Value record = activityRecord(world, Activities::Kite);
  const Value gifts = activityDetails(world, Activities::Kite)["gifts"];
  const Standings others =
      candidates(gifts, record["start_time"].integer(), record["end_time"].integer(), world.now());
  const int64_t own = ownVotes(gifts, world.now());
  Value reply{{"candidates", others.list(player, own, 20)},
              {"votes_left", votesPerDay - gifts["voted"].integer()}};
  if (own > 0) reply.set("own", {{"rank", others.rank(own)}, {"votes", own}});
  return reply;
}

ANSWER(mid::SIGN_UP_KITE_KING) {
  Value& gifts = playableDetails(world, Activities::Kite).edit("gifts");
  if (gifts["signed_up"].integer() > 0) throw Refusal{notPossible};
  gifts.set("signed_up", world.now());
  return Value::record();
}

ANSWER(mid::kITE_KING_VOTE) {
  Value& gifts = playableDetails(world, Activities::Kite).edit("gifts");
  const int64_t voted = gifts["voted"].integer();
  const std::string id = request["player_id"].text();
  if (voted >= votesPerDay || !numberFromID(request["player_id"])) throw Refusal{notPossible};
  gifts.set("voted", voted + 1);
  gifts.edit("votes").set(id, gifts["votes"][id].integer() + 1);
  return Value::record();
}

void crown(const Value& details, Value& player) {
  const Round round =
      roundFrom(Activities::Kite, keptRound(player, Activities::Kite)["first_day"].integer());
  const int64_t start = startOfDay(round.firstDay), end = startOfDay(round.endDay());
  const Value& gifts = details["gifts"];
  const int64_t own = ownVotes(gifts, end);
  const int rank = candidates(gifts, start, end, end).rank(own);
  const vyn::ActivityKiteKingTable& prizes = *vyn::tables::activityKiteKing;
  const int band = own > 0 ? prizes.bands.getID(rank) : 0;
  if (band > 0) mailGiftForRank(player, prizes.name(band), rank, prizes.gift(band));
}

const Registered<ServedActivity> kiteKing{
    {.id = Activities::Kite,
     .newDay = [](Value& details, const Value&, World&) { details.edit("gifts").set("voted", 0); },
     .end = crown}};

}  // namespace
}  // namespace server
