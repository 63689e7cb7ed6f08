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

// Each pupil's last outcome waits until it is decided. Older saves have a single one.
Value outcomesOf(const Value& player) {
  const Value& kept = player["practice_outcome"];
  return kept.isRecord() ? Value::list({kept}) : kept.items();
}

Value practiceInfo(const Value& player) {
  return {{"last_time", player["practice_time"].integer()}, {"outcomes", outcomesOf(player)}};
}

// Takes it out of those that wait; nothing when there is none.
Value takeOutcome(Value& player, const Value& who) {
  Value waiting = outcomesOf(player);
  const size_t place = vyn::placeOfOutcome(waiting, who);
  const Value outcome = waiting[place];
  if (outcome) waiting.remove(place);
  player.set("practice_outcome", waiting);
  return outcome;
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
  if (!pupil->isAwaken() || !round.exists() || !round.canRaise(pupil->getPractice()) ||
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
    points[i] = std::clamp(points[i], 0, round.maxPoints());
  }
  takeOutcome(player, who);
  player.edit("practice_outcome").add({{"who", who}, {"points", points}});
  countDeed(player, {.name = deed::practised, .kind = round.style, .id = pupil->getTableID()});
  return {{"info", practiceInfo(player)}, {"tickets_used", byTicket ? 1 : 0}};
}

ANSWER(mid::PRACTICE_DECIDE) {
  const Value who = pupilNamedIn(request), outcome = takeOutcome(player, who);
  if (!outcome) throw Refusal{notPossible};
  if (request["keep"].integer() == 0) return Value::record();
  recordOfPupil(player, who).set("practice_attr", outcome["points"]);
  return {{"practice_attr", outcome["points"]}};
}

}  // namespace server
