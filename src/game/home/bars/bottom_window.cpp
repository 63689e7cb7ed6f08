#include "game/home/bars/bottom_window.h"

#include "base/models/events.h"
#include "base/tables/translation.h"
#include "names/FunctionID.h"
#include "names/event.h"

namespace vyn {

WINDOW(MainSceneBottomWindow)

void MainSceneBottomWindow::willOpen(const Value& params) {
  HomeWindow::willOpen(params);
  for (const HomeTicker& ticker : Registered<HomeTicker>::all()) ticker.add(*node("chat_bar"));
  listen(event::MAIN_SCENE_ACTION_START, *this, [this](const Event&) { dispatchWhenStill(); });
  dispatchWhenStill();
}

void MainSceneBottomWindow::playPetGuide(bool hadEgg) {
  showGuideHand("pets", tr(hadEgg ? "GUIDE_PET_HATCH" : "GUIDE_PET_GIFT"), FunctionID::ID_PET);
}

void MainSceneBottomWindow::dispatchWhenStill() {
  untilStill_ = after(entranceSeconds, [] { dispatchEvent(event::MAIN_SCENE_ACTION_END); });
}

}  // namespace vyn
