#include "game/start/screen_setup.h"

#include "engine/core/singleton.h"
#include "engine/scene/director.h"

namespace vyn {

void setUpScreen(const ScreenSetup& setup) {
  engine::Director& director = engine::director();
  director.setFrameInterval(1 / setup.framesPerSecond);
  director.setContentScale(setup.pixelsPerUnit);
  engine::singleton<ScreenSetup>() = setup;
  resizeScreen(director.frameSize());
}

void resizeScreen(engine::Size pixels) {
  const ScreenSetup& setup = engine::singleton<ScreenSetup>();
  const bool isNarrow = pixels.width / pixels.height < setup.narrowBelow;
  engine::director().setFrameSize(pixels);
  engine::director().setDesignSize(setup.design,
                                   isNarrow ? engine::Fit::Width : engine::Fit::Height);
}

}  // namespace vyn
