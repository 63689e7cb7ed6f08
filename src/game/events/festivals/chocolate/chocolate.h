#pragma once

#include "game/activities/maps/map_fight.h"
#include "game/events/common/catch_game/catch_game.h"
#include "names/mid.h"

namespace vyn {

// The Cocoa Feast: a game of catching fruit, pools of prizes, a slot machine and a map.
class Chocolate : public EventModel {
 public:
  Chocolate();

  // The details hold `fruit`, `chocolate_slot`, `pool` and `map`; the reply has the first three.
  Request<> chocolateInfo{*this, mid::CHOCOLATE_INFO, {}};
  int stage() const { return phase() == Phase::Playing ? 1 : 2; }  // 1 while the games are open

  CatchGame fruit;

  // -- The slot machine and the pools, whose windows show themselves what they have brought

  Request<int, int> getChocolateSlot{
      *this, mid::CHOCOLATE_SLOT, {"times", "is_raise"}, grantsToWindow};
  Request<> chocolateSlotList{*this, mid::CHOCOLATE_SLOT_LIST, {}};
  Request<> chocolateSlotGetExtra{*this, mid::CHOCOLATE_SLOT_GET_EXTRA, {}, grants};
  Request<int> chocolateDrawPool{*this, mid::CHOCOLATE_DRAW_POOL, {"times"}, grantsToWindow};
  Request<> chocolateGoNext{*this, mid::CHOCOLATE_GO_NEXT, {}};

  // -- The map

  // Asks how it stands, and opens it. Before the first time a story is told. `done` hears only of a
  // success.
  void enterMap(Done done = {});
  Request<> firstEnterMap{*this, mid::CHOCOLATE_ENTER_MAP, {}};
  Request<int> unlockCampaign{*this, mid::CHOCOLATE_UNLOCK_CAMPAIGN, {"campaign_id"}};
  Request<int> claimStars{*this, mid::CHOCOLATE_STAR_AWARD, {"award_id"}, grants};

  // As the map shows it: base_info, campaign_list and act_item_change_. After a fight it still
  // stands as before, so that the window can play what has changed.
  Value mapInfo;
  std::optional<MapResult> lastFight;

 private:
  static void grantsToWindow(Ask& ask) { ask.grant("awards", Show::ByCaller); }
  void takeMap(const Value& reply);
};

}  // namespace vyn
