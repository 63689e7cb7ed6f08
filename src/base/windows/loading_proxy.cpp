#include "base/windows/loading_proxy.h"

#include "base/windows/window_manager.h"
#include "engine/core/singleton.h"
#include "engine/scene/action.h"

namespace vyn {
namespace {

constexpr std::string_view plain = "loading", withPercent = "new_loading";

// A sign that is just closing doesn't count: opening makes a new one.
void openOnce(std::string_view name, const Value& params) {
  if (!withWindow(name, [](BaseWindow&) {})) openWindow(name, params);
}

}  // namespace

void LoadingWindow::willOpen(const Value& params) {
  constexpr double appearance = 0.3;
  const Ref<Node> sign = node("sign");
  // Once nothing is being waited for, it blocks no touches.
  touch().setFilter([](Point) { return LoadingProxy::get().count() > 0; });
  sign->setOpacity(0);
  sign->run(sequence(delay(params["delay"].number()), call([this] { isAnimated_ = true; }),
                     fadeIn(appearance), delay(appearance), call([this] { isAnimated_ = false; })));
  node("ring")->run(forever(rotateBy(1.6, 360)));
  node("lantern")->run(forever(
      sequence(ease(Ease::SineInOut, rotateTo(0.9, 8)), ease(Ease::SineInOut, rotateTo(0.9, -8)))));
}

namespace {

class NewLoadingWindow : public LoadingWindow {
 public:
  void setPercent(int percent) override {
    label("percent")->setText(std::to_string(percent) + "%");
  }
};

}  // namespace

LoadingProxy& LoadingProxy::get() { return singleton<LoadingProxy>(); }

void LoadingProxy::addLoading(double delay) {
  ++count_;
  openOnce(plain, {{"delay", delay}});
}

void LoadingProxy::addNewLoading(double delay) {
  ++count_;
  openOnce(withPercent, {{"delay", delay}});
}

void LoadingProxy::removeLoading() {
  if (count_ > 0) --count_;
  if (count_ == 0) close();
}

void LoadingProxy::reset() {
  count_ = 0;
  close();
}

void LoadingProxy::close() {
  bool isAnimated = false;
  for (std::string_view name : {plain, withPercent}) {
    withWindow<LoadingWindow>(name, [&](LoadingWindow& sign) { isAnimated |= sign.isAnimated(); });
  }
  if (!isAnimated) return closeNow();
  scheduler().once(1, *this, [this] {
    if (count_ == 0) closeNow();
  });
}

void LoadingProxy::closeNow() {
  for (std::string_view name : {plain, withPercent}) {
    if (WindowManager::get().isWindowOpen(name)) closeWindow(name);
  }
}

void LoadingProxy::setLoadingPercent(int percent) {
  withWindow<LoadingWindow>(plain, [&](LoadingWindow& sign) { sign.setPercent(percent); });
}

void LoadingProxy::setNewLoadingPercent(int percent) {
  withWindow<LoadingWindow>(withPercent, [&](LoadingWindow& sign) { sign.setPercent(percent); });
}

void LoadingProxy::openBattleLoading(const Value& battle) {
  openOnce(battle["isNewLoading"] ? "battle_loading_new" : "battle_loading", battle);
}

void LoadingProxy::closeBattleLoading() {
  if (WindowManager::get().isWindowOpen("battle_loading")) closeWindow("battle_loading");
}

WINDOW(LoadingWindow)
WINDOW(NewLoadingWindow)

}  // namespace vyn
