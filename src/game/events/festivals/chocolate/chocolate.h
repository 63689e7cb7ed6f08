#pragma once

#include "game/activities/maps/map_fight.h"
#include "game/events/common/catch_game/catch_game.h"
#include "game/events/common/event_news.h"
#include "names/mid.h"

namespace vyn {

// The Cocoa Feast: a game of catching fruit, pools of prizes, a slot machine and a map.
class Chocolate : public EventModel {
 public:
  Chocolate();
  EventNews news() const;

  // The details hold `fruit`, `chocolate_slot`, `pool` and `map`; the reply has the first three.
  Request<> chocolateInfo{*this,
                          mid::CHOCOLATE_INFO,
                          {},
                          keeps("fruit", "chocolate_slot", "pool"),
                          [this](const Value& reply) { fruit.applyStage(reply); }};
  int stage() const { return fruit.stage(); }  // 1 while the games are open

  CatchGame fruit;
  // Idle nodes of the fruit game to be used again, by kind and by name.
  std::map<int, std::vector<Ref<Node>>> fruitsPool;
  std::map<std::string, std::vector<Ref<Node>>> effectsPool;

  // -- The slot machine and the pools, whose own windows show what they have brought

  // Spins are paid for with coins if there are enough for all of them, else with crystals.
  Request<int, int> getChocolateSlot{
      *this,    mid::CHOCOLATE_SLOT, {"times", "is_raise"},
      paySpins, grantsSpins,         keeps(Kept{"award_times", "chocolate_slot.award_times"})};
  Request<> chocolateSlotList{
      *this, mid::CHOCOLATE_SLOT_LIST, {}, [](Ask& ask) { ask.quiet().noRetryPrompt(); }};
  Request<> chocolateSlotGetExtra{
      *this, mid::CHOCOLATE_SLOT_GET_EXTRA, {}, grants, [this](const Value&) { payChest(); }};
  Detail<int> chestSpins{*this, "chocolate_slot.award_times"};  // that count for its chest
  static int spinsForChest();
  Request<int> chocolateDrawPool{
      *this, mid::CHOCOLATE_DRAW_POOL, {"times"}, payDraws, grantsDraws, keepsPool()};
  Request<> chocolateGoNext{
      *this, mid::CHOCOLATE_GO_NEXT, {}, [this](Ask& ask) { payForFreshPool(ask); }, keepsPool()};
  Detail<int> poolNumber{*this, "pool.base_info.pool_id", 1};

  // -- The map

  void loadMap(Done done);
  // Loads its state, then opens it. The first time, a story comes before it. `done` is called only
  // on success.
  void enterMap(Done done = {});
  void leaveMap() { changed(); }  // what was won there counts in an open window of the pools
  Request<> firstEnterMap{*this, mid::CHOCOLATE_ENTER_MAP, {}};
  Request<int> unlockCampaign{*this, mid::CHOCOLATE_UNLOCK_CAMPAIGN, {"campaign_id"}};
  Request<int> claimStars{
      *this, mid::CHOCOLATE_STAR_AWARD, {"award_id"}, grants, ticksOff("map.star_award")};

  // As the map shows it: base_info, campaign_list and act_item_change_. After a fight it still has
  // the state before, so that the window can animate the changes.
  Value mapInfo;
  std::optional<MapResult> lastFight;

 private:
  // `items` are extras that came with the prizes.
  static void grantsDraws(Ask& ask) {
    ask.grant("awards", Show::ByCaller).grant("items", Show::ByCaller);
  }
  static void paySpins(Ask& ask, int times, int doubled);
  static void grantsSpins(Ask& ask);
  void payChest();
  static void payDraws(Ask& ask, int times);
  std::function<void(const Value&)> keepsPool() {
    return keeps(Kept{"base_info", "pool.base_info"}, Kept{"drop_info", "pool.drop_info"});
  }
  void payForFreshPool(Ask& ask);
};

}  // namespace vyn
