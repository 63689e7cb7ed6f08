#pragma once

#include "game/state/player/self_player.h"

namespace vyn {

// How many of an item the player has.
inline int64_t itemCount(int item) { return selfPlayer().getBackpack().getItemNumByID(item); }

// All that the player has of these, for ask(...).spend().
inline Value allOf(const std::vector<int>& items) {
  Value all = Value::list();
  for (int item : items) all.add({{"item_id", item}, {"item_num", itemCount(item)}});
  return all;
}

}  // namespace vyn
