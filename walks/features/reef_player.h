#pragma once

#include "game/events/festivals/beach/fish_shoal.h"

namespace vyn {

// The path that does the most damage, going on from one that was begun.
inline std::vector<int> bestPath(const FishShoal& shoal, const std::vector<int>& begun = {}) {
  std::vector<int> best = begun;
  for (int place = 1; place <= FishShoal::places; ++place) {
    if (!shoal.canFollow(begun, place)) continue;
    std::vector<int> longer = begun;
    longer.push_back(place);
    longer = bestPath(shoal, longer);
    if (shoal.damage(longer, false) > shoal.damage(best, false)) best = longer;
  }
  return best;
}

}  // namespace vyn
