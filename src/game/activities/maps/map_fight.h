#pragma once

#include <optional>

#include "game/battle/modes/battle_mode.h"

// The fights on the map of an event. All report the stage and its stars, even if the player has
// left the fight, and record the result for the map:
//
//   const Registered<BattleMode> fjordFights{mapFight(
//       {.type = CampaignType::RAGNAROK_MAP,
//        .mid = mid::RAGNAROK_FIGHT_RESULT,
//        .ended = [](const MapResult& result) { model<Ragnarok>().lastFight = result; }})};
namespace vyn {

struct MapResult {
  int stage = 0;
  bool isOver = false;  // it was fought to its end
  Value told;           // sent to the server: campaign_id, star, partner_ids, pet_id
};

struct MapFight {
  int type, mid;
  std::function<void(const MapResult& result)> ended = {};  // before the server is asked
  const char* heroesField = "partner_ids";
  // Adds to fight.rewards what the reply brings besides the player's experience; without one, its
  // `items`.
  std::function<void(Fight& fight, const Value& reply)> addRewards = {};
};
BattleMode mapFight(MapFight map);

// Takes over the server's state of a map ({campaign_list, ...}). If that is just what the last
// fight leads to, the stages stay as they were before it, so that the map's window can play the
// change. If not, the fight is forgotten.
struct MapStageTable;
void applyMapInfo(Value& map, std::optional<MapResult>& lastFight, const Value& reply,
                  const MapStageTable& stages);

}  // namespace vyn
