#include "base/windows/base_scene.h"

#include <span>

#include "base/models/events.h"
#include "base/windows/leaving.h"
#include "base/windows/music.h"
#include "base/windows/window_manager.h"
#include "engine/device/sound.h"
#include "engine/scene/clip.h"
#include "engine/scene/keys.h"
#include "engine/scene/sprite.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr int firstWindowLayer = 10000;

// Draws nothing of what lies below a window that covers it.
class Stage : public ClipNode {
 public:
  Stage() : ClipNode(stageSize()) {}

 private:
  void drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) override {
    const Ref<Node> cover = frontCover();
    if (!cover) return ClipNode::drawAll(canvas, toScreen, inherited);
    const Ref<Node> layer = cover->parent();
    canvas.pushClip(toScreen(Rect{0, 0, contentSize().width, contentSize().height}));
    for (const Ref<Node>& window : from(*cover)) {
      window->visit(canvas, toScreen * layer->toParent(), inherited);
    }
    for (const Ref<Node>& above : from(*layer).subspan(1))
      above->visit(canvas, toScreen, inherited);
    canvas.popClip();
  }

  Ref<Node> frontCover() const {
    for (auto layer = children().rbegin(); layer != children().rend(); ++layer) {
      if ((*layer)->z() < firstWindowLayer) break;
      if (!(*layer)->visible()) continue;
      const auto& windows = (*layer)->children();
      for (auto node = windows.rbegin(); node != windows.rend(); ++node) {
        const Ref<BaseWindow> window = node->as<BaseWindow>();
        if (window && window->coversStage()) return window;
      }
    }
    return {};
  }

  // The node and those of its siblings that are drawn after it.
  static std::span<const Ref<Node>> from(const Node& node) {
    const auto& siblings = node.parent()->children();
    return {std::find(siblings.begin(), siblings.end(), &node), siblings.end()};
  }
};

}  // namespace

Size stageSize() { return director().designSize(); }

BaseScene::BaseScene() : stage_(make<Stage>()) {
  setContentSize(stageSize());
  Scene::addChild(stage_);
  centreStage();

  // Scenes that wait below the running one leave these to it.
  listen(event::SHOW_BROADCAST, *this, [this](const Event& event) {
    if (!isRunning()) return;
    withWindow<MainSceneTop>("main_scene_top",
                             [&](MainSceneTop& top) { top.showBroadcast(event.params()); });
  });
  onBackKey(*this, [] {
    if (!stepBack()) askToLeave();
  });
}

void BaseScene::centreStage() {
  screen_ = director().visibleSize();
  const Size stage = stageSize();
  const Point edge{(screen_.width - stage.width) / 2, (screen_.height - stage.height) / 2};
  stage_->setPosition(edge);
  for (const Ref<Node>& strip : std::exchange(strips_, {})) strip->removeFromParent();
  // Each strip lies one unit over the stage, so that no gap shines through.
  if (edge.x > 0) {
    decorate("images/deco_left.png", {1, 0}, {edge.x + 1, 0});
    decorate("images/deco_right.png", {0, 0}, {edge.x + stage.width - 1, 0});
  }
  if (edge.y > 0) {
    decorate("images/deco_top.png", {0, 0}, {0, edge.y + stage.height - 1});
    decorate("images/deco_bottom.png", {0, 1}, {0, edge.y + 1});
  }
}

// A desktop's window may have got another shape, also while this scene waited below another.
void BaseScene::visit(Canvas& canvas, const Affine& parentToScreen, const Shade& inherited) {
  if (screen_ != director().visibleSize()) centreStage();
  Scene::visit(canvas, parentToScreen, inherited);
}

void BaseScene::decorate(std::string_view picture, Point anchor, Point position) {
  Ref<Sprite> strip = make<Sprite>(picture);
  strip->setAnchor(anchor);
  strip->setPosition(position);
  Scene::addChild(strip, 1);
  strips_.push_back(std::move(strip));
}

void BaseScene::addChild(Ref<Node> child, int z, int tag) {
  stage_->addChild(std::move(child), z, tag);
}

void BaseScene::addWindowLayer(Ref<Node> layer, int index) {
  addChild(std::move(layer), firstWindowLayer + index);
}

void BaseScene::onEnter() {
  Scene::onEnter();
  isLeaving_ = false;
}

void BaseScene::onExit() {
  WindowManager::get().leaveScene();
  endMusic(*this);
  Scene::onExit();
}

void BaseScene::leave() {
  if (isRunning() && !std::exchange(isLeaving_, true)) director().popScene();
}

void GameScene::onEnter() {
  BaseScene::onEnter();
  sound().stopAll();
  playMusic(*this, music_);
}

void GameScene::onExit() {
  BaseScene::onExit();
  sound().stopAll();
}

}  // namespace vyn
