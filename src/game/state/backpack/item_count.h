#pragma once

#include "game/state/player/self_player.h"

namespace vyn {

// How many of an item the player has.
inline int64_t itemCount(int item) { return selfPlayer().getBackpack().getItemNumByID(item); }

// The same for whatever a player can have: below 0 a money of the table asset, 1 for a hero,
// awakened or not, and for a skin that a hero has. Spirit equipment counts whether worn or not.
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
