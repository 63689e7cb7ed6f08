#pragma once

#include "base/registered.h"
#include "base/requests/done.h"

namespace vyn {

class Hero;

// Registered by the missions: those by which heroes awaken. Heroes go by their table ids, kinds are
// members of AwakeType, and a mission's id is 0 where there is none.
struct AwakeMissions {
  int (*isAwaking)(int hero, int kind);      // its running mission
  int (*isActiveAwake)(int hero, int kind);  // its mission, running or not
  int (*isHasAwakeOpen)(int kind);           // anybody's that runs and isn't rewarded yet
  bool (*isListed)(int mission);             // among the awakening missions that are shown
  int (*getMissionIDByTableIDAndStage)(int hero, int stage);
  void (*openAwakeTask)(int mission, int kind, const Done& done);
};
// Where nobody has registered any, no hero has a mission.
const AwakeMissions& awakeMissions();

// Nobody puts on an awakening item before the mission for it has begun.
bool needsAwakeMission(const Hero& hero);

}  // namespace vyn
