#pragma once

#include "base/vyn.h"

namespace vyn {

// A line of news that crosses a strip once, from right to left, and then goes.
struct MarqueeLine {
  std::string text;
  double seconds = 0;  // until it has left; without them the speed counts
  float speed = 200;   // in a second
  float y = 0;         // of its middle, in the strip
  float fontSize = 24;
  bool isOwn = false;  // the player's own news stand out
  std::function<void()> done = {};
};
// Use a ClipNode as the strip, if the line mustn't show beyond its ends.
Label& startMarquee(Node& strip, MarqueeLine line);

}  // namespace vyn
