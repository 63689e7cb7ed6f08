#include "game/home/bottom_window.h"

#include "base/models/events.h"
#include "names/event.h"

namespace vyn {

WINDOW(MainSceneBottomWindow)

void MainSceneBottomWindow::willOpen(const Value& params) {
  HomeWindow::willOpen(params);
  listen(event::MAIN_SCENE_ACTION_START, *this, [this](const Event&) { dispatchWhenStill(); });
  dispatchWhenStill();
}

void MainSceneBottomWindow::dispatchWhenStill() {
  untilStill_ = after(entranceSeconds, [] { dispatchEvent(event::MAIN_SCENE_ACTION_END); });
}

}  // namespace vyn
