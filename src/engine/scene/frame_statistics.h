#pragma once

#include "engine/graphics/canvas.h"
#include "engine/scene/label.h"

namespace engine {

// Shows developers, in a corner of the screen, how fast the game is drawn and in how many calls.
class FrameStatistics {
 public:
  static inline bool isAskedFor = false;  // also outside a debug run

  FrameStatistics();
  // Draws on top of everything else in the frame. `seconds` have passed since the frame before.
  void draw(Canvas& canvas, double seconds);

 private:
  Ref<Label> label_ = make<Label>("", 16);
  double seconds_ = 0;
  int frames_ = 0;
};

}  // namespace engine
