#pragma once

#include <string_view>

#include "base/vyn.h"

namespace vyn {

// Stars side by side, in the middle of what they stand on. They overlap a little.
struct StarRow {
  int count = 0;
  std::string_view picture = "windows/common/small_yellow_star.png";
  float overlap = 3;
  float shift = 0;  // from the middle
  float y = 5;
  Point anchor = {};       // of each star
  bool leftOnTop = false;  // else each star lies over the one to its left
};
void addStars(Node& parent, const StarRow& row);

// Along the upper edge.
void setItemStarOnTop(Node& container, int count);
// On the bar of a stage, whose size the container takes.
void addCampaignStar(Node& container, int count);

}  // namespace vyn
