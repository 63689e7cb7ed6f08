#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What a player's level asks for and brings.
struct PlayerTable : ConfigTable {
  Column<int> maxEnergy{this, "energy"};          // up to which energy comes back
  Column<int> diffExp{this, "exp"};               // from this level to the next
  Column<int64_t> totalExp{this, "total_exp"};    // from the first level to the end of this one
  Column<int> awardEnergy{this, "award_energy"};  // for leaving this level upwards
  Column<int> heroMaxLev{this, "hero_lev"};       // no hero rises above it
  PlayerTable() { parse("player", "lev"); }
};

TABLE(PlayerTable, player)

// The player's experience for each point of energy that a won stage takes.
inline int expForEnergy(int lev) { return lev > 10 ? 3 : 1; }

}  // namespace vyn
