#include "game/start/rescue.h"

#include "base/assets/version_files.h"
#include "base/tables/translation.h"
#include "base/windows/base_scene.h"
#include "engine/core/fence.h"
#include "engine/device/host.h"
#include "engine/scene/shapes.h"
#include "game/start/startup_alert.h"

namespace vyn {
namespace {

// The table of texts may be what is broken.
std::string textOr(std::string_view key, const char* builtIn) {
  std::string text;
  fenced("the rescue's texts", [&] { text = tr(key); });
  return text.empty() ? builtIn : text;
}

class RescueScene : public BaseScene {
  void onEnterTransitionFinish() override {
    BaseScene::onEnterTransitionFinish();
    addChild(make<ColorLayer>(Color{43, 36, 64}, stageSize()));
    StartupAlert& alert = add(make<StartupAlert>());
    alert.setPosition(stageSize().width / 2, stageSize().height / 2);
    alert.ask({.text = textOr("RESCUE_PROMPT", "The game's files are damaged."),
               .yes = textOr("RESCUE_REPAIR", "Repair"),
               .no = textOr("RESCUE_RESTART", "Restart"),
               .answer = [](bool repair) {
                 if (repair) dropUpdates();
                 host().restartOrExit();
               }});
  }
};

}  // namespace

void offerRescue() {
  if (!director().runningScene().as<RescueScene>()) director().replaceScene(make<RescueScene>());
}

void doOrRescue(std::string_view what, const std::function<void()>& step) {
  if (!fenced(what, step)) offerRescue();
}

}  // namespace vyn
