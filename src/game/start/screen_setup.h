#pragma once

#include "engine/core/geometry.h"

namespace vyn {

// How the game fits on screens of any shape.
struct ScreenSetup {
  double framesPerSecond = 60;
  engine::Size design{1280, 720};  // the stage, which every screen shows whole
  double narrowBelow = 16. / 9;    // width by height; narrower screens show more above and below
  float pixelsPerUnit = 2;         // of the game's pictures
};
void setUpScreen(const ScreenSetup& setup);
// Tells the game the new size of its screen in pixels, such as after a window was resized.
void resizeScreen(engine::Size pixels);

}  // namespace vyn
