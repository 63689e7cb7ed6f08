#pragma once

#include "engine/core/singleton.h"
#include "engine/core/value.h"

namespace vyn {

// The current fight, as far as the heroes' attributes depend on it. A replay must use what the
// players had at the time, so its report contains, each by the player's id as a string:
// hero_collect_attr (the album's attributes by type) and ferrow_book_skill_num.
struct BattleContext {
  int battleType = 0;  // of BattleType
  engine::Value reportData;

  // Code that sets these must clear them after the fight, or lists keep showing the old power.
  void clear() { *this = {}; }
};

inline BattleContext& battleContext() { return engine::singleton<BattleContext>(); }

}  // namespace vyn
