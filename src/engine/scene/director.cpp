#include "engine/scene/director.h"

#include <cmath>

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/graphics/canvas.h"
#include "engine/graphics/font.h"
#include "engine/scene/input.h"

namespace engine {

Director& director() { return singleton<Director>(); }

Director::~Director() {
  while (!scenes_.empty()) {
    Ref<Scene> last = std::move(scenes_.back());
    scenes_.pop_back();
    leave(*last, true);
  }
}

void Director::setContentScale(float scale) {
  contentScale_ = scale;
  fonts().setContentScale(scale);
}

void Director::setFrameSize(Size pixels) {
  frameSize_ = pixels;
  fit();
}

void Director::setDesignSize(Size units, Fit fit) {
  designSize_ = units;
  fit_ = fit;
  this->fit();
}

void Director::fit() {
  pixelsPerUnit_ = fit_ == Fit::Width ? frameSize_.width / designSize_.width
                                      : frameSize_.height / designSize_.height;
  visibleSize_ = frameSize_ * (1 / pixelsPerUnit_);
}

void Director::replaceScene(Ref<Scene> scene) { changes_.emplace_back(Change::Replace, scene); }
void Director::pushScene(Ref<Scene> scene) { changes_.emplace_back(Change::Push, scene); }
void Director::popScene() { changes_.emplace_back(Change::Pop, nullptr); }

Ref<Scene> Director::runningScene() const {
  return scenes_.empty() ? Ref<Scene>() : scenes_.back();
}

std::string Director::runningSceneName() const {
  if (scenes_.empty()) return "";
  const auto& scene = *scenes_.back();
  std::string name = className(typeid(scene));
  size_t colon = name.rfind(':');
  return colon == std::string::npos ? name : name.substr(colon + 1);
}

void Director::leave(Scene& scene, bool forGood) {
  if (scene.isRunning()) {
    fenced("a scene's leaving", [&] { scene.onExitTransitionDidStart(); });
    fenced("a scene's exit", [&] { scene.onExit(); });
  }
  if (forGood) fenced("a scene's clean-up", [&] { scene.onCleanup(); });
}

void Director::changeScene() {
  auto changes = std::move(changes_);
  changes_.clear();
  for (auto& [change, next] : changes) {
    if (change == Change::Pop && scenes_.size() < 2) continue;  // nothing to go back to
    if (!scenes_.empty()) {
      leave(*scenes_.back(), change != Change::Push);
      if (change != Change::Push) scenes_.pop_back();
    }
    if (next) scenes_.push_back(next);
    Ref<Scene> scene = scenes_.back();
    const bool entered = fenced("a scene's entry", [&] { scene->onEnter(); });
    const bool started = fenced("a scene's start", [&] { scene->onEnterTransitionFinish(); });
    if (!(entered && started) && rescue_) fenced("a scene's rescue", rescue_);
    input().noteScreenChange(0, false);
  }
}

void Director::advance(double seconds) {
  changeScene();
  scheduler().advance(seconds);
}

void Director::draw(Canvas& canvas) {
  if (scenes_.empty()) return;
  Ref<Scene> scene = scenes_.back();
  // A window may have another shape than the stage, which then stands in its middle.
  const Size window = canvas.size();
  const Point corner{std::max(0.0f, std::floor((window.width - frameSize_.width) / 2)),
                     std::max(0.0f, std::floor((window.height - frameSize_.height) / 2))};
  Affine toScreen{pixelsPerUnit_, 0, 0, pixelsPerUnit_, corner.x, corner.y};
  fenced("drawing", [&] { scene->visit(canvas, toScreen, Shade()); });
  fenced("drawing on top of the scene", [&] { canvas.drawDeferred(); });
  // Black bars cover what sticks out.
  const float right = corner.x + frameSize_.width, top = corner.y + frameSize_.height;
  for (const Rect& bar : {Rect{0, 0, corner.x, window.height}, Rect{0, 0, window.width, corner.y},
                          Rect{right, 0, window.width - right, window.height},
                          Rect{0, top, window.width, window.height - top}}) {
    if (!bar.empty()) canvas.picture({}, {}, {}, bar, {0, 0, 0}, Blend::Normal);
  }
}

}  // namespace engine
