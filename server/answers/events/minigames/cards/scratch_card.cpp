// Scratch and See. The client learns what lies under a field only when it is scratched.

#include "game/events/minigames/cards/scratch/scratch_card.h"
#include "engine/core/random.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"

namespace server {
namespace {

using vyn::mid;
using vyn::ScratchCard;

Value& scratching(World& world) { return playableDetails(world, vyn::Activities::ScratchCard); }

void newScratchCard(Value& details) {
  const auto& cards = *vyn::tables::activityScratchCard;
  std::vector<double> weights;
  for (int id : cards.ids()) weights.push_back(cards.weight(id));
  std::vector<int> group;
  while (std::ssize(group) < ScratchCard::fields) {
    group.push_back(cards.ids()[engine::dice().weighted(weights)]);
  }
  details.set("card_group", group);
  engine::dice().shuffle(group);
  details.set("hidden", group)
      .set("rand_card_group", Value::List(ScratchCard::fields, 0))
      .set("scratch_status", Value::List(ScratchCard::fields, 0));
}

const Registered<ServedActivity> scratchCardActivity{
    {.id = vyn::Activities::ScratchCard,
     .begin = [](const Value&, World&) -> Value {
       Value details{{"is_has_free_coin", 1}, {"is_auto", 0}, {"multiplier", 1}};
       newScratchCard(details);
       return details;
     },
     .newDay = [](Value& details, const Value&, World&) { details.set("is_has_free_coin", 1); },
     .tell = [](Value& details, const Value&, World&) { details.remove("hidden"); }}};

void scratchField(Value& details, size_t field, Value& player, Value& awards) {
  const auto& cards = *vyn::tables::activityScratchCard;
  pay(player, "lucky_coin", ScratchCard::price());
  const int card = details["hidden"][field].toInt();
  details.edit("rand_card_group").edit(field) = card;
  details.edit("scratch_status").edit(field) = 1;
  const int times = details["multiplier"].toInt();
  details.set("multiplier", cards.timesAfter(card, times));
  if (cards.isMultiplierCard(card)) return;
  for (int i = 0; i < times; ++i) {
    for (const Value& award : grantGift(player, cards.getGiftID(card))) awards.add(award);
  }
}

ANSWER(mid::SHUFFLE_SCRATCH_CARD) {
  Value& details = scratching(world);
  const auto wanted = static_cast<size_t>(request["place"].toInt() - 1);
  const auto isCovered = [&](size_t field) {
    return field < ScratchCard::fields && details["scratch_status"][field].toInt() == 0;
  };
  if (!isCovered(wanted)) throw Refusal{notPossible};
  Value awards = Value::list(), places = Value::list();
  const auto scratch = [&](size_t field) {
    scratchField(details, field, player, awards);
    places.add(static_cast<int>(field) + 1);
  };
  scratch(wanted);
  for (size_t field = 0; details["is_auto"].toInt() == 1 && field < ScratchCard::fields; ++field) {
    if (player["lucky_coin"].integer() < ScratchCard::price()) break;
    if (isCovered(field)) scratch(field);
  }
  return detailsNow(world, vyn::Activities::ScratchCard,
                    {"rand_card_group", "scratch_status", "multiplier"})
      .set("places", places)
      .set("awards", awards);
}

ANSWER(mid::CHANGE_CARDS_GROUP) {
  Value& details = scratching(world);
  const bool isDone = !isInTable(details["scratch_status"].integers(), 0);
  if (!isDone) pay(player, "lucky_coin", ScratchCard::changePrice());
  newScratchCard(details);
  return detailsNow(world, vyn::Activities::ScratchCard,
                    {"card_group", "rand_card_group", "scratch_status"});
}

ANSWER(mid::CHANGE_AUTO_STATUS) {
  Value& details = scratching(world);
  details.set("is_auto", 1 - details["is_auto"].toInt());
  return Value::record();
}

ANSWER(mid::BUY_LUCKY_COINS) {
  Value& details = scratching(world);
  const auto& offers = *vyn::tables::activityScratchLuckyCoin;
  const int id = request["id"].toInt();
  if (!offers.has(id)) throw Refusal{notPossible};
  if (id != ScratchCard::freeOffer) {
    pay(player, "crystal", offers.getSellPrice(id));
  } else if (details["is_has_free_coin"].toInt() == 1) {
    details.set("is_has_free_coin", 0);
  } else {
    throw Refusal{notPossible};
  }
  earn(player, "lucky_coin", offers.getLuckyCoinNum(id));
  return Value::record();
}

}  // namespace
}  // namespace server
