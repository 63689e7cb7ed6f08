#pragma once

#include "game/activities/centre/event_model.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "names/Activities.h"

namespace vyn {

// The cards that can lie face down. One without an item is the special one, which brings points.
struct ActivityCardMatchTable : ConfigTable {
  Column<int> itemId{this, "item_id"};
  Column<int> itemNum{this, "item_num"};
  Column<int> set{this, "set"};    // the most pairs of it in one deal
  Column<int> rate{this, "rate"};  // its weight when a deal is drawn
  ActivityCardMatchTable() { parse("activity_card_match"); }
};
TABLE(ActivityCardMatchTable, activityCardMatch)

// What the points buy.
struct ActivityCardMatchShopTable : ConfigTable {
  Column<int> itemId{this, "item_id"};
  Column<int> itemNum{this, "item_num"};
  Column<int> buyLimit{this, "buy_limit"};  // 0: no limit
  Column<int> sellPrice{this, "sell_price"};
  ActivityCardMatchShopTable() { parse("activity_card_match_shop"); }
};
TABLE(ActivityCardMatchShopTable, activityCardMatchShop)

// Turn Two Cards: nine pairs lie face down, and two cards are turned at a time. Only the server
// knows where each one lies.
class CardMatch : public EventModel {
 public:
  static constexpr int places = 18;

  CardMatch() : EventModel(Activities::CARD_MATCH) {}

  Detail<std::vector<int>> cards{*this, "cards"};  // of the deal, each once
  Detail<int> scores{*this, "scores"};             // the special card's points
  Detail<int> turnsLeft{*this, "turns"};
  int cardAt(int place) const;  // of one that lies open, else 0
  // In crystals; nothing when no more can be had today.
  static std::optional<int> priceOfTurns(const Value& details);
  std::vector<Goods> goods() const;

  // The reply has the `card_id`, and whether it `is_pair`.
  void turn(int place, Done done);
  void buyTurns(Done done = {});
  void exchange(int row, Done done);
};

}  // namespace vyn
