#pragma once

#include <optional>

#include "engine/core/value.h"

// The others that play on this server. A number always means the same one.
namespace server {
using engine::Value;

constexpr int idsInRegion = 100'000;
// Above the ids of robots and of players who log in.
constexpr int firstIdOfOthers(int region) { return region * idsInRegion + 40'000; }

// The others live in the player's region, and in `firstHome` until somebody plays. Returns whether
// they have moved.
constexpr int firstHome = 3;
bool settleOthers(int region);

// For the rivals of an arena, which registers them as ArenaPlayers. All others are neighbours.
Value otherPlayer(int number, int lev);
// The same on the level that he or she has among friends, in the chat and on the card.
Value neighbour(int number);
// One of the eight who have this level, or the nearest that anybody has. `turn` says which.
Value neighbourOfLevel(int lev, int turn = 0);
std::optional<int> numberFromID(const Value& playerID);

// The same person with the id, the region and the region_name of that server.
Value movedToServer(Value person, int region);
// Players of any server who appear only in an arena, so that their cards show the same.
struct ArenaPlayers {
  int first, count;  // their numbers
  Value (*person)(int number);
};
// One of those, or else a neighbour; nothing for an id that is neither's.
Value otherWithID(const Value& playerID);

// The one who plays here, as others see this player.
Value asOthersSee(const Value& player);
Value otherGuild(int number);
// The player's guild; empty without one.
Value ownGuild(const Value& player);

}  // namespace server
