#pragma once

#include "server/world.h"

namespace server {

// Registered by the missions: the item that the hero's awakening under way needs; 0 without one.
struct AwakeningItem {
  int (*item)(const Value& player);
};

}  // namespace server
