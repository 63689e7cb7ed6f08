#pragma once

#include "game/state/player/self_player.h"

namespace vyn {

// How many of an item the player has.
inline int64_t itemCount(int item) { return selfPlayer().getBackpack().getItemNumByID(item); }

// The same for anything that a player can own. Ids below 0 are currencies of the table `asset`. An
// owned hero, awakened or not, and a hero's skin count as 1. Spirit equipment counts whether worn
// or not.
int64_t ownedCount(int id);

// How many more of it the bag takes. Money, heroes and whatever else has no stack always find room.
int64_t bagRoomFor(int id);

// All that the player has of these, for ask(...).spend().
inline Value ownedAmounts(const std::vector<int>& items) {
  Value all = Value::list();
  for (int item : items) all.add({{"item_id", item}, {"item_num", itemCount(item)}});
  return all;
}

}  // namespace vyn
