#include "dev/tour.h"

#include <cstdio>

#include "base/tables/translation.h"
#include "base/windows/window_manager.h"
#include "engine/scene/input.h"
#include "game/start/startup_view.h"

namespace vyn {
namespace {

constexpr double patience = 20, untilStill = 1;

bool isWindowThere(const std::string& name) {
  const Ref<BaseWindow> window = WindowManager::get().getWindow(name);
  return window && WindowManager::isReady(*window) && !WindowManager::get().isMoving();
}

bool isStarting() {
  const Ref<Scene> scene = director().runningScene();
  const Ref<StartupView> view = scene ? scene->find("startup").as<StartupView>() : nullptr;
  return view && view->message() == tr("LOADING_RESOURCE");
}

void tapNode(const Node& node) {
  const Point middle = node.worldBounds().middle();
  input().touchBegan(0, middle);
  input().touchEnded(0, middle);
}

}  // namespace

bool isHome() { return director().runningSceneName() == "MainScene"; }

void tap(const std::string& window, const std::string& node) {
  tapNode(*WindowManager::get().getWindow(window)->node(node));
}

Tour::Tour(std::string folder) : folder_(std::move(folder)) {
  auto firstTime = [](const char* name, const char* window, std::function<void()> goOn = {}) {
    constexpr double untilTold = 2;
    return Stop{name, [window] { return isWindowThere(window); }, untilTold, std::move(goOn), true};
  };
  stops_ = {
      {"start", [] { return static_cast<bool>(director().runningScene()); }},
      {"update_check", isStarting},
      {"login", [] { return isWindowThere("login"); }, untilStill, [] { tap("login", "start"); }},
      firstTime("opening", "cg_show", [] { tap("cg_show", "skip"); }),
      firstTime("first_fight", "story",
                [] { tapNode(*director().runningScene()->find("skip_btn")); }),
      {"home", isHome, untilStill},
      firstTime("welcome", "story", [] { tap("story", "skip"); }),
      firstTime("name", "edit_player_name", [] { tap("edit_player_name", "ok_btn"); }),
      firstTime("first_hero", "summon_hero")};
}

void Tour::step(Screen& screen, double seconds) {
  if (isOver()) return;
  seconds_ += seconds;
  if (stops_[next_].name == "opening" && isHome()) {
    std::erase_if(stops_, [](const Stop& stop) { return stop.isOfFirstStart; });
  }
  const Stop& stop = stops_[next_];
  if (!isResting_ && !stop.isReached()) {
    hasFailed_ = seconds_ > patience;
    if (hasFailed_) std::printf("the stop %s was not reached in time\n", stop.name.c_str());
    return;
  }
  if (!isResting_) arrive(stop.name);
  if (seconds_ < stop.rest) return;
  if (!folder_.empty()) screen.save(folder_ + "/" + stop.name + ".png");
  if (stop.goOn) stop.goOn();
  isResting_ = false;
  seconds_ = 0;
  ++next_;
}

void Tour::arrive(const std::string& name) {
  total_ += seconds_;
  std::printf("%-14s %5.2f s, %5.2f s since the start\n", name.c_str(), seconds_, total_);
  isResting_ = true;
  seconds_ = 0;
}

}  // namespace vyn
