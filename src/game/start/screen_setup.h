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
// The screen has so many pixels from now on, as a window that is enlarged.
void resizeScreen(engine::Size pixels);

}  // namespace vyn
