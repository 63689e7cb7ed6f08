#pragma once

#include "engine/graphics/material.h"

namespace engine {

// Draws as usual, but fades towards the ends of a stretch of the screen. All is in pixels.
struct EdgeFade {
  bool isUpright = true;      // from the bottom to the top, or else from the left to the right
  float first = 0, last = 0;  // where the stretch begins and ends
  float firstWidth = 0, lastWidth = 0;  // how far from there things begin to fade

  Material material() const;
  static const Ref<Program>& program();
};

}  // namespace engine
