#pragma once

#include "engine/core/singleton.h"
#include "engine/core/value.h"

namespace vyn {

// The fight that is going on, as far as the heroes' numbers depend on it. A replay must count with
// what the players had then, so its report tells, each by the player's id as a text:
// hero_collect_attr (the album's attributes by type) and ferrow_book_skill_num.
struct BattleContext {
  int battleType = 0;  // of BattleType
  engine::Value reportData;

  // Whoever sets these clears them after the fight, or lists would go on showing the old power.
  void clear() { *this = {}; }
};

inline BattleContext& battleContext() { return engine::singleton<BattleContext>(); }

}  // namespace vyn
