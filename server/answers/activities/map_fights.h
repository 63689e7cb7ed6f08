#pragma once

#include "game/activities/maps/stage_map.h"
#include "server/belongings.h"

// Fights and sweeps on the maps of events. No request begins one, so the result does everything:
//
//   const MapStages stages{*vyn::tables::chocolateCampaignTable, CampaignType::CHOCOLATE, ...};
//
//   ANSWER(mid::CHOCOLATE_FIGHT_RESULT) {
//     Value& map = detailsForFightResult(world, Activities::CHOCOLATE).edit("map");
//     ...  // is the stage open?
//     return stages.fight(player, request, star == 0);
//   }
namespace server {

struct MapStages {
  const vyn::MapStageTable& table;
  int type;                  // of CampaignType
  int sweepItem;             // one for each sweep
  std::string skins;         // the misc settings with the clothes that bring more,
  std::string skinAdd;       // and how much more each of them does
  bool listsAwards = false;  // its client reads `awards`, not `items`

  // Takes the cost, counts the actions, and after a win grants the drops, with the heroes'
  // experience as potions. Refuses a team that isn't the player's.
  Value fight(Value& player, const Value& request, bool isFirstWin) const;
  // `sweeps`, `spent` and `bonus`, as a SweepKind returns them.
  Value sweep(Value& player, int stage, int times) const;

 private:
  void pay(Value& player, int stage, int64_t cost) const;
  std::vector<Gift> drops(const Value& player, int stage, bool isFirstWin) const;
  double bonus(const Value& player) const;
};

}  // namespace server
