#pragma once

#include <vector>

#include "base/registered.h"
#include "base/vyn.h"

// The trials of a second awakening, which are fought as a defence. A trial has its mission's id.
namespace vyn {

class Hero;

// Registered by the mode that fights them in the scene "BattleUnlimit". All heroes and monsters are
// table ids.
struct AwakeningTrials {
  int (*partner)(int trial);  // who is defended
  std::vector<int> (*guard)(int trial);
  std::vector<int> (*monsters)(int64_t wave);  // from the left, then from the right
};

struct TrialStart {
  Value params;                 // of the scene
  std::vector<int> characters;  // whose figures it needs, each once
};
// The first of the line-up is the one who awakens.
TrialStart trialStart(const AwakeningTrials& trials, int trial,
                      const std::vector<Ref<Hero>>& lineUp);

}  // namespace vyn
