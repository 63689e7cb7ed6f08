#pragma once

#include "engine/core/value.h"

namespace vyn {

// What a row of the table activityDeExchange means: how many pieces of its hero make one pact.
struct StonePact {
  int stone = 0, pact = 0, rate = 0;

  static StonePact of(int row);
  static std::string timesOf(int row);  // where the details count its pacts
  static int64_t timesLeft(const engine::Value& details, int row);
  // How many pacts can be made with these remaining times and pieces.
  int maxPacts(int64_t times, int64_t stones) const;
};

}  // namespace vyn
