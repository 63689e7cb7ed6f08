// Steps of the first guide in windows that the whole game shares: alerts and lists of rewards.
// These know nothing of guides; they only send events.

#include "base/models/events.h"
#include "base/models/on_login.h"
#include "base/windows/window_manager.h"
#include "engine/core/singleton.h"
#include "game/guide/guide_window.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"
#include "names/event.h"

namespace vyn {
namespace {
using Step = GuideStoryType;

bool isAt(int step) { return guideStep() == step; }

void goTo(int step) {
  StoryData::get().setGuideID(step);
  StoryData::get().persist();
}

// The alert that summons a hero for his pieces is opened with this step as its `guideID`.
void pointAtAgreement(BaseWindow& alert) {
  const Ref<Node> yes = alert.nodeByName(alert.name() == "alert" ? "yes" : "right");
  if (!yes || !yes->visible() || !isAt(Step::GUIDE_STONE_ONE)) return;
  selfPlayer().sendOperationLog(StatID::ID_STONE_3);
  StoryData::get().setGuideID(Step::GUIDE_STONE_END);
  showGuideWnd(*yes, {.hand = Side::Below, .tip = {250, 600}, .mirrored = true});
}

void agreed() {
  if (!isAt(Step::GUIDE_STONE_END)) return;
  closeWindow("guide");
  selfPlayer().sendOperationLog(StatID::ID_STONE_4);
  goTo(Step::GUIDE_LEVUP_START);
}

void pointAtRewards(BaseWindow& rewards) {
  if (!isAt(Step::GUIDE_MISSION_TWO) && !isAt(Step::ACTIVITY_SIX)) return;
  showGuideWnd(*rewards.node("close"), {.hand = Side::Left, .tip = {1030, 360}, .mirrored = true});
  if (isAt(Step::GUIDE_MISSION_TWO)) goTo(Step::GUIDE_MISSION_THREE);
}

// The guide goes on in the window that the rewards came from.
void rewardsClosed() {
  const char* origin = isAt(Step::GUIDE_MISSION_THREE) ? "map_task"
                       : isAt(Step::ACTIVITY_SIX)      ? "activities"
                                                       : "";
  withWindow(origin, [](BaseWindow& window) { window.playGuide(); });
}

// Some windows only celebrate, and the screen beneath continues the guide when they have closed.
void celebrationClosed(const std::string& name) {
  auto goOnIn = [](const char* screen, int step = 0) {
    withWindow(screen, [step](BaseWindow& window) {
      StoryData::get().setGuideID(step);
      window.playGuide();
    });
  };
  if (name == "summon_hero" && isAt(Step::GUIDE_LEVUP_START)) {
    goOnIn("hero_list", Step::GUIDE_LEVUP_ONE);
  } else if (name == "levelup" && isAt(Step::GUIDE_EQUIP_JINJIE_SIX)) {
    goOnIn("hero_main", Step::GUIDE_EQUIP_JINJIE_EIGHT);
  } else if (name == "levelup" && !WindowManager::get().isWindowOpen("guide")) {
    goOnIn("battle_win");
  }
}

struct CommonSteps : Object {
  CommonSteps() {
    listen(event::WINDOW_DID_OPEN, *this, [](const Event& event) {
      withWindow(event["windowName"].text(), [&](BaseWindow& window) {
        if (event.params()["guideID"] == Value(Step::GUIDE_STONE_ONE)) pointAtAgreement(window);
        if (window.name() == "alert_award") pointAtRewards(window);
      });
    });
    listen(event::WINDOW_DID_CLOSE, *this,
           [](const Event& event) { celebrationClosed(event["windowName"].text()); });
    listen(event::ALERT_RIGHT_BUTTON, *this, [](const Event&) { agreed(); });
    listen(event::ALERT_AWARD_CLOSE, *this, [](const Event&) { rewardsClosed(); });
  }
};

const OnLogin steps{[](const Value&) { singleton<CommonSteps>(); }};

}  // namespace
}  // namespace vyn
