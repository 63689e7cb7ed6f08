#include <gtest/gtest.h>

#include "base/tables/misc.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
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
               {{1280, 800}, {1280, 800}},   // most laptops
               {{1024, 768}, {1280, 960}}};  // a tablet
  engine::files().setSearchFolders({engine::contentFolder()});
  const ScreenSetup beforeTheTables, withThem{.narrowBelow = tables::misc->minimumResolutionRatio};
  for (const auto& [pixels, visible] : cases) {
    for (const ScreenSetup& setup : {beforeTheTables, withThem}) {
      engine::director().setFrameSize(pixels);
      setUpScreen(setup);
      EXPECT_EQ(engine::director().visibleSize(), visible) << pixels.width << "x" << pixels.height;
      for (const engine::Size other : {engine::Size{1024, 768}, engine::Size{2400, 1080}, pixels}) {
        resizeScreen(other);
      }
      EXPECT_EQ(engine::director().visibleSize(), visible) << "after other sizes";
    }
  }
  engine::endRun();
}

}  // namespace
}  // namespace vyn
