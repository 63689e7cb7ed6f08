#pragma once

#include "game/ui/rewards/reward.h"

namespace vyn {

// What a mission pays a player of this VIP level. At the top level, experience comes as march
// coins.
std::vector<Reward> rewardsOfMission(int id, bool isAtTop, int vip);
// The same for the local player.
std::vector<Reward> getFormatItemsByMissionId(int id);

// How many of its item a mission brings: sweep tickets depend on the VIP level.
int missionItemCount(int id, int vip);

}  // namespace vyn
