#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "base/names/names.h"
#include "base/vyn.h"
#include "names/AFInAppEventType.h"
#include "names/FBInAppEventName.h"

// What a player's id says about the player, and what the phone's trackers are told.
namespace vyn {

// The server region. Ids come as numbers or as texts.
int getPlayerRegion(const Value& playerID);
int getGuildRegion(const Value& guildID);
std::string regionText(int region);  // empty where none is known
// A robot stands in for an opponent in the arenas; no server knows more about it.
bool checkPlayerIsRobot(const Value& playerID);

// The distribution channel of this copy of the game; 0 when it doesn't matter.
int getChannel();

// Report a milestone.
void tracking(std::string_view event, std::string_view extra = "");
void fbTracking(std::string_view event);
inline void tracking(AFInAppEventType::Value event) { tracking(nameOf("AFInAppEventType", event)); }
inline void fbTracking(FBInAppEventName::Value event) {
  fbTracking(nameOf("FBInAppEventName", event));
}
// Opens the publisher's social page, where the player can like it.
void FBDianZan();

// Set by SelfPlayer: `player` gives uid, region, playerID, playerName and lev.
struct TrackedFacts {
  std::function<Value()> player = [] { return Value(); };
};
TrackedFacts& trackedFacts();

}  // namespace vyn
