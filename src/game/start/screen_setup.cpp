#include "game/start/screen_setup.h"

#include "engine/scene/director.h"

namespace vyn {

void setUpScreen(const ScreenSetup& setup) {
  engine::Director& director = engine::director();
  director.setFrameInterval(1 / setup.framesPerSecond);
  director.setContentScale(setup.pixelsPerUnit);
  const engine::Size frame = director.frameSize();
  const bool isNarrow = frame.width / frame.height < setup.narrowBelow;
  director.setDesignSize(setup.design, isNarrow ? engine::Fit::Width : engine::Fit::Height);
}

}  // namespace vyn
