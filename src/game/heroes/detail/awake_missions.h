#pragma once

#include "base/registered.h"
#include "base/requests/ask.h"

namespace vyn {

class HeroMainWindow;
class Item;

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

// Tell why the shown hero's mission can't begin, or ask whether it shall. `item` is that of the
// slot that was tapped.
void openAwakeMission(HeroMainWindow& screen, const Item& item);
void openAwakeTwiceMission(HeroMainWindow& screen);

}  // namespace vyn
