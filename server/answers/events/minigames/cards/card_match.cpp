// Turn Two Cards. The client is never told where the cards lie.

#include "game/events/minigames/cards/match/card_match.h"
#include "engine/core/random.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/events/common/leftover_money.h"
#include "server/belongings.h"
#include "server/bought_tries.h"

namespace server {
namespace {

constexpr int matchTurns = 10, matchTurnsSold = 5;
const BoughtTries boughtTurns{"bought_turns"};

void dealCards(Value& details) {
  const auto& cards = *vyn::tables::activityCardMatch;
  std::map<int, int> taken;
  std::vector<int> drawn;
  while (std::ssize(drawn) < vyn::CardMatch::places / 2) {
    std::vector<double> weights;
    for (int id : cards.ids()) weights.push_back(taken[id] < cards.set(id) ? cards.rate(id) : 0);
    drawn.push_back(cards.ids()[engine::dice().weighted(weights)]);
    ++taken[drawn.back()];
  }
  std::vector<int> deal = drawn;
  deal.insert(deal.end(), drawn.begin(), drawn.end());
  engine::dice().shuffle(deal);
  details.set("cards", drawn).set("deal", deal).set("open", Value::record()).set("first", 0);
}

Value& cardsOnTable(World& world) { return playableDetails(world, vyn::Activities::CARD_MATCH); }

// The special card brings points, all others their item.
Value payPair(int card, Value& details, Value& player) {
  const auto& cards = *vyn::tables::activityCardMatch;
  if (cards.itemId(card) > 0) {
    return Value::List{grantReward(player, {cards.itemId(card), cards.itemNum(card)})};
  }
  details.set("scores", details["scores"].integer() + cards.itemNum(card));
  return Value::list();
}

Value turnCard(int place, Value& player, World& world) {
  Value& details = cardsOnTable(world);
  const int card = vyn::nth(details["deal"].integers(), place), first = details["first"].toInt();
  const std::string key = std::to_string(place);
  if (card == 0 || details["open"].has(key)) throw Refusal{notPossible};
  if (first == 0) {
    const int64_t turns = details["turns"].integer();
    if (turns < 1) throw Refusal{notPossible};
    useTries(boughtTurns, details, player, turns - boughtTurns.count(details));
    details.set("turns", turns - 1).set("first", place);
    details.edit("open").set(key, card);
    return {{"card_id", card}};
  }
  details.set("first", 0);
  const std::string firstKey = std::to_string(first);
  if (details["open"][firstKey].toInt() != card) {
    details.edit("open").remove(firstKey);
    return {{"card_id", card}, {"is_pair", 0}};
  }
  details.edit("open").set(key, card);
  const Value awards = payPair(card, details, player);
  if (details["open"].size() == vyn::CardMatch::places) dealCards(details);
  return {{"card_id", card}, {"is_pair", 1}, {"awards", awards}};
}

// Adds how the cards lie now.
Value tellTurned(const Value& turned, World& world) {
  Value reply =
      detailsNow(world, vyn::Activities::CARD_MATCH, {"cards", "open", "first", "turns", "scores"});
  for (const auto& [field, value] : turned.fields()) reply.set(field, value);
  return reply;
}

Value buyMatchTurns(Value& player, World& world) {
  Value& details = cardsOnTable(world);
  const std::optional<int> price = vyn::CardMatch::priceOfTurns(details);
  if (!price) throw Refusal{notPossible};
  buyTries(boughtTurns, details, player, matchTurnsSold, *price);
  details.set("bought", details["bought"].toInt() + 1)
      .set("turns", details["turns"].toInt() + matchTurnsSold);
  return {{"bought", details["bought"]}, {"turns", details["turns"]}};
}

Value exchangeScores(int row, Value& player, World& world) {
  const auto& shop = *vyn::tables::activityCardMatchShop;
  Value& details = activityDetails(world, vyn::Activities::CARD_MATCH);
  if (!shop.has(row)) throw Refusal{notPossible};
  Value& times = details.edit("exchange_times").edit(static_cast<size_t>(row - 1));
  if (shop.buyLimit(row) > 0 && times.toInt() >= shop.buyLimit(row)) throw Refusal{notPossible};
  if (details["scores"].integer() < shop.sellPrice(row)) throw Refusal{notEnough};
  requireRoom(player, {{shop.itemId(row), shop.itemNum(row)}});
  times = times.toInt() + 1;
  details.set("scores", details["scores"].integer() - shop.sellPrice(row));
  return {{"awards", Value::List{grantReward(player, {shop.itemId(row), shop.itemNum(row)})}},
          {"scores", details["scores"]}};
}

void spendLeftScores(const Value& details, Value& player) {
  const auto& table = *vyn::tables::activityCardMatchShop;
  std::vector<LeftoverOffer> shop;
  for (int row : table.ids()) {
    const int64_t bought = details["exchange_times"][static_cast<size_t>(row - 1)].integer();
    shop.push_back({{table.itemId(row), table.itemNum(row)},
                    table.sellPrice(row),
                    leftOf(table.buyLimit(row), bought)});
  }
  spendLeftoverMoney(player, vyn::Activities::CARD_MATCH, details["scores"].integer(), shop);
}

const Registered<ServedActivity> cardMatchActivity{
    {.id = vyn::Activities::CARD_MATCH,
     .begin = [](const Value&, World&) -> Value {
       const size_t rows = vyn::tables::activityCardMatchShop->size();
       Value details{{"scores", 0},
                     {"exchange_times", Value::List(rows, 0)},
                     {"turns", matchTurns},
                     {"bought", 0}};
       dealCards(details);
       return details;
     },
     .newDay =
         [](Value& details, const Value&, World&) {
           details.set("turns", boughtTurns.left(details, matchTurns)).set("bought", 0);
         },
     .tell =
         [](Value& details, const Value&, World&) {
           boughtTurns.clear(details);
           details.remove("deal");
         },
     .claim = [](const Value& request, Value& player, World& world) -> Value {
       const int row = request["award_id"].toInt();
       if (row > 0) return exchangeScores(row, player, world);
       if (request.has("buy_turns")) return buyMatchTurns(player, world);
       return tellTurned(turnCard(request["place"].toInt(), player, world), world);
     },
     .playOut =
         [](Value& details, Value& player) {
           refundTries(boughtTurns, details, player, vyn::Activities::CARD_MATCH);
         },
     .end = spendLeftScores}};

}  // namespace
}  // namespace server
