#pragma once

#include "base/registered.h"
#include "base/requests/done.h"

namespace vyn {

class Hero;

// The missions that awaken heroes, registered by the missions feature. `hero` is a table id, `kind`
// an AwakeType, and a mission's id is 0 if there is none.
struct AwakeMissions {
  int (*isAwaking)(int hero, int kind);      // the hero's running mission
  int (*isActiveAwake)(int hero, int kind);  // the hero's mission, running or not
  int (*isHasAwakeOpen)(int kind);           // any hero's running mission without its reward
  bool (*isListed)(int mission);             // among the awakening missions that are shown
  int (*getMissionIDByTableIDAndStage)(int hero, int stage);
  void (*openAwakeTask)(int mission, int kind, const Done& done);
};
// If none are registered, no hero has a mission.
const AwakeMissions& awakeMissions();

// Whether the hero can't wear its awakening item yet, because its mission hasn't begun.
bool needsAwakeMission(const Hero& hero);

}  // namespace vyn
