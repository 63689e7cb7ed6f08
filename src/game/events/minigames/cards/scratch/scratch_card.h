#pragma once

#include "base/requests/request.h"
#include "game/activities/centre/event_model.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

// What lies under the fields: gifts, and multipliers for the next one.
struct ActivityScratchCardTable : ConfigTable {
  Column<int> getGiftID{this, "gift_id"};
  Column<int> getMultiplier{this, "more_num"};
  Column<std::string> getIcon{this, "icon"};
  Column<int> weight{this, "weight"};  // how often it lies on a card
  ActivityScratchCardTable() { parse("activity_scratch_card"); }

  bool isMultiplierCard(int id) const { return getMultiplier(id) > 1; }
  // How many times the next gift counts, after a card that counted `times` times.
  int timesAfter(int id, int times) const {
    return isMultiplierCard(id) ? times * getMultiplier(id) : 1;
  }
  int allcount() const { return static_cast<int>(size()); }
};
TABLE(ActivityScratchCardTable, activityScratchCard)

// Where lucky coins come from. The first offer is free, once a day.
struct ActivityScratchLuckyCoinTable : ConfigTable {
  Column<std::string> getName{this, "name", "0"};
  Column<std::string> getDesc{this, "desc", " "};
  Column<int> getLuckyCoinNum{this, "luckycoin_num"};
  Column<int> getSellPrice{this, "sell_price"};
  ActivityScratchLuckyCoinTable() { parse("activity_scratch_luckycoin"); }

  int allcount() const { return static_cast<int>(size()); }
};
TABLE(ActivityScratchLuckyCoinTable, activityScratchLuckyCoin)

// Scratch and See: nine things lie under nine fields, in an order that only the server knows.
class ScratchCard : public EventModel {
 public:
  static constexpr int fields = 9;

  ScratchCard() : EventModel(Activities::ScratchCard) {}

  Detail<std::vector<int>> cardGroup{*this, "card_group"};           // what lies on this card
  Detail<std::vector<int>> randCardGroup{*this, "rand_card_group"};  // field by field, 0 if covered
  Detail<int> multiplier{*this, "multiplier", 1};                    // of the next gift
  Detail<bool> isAuto{*this, "is_auto"};  // one touch scratches all that the coins pay for
  Detail<bool> hasFreeCoin{*this, "is_has_free_coin"};
  bool isWhollyScratched() const;
  bool isUntouched() const;
  static int price();        // of a field, in lucky coins
  static int changePrice();  // of a new card before this one is done

  Request<int> shuffleScratchCard{
      *this,
      mid::SHUFFLE_SCRATCH_CARD,
      {"place"},
      [](Ask& ask) { ask.grant("awards", Show::ByCaller); },  // the fields show them
      keeps("rand_card_group", "scratch_status", "multiplier")};
  Request<> changeCardsGroup{
      *this, mid::CHANGE_CARDS_GROUP, {}, keeps("card_group", "rand_card_group", "scratch_status")};
  static constexpr int freeOffer = 1;
  void buyLuckyCoins(int offer, Done done = {});
  Request<> changeAutoStatus{*this, mid::CHANGE_AUTO_STATUS, {}, [this](const Value&) {
                               activityList().setDetail(activity, "is_auto", isAuto() ? 0 : 1);
                             }};
};

}  // namespace vyn
