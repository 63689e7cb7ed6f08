#pragma once

#include <string>
#include <vector>

#include "game/battle/modes/battle_params.h"

namespace vyn {

// The files that a battle needs on the device.
struct BattleAssets {
  std::vector<std::string> sounds, images;
  std::vector<int> modelIDs;
};
BattleAssets assetsOf(const BattleParams& params);

// The pictures of its grounds, by wave.
std::vector<std::string> groundsOf(const BattleParams& params);

}  // namespace vyn
