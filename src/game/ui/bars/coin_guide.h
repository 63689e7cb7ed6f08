#pragma once

#include "base/registered.h"

namespace vyn {

// Home registers how its hand leaves the gold. The main bar calls it once the player has found the
// golden hand, in whichever window that was.
struct CoinGuide {
  void (*remove)();
};

}  // namespace vyn
