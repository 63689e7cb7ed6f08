#include <gtest/gtest.h>

#include "engine/core/singleton.h"
#include "engine/scene/director.h"
#include "game/start/screen_setup.h"

namespace vyn {
namespace {

TEST(ScreenSetupTest, ShowsTheWholeStageOnEveryScreen) {
  struct {
    engine::Size pixels, visible;
  } cases[] = {{{1280, 720}, {1280, 720}},
               {{2560, 1440}, {1280, 720}},
               {{2400, 1080}, {1600, 720}},  // a long phone
               {{1080, 720}, {1080, 720}},   // just not narrow
               {{1024, 768}, {1280, 960}}};  // a tablet
  for (const auto& [pixels, visible] : cases) {
    engine::director().setFrameSize(pixels);
    setUpScreen({});
    EXPECT_EQ(engine::director().visibleSize(), visible) << pixels.width << "x" << pixels.height;
  }
  engine::endRun();
}

}  // namespace
}  // namespace vyn
