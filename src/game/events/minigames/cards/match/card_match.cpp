#include "game/events/minigames/cards/match/card_match.h"

#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "names/mid.h"

namespace vyn {

int CardMatch::cardAt(int place) const { return details()["open"][std::to_string(place)].toInt(); }

std::optional<int> CardMatch::priceOfTurns(const Value& details) {
  const std::vector<int>& prices = tables::misc->activityCardMatchCost;
  const auto bought = static_cast<size_t>(details["bought"].toInt());
  return bought < prices.size() ? std::optional(prices[bought]) : std::nullopt;
}

std::vector<Goods> CardMatch::goods() const {
  const auto& shop = *tables::activityCardMatchShop;
  std::vector<Goods> goods;
  for (int row : shop.ids()) {
    const int limit = shop.buyLimit(row);
    goods.push_back({.id = row,
                     .reward = {.id = shop.itemId(row), .count = shop.itemNum(row)},
                     .price = shop.sellPrice(row),
                     .bought = entryAt(details()["exchange_times"], row).toInt(),
                     .limit = limit > 0 ? limit : Goods::noLimit});
  }
  return goods;
}

// The window shows what a pair has brought.
void CardMatch::turn(int place, Done done) {
  ask(mid::GET_ACTIVITY_REWARD, {{"activity_id", activity}, {"award_id", 0}, {"place", place}})
      .grant("awards", Show::ByCaller)
      .onOk(keeps("cards", "open", "first", "turns", "scores"))
      .then(std::move(done));
}

void CardMatch::buyTurns(Done done) {
  ask(mid::GET_ACTIVITY_REWARD, {{"activity_id", activity}, {"award_id", 0}, {"buy_turns", 1}})
      .onOk(keeps("turns", "bought"))
      .then(std::move(done));
}

void CardMatch::exchange(int row, Done done) {
  ask(mid::GET_ACTIVITY_REWARD, {{"activity_id", activity}, {"award_id", row}})
      .grant("awards")
      .onOk(keeps("scores"))
      .onOk([this, row](const Value&) {
        change([row](Value& details) {
          addToField(details, "exchange_times." + std::to_string(row), 1);
        });
      })
      .then(std::move(done));
}

MODEL(CardMatch)

static const Registered<Activity> turnTwoCards{
    {.id = Activities::CARD_MATCH,
     .entries = {{.text = "CARD_MATCH_ENTER",
                  .feature = "card_match",
                  .hasNews =
                      [](const ActivityFacts& facts) { return facts["turns"].toInt() > 0; }}},
     .status = [](const Value& details) {
       return statusText("CARD_MATCH_TURNS", details["turns"]);
     }}};

}  // namespace vyn
