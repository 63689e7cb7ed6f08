#include "base/windows/base_scene.h"

#include "base/tables/media.h"
#include "engine/device/sound.h"
#include "engine/graphics/canvas.h"
#include "engine/scene/input.h"
#include "game/start/screen_setup.h"
#include "tests/fakes/fake_host.h"
#include "tests/fakes/folder.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class BaseSceneTest : public GameTest {};

TEST_F(BaseSceneTest, TheStageStandsInTheMiddleAndStripsFillTheRest) {
  const struct {
    Size screen;
    size_t strips;
    Point corner;
  } cases[] = {{{1280, 720}, 0, {0, 0}}, {{1600, 720}, 2, {160, 0}}, {{1280, 960}, 2, {0, 120}}};
  for (const auto& one : cases) {
    director().setFrameSize(one.screen);
    director().setDesignSize({1280, 720}, one.screen.height > 720 ? Fit::Width : Fit::Height);
    Ref<BaseScene> scene = make<BaseScene>();
    Node& child = scene->add(make<Node>());
    EXPECT_EQ(scene->children().size(), 1 + one.strips);
    EXPECT_EQ(scene->contentSize(), (Size{1280, 720}));
    EXPECT_EQ(child.toWorld({0, 0}), one.corner);
  }
}

TEST_F(BaseSceneTest, AnEnlargedWindowHasTheStageInItsMiddleAlsoInTheSceneBelow) {
  const auto cornerOf = [](Scene& scene) {
    Canvas canvas(director().frameSize());
    director().draw(canvas);
    return scene.add(make<Node>()).toWorld({0, 0});
  };
  const Ref<Scene> home = director().runningScene();
  const Ref<GameScene> game = make<GameScene>("none");
  director().pushScene(game);
  passTime(0.1);
  resizeScreen({1280, 960});
  EXPECT_EQ(cornerOf(*game), (Point{0, 120}));
  resizeScreen({1600, 720});
  EXPECT_EQ(cornerOf(*game), (Point{160, 0}));
  EXPECT_EQ(game->children().size(), 3) << "the stage and two strips";
  game->leave();
  passTime(0.1);
  EXPECT_EQ(cornerOf(*home), (Point{160, 0}));
}

TEST_F(BaseSceneTest, OnAndroidTheBackKeyAsksWhetherToLeave) {
  auto device = std::make_unique<RecordingHost>(freshTestFolder(), Host::Android);
  const RecordingHost& android = *device;
  setHost(std::move(device));
  input().keyPressed(Key::Back);
  passTime(0.5);
  tap("common_alert/right");
  EXPECT_EQ(android.wish(), DesktopHost::Wish::Exit);
}

// A slow reply or a second tap may ask again, while another scene already runs.
TEST_F(BaseSceneTest, AGameLeavesOnlyItselfAndOnlyOnce) {
  auto quiet = std::make_unique<SilentSound>();
  const SilentSound& speakers = *quiet;
  setSound(std::move(quiet));
  const Ref<Scene> home = director().runningScene();
  Ref<GameScene> game = make<GameScene>("battle_bg_music_1"), next = make<GameScene>("none");
  director().pushScene(game);
  passTime(0.1);
  EXPECT_EQ(speakers.music, tables::sound->getSound("battle_bg_music_1"));
  game->leave();
  game->leave();
  passTime(0.1);
  EXPECT_EQ(director().runningScene(), home);
  EXPECT_EQ(speakers.music, tables::sound->getSound("home_bg_music"));
  director().pushScene(next);
  passTime(0.1);
  game->leave();
  passTime(0.1);
  EXPECT_EQ(director().runningScene(), next.get());
  next->leave();
  passTime(0.1);
  director().pushScene(next);  // the same one can be played again
  passTime(0.1);
  next->leave();
  passTime(0.1);
  EXPECT_EQ(director().runningScene(), home);
}

}  // namespace
}  // namespace vyn
