#include <algorithm>

#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/heroes/growth/practice_rules.h"
#include "names/mid.h"
#include "server/deeds.h"
#include "server/growth.h"

namespace server {
using vyn::mid, vyn::PracticeRound;

namespace {

Value pupilNamedIn(const Value& request) {
  const char* key = request.has("pet_id") ? "pet_id" : "partner_id";
  return {{key, request[key].integer()}};
}

Value& recordOfPupil(Value& player, const Value& who) {
  return who.has("pet_id") ? petOf(player, who["pet_id"]) : heroOf(player, who["partner_id"]);
}

// An outcome waits for its decision, or for the next round.
Value practiceInfo(const Value& player) {
  return {{"last_time", player["practice_time"].integer()},
          {"outcome", player["practice_outcome"]}};
}

}  // namespace

ANSWER(mid::GET_PRACTICE_INFO) { return practiceInfo(player); }

ANSWER(mid::PRACTICE) {
  const Value who = pupilNamedIn(request);
  const Value record = recordOfPupil(player, who);
  const Ref<Unit> pupil = who.has("pet_id") ? Ref<Unit>(Pet::from(record)) : Hero::from(record);
  PracticeRound round{request["style"].toInt()};
  for (int i = 0; i < 3; ++i) round.locks[i] = request["locks"][i].integer() != 0;
  const vyn::PracticeTypeTable& styles = *vyn::tables::practiceType;
  if (!pupil->isAwaken() || !round.exists() ||
      player["vip"].toInt() < styles.getOpenVip(round.style)) {
    throw Refusal{notPossible};
  }

  const int ticket = vyn::tables::misc->practiceTicketId;
  const auto payment =
      round.payment(world.now() - player["practice_time"].integer(), itemCount(player, ticket));
  const bool byTicket = payment == PracticeRound::Payment::Ticket;
  pay(player, round.takesGold() ? "mana" : "crystal", round.price(payment));
  if (byTicket) takeItem(player, ticket, 1);
  if (payment == PracticeRound::Payment::Free) player.set("practice_time", world.now());

  std::vector<int> points = pupil->getPractice();
  for (int i = 0; i < 3; ++i) {
    if (round.locks[i]) continue;
    points[i] +=
        engine::dice().whole(styles.getLowerLimit(round.style), styles.getUpLimit(round.style));
    points[i] = std::clamp(points[i], 0, round.mostPoints());
  }
  player.set("practice_outcome", {{"who", who}, {"points", points}});
  countDeed(player, {.name = "practised", .kind = round.style, .id = pupil->getTableID()});
  return {{"info", practiceInfo(player)}, {"tickets_used", byTicket ? 1 : 0}};
}

ANSWER(mid::PRACTICE_DECIDE) {
  const Value who = pupilNamedIn(request), outcome = player["practice_outcome"];
  if (outcome["who"] != who) throw Refusal{notPossible};
  player.remove("practice_outcome");
  if (request["keep"].integer() == 0) return Value::record();
  recordOfPupil(player, who).set("practice_attr", outcome["points"]);
  return {{"practice_attr", outcome["points"]}};
}

}  // namespace server
