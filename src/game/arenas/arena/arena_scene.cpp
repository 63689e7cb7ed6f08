#include "base/pictures/placing.h"
#include "base/windows/base_scene.h"
#include "base/windows/scenes.h"
#include "base/windows/tied.h"
#include "game/arenas/arena/arena.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The arena without the home screen below it.
class ArenaScene : public BaseScene {
 public:
  ArenaScene() { addPicture(*this, "images/scene_bg.png", {0, 0}, {0, 0}); }

  void onEnterTransitionFinish() override {
    BaseScene::onEnterTransitionFinish();
    after(0.1, [this] { openWindows(); });
  }

 private:
  // Also after each fight, which has changed the standing.
  void openWindows() {
    const Value back = tied(*this, [this] { leave(); });
    model<Arena>().loadArenaInfo(doneIfOk(
        *this,
        [back] {
          openWindow("arena", {{"back", back}});
        },
        [this] { leave(); }));
  }
};
SCENE(ArenaScene)

}  // namespace
}  // namespace vyn
