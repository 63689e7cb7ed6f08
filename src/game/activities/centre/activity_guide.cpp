#include "game/activities/centre/activity_guide.h"

#include "base/models/events.h"
#include "base/windows/window_manager.h"
#include "game/guide/guide_activity_window.h"
#include "game/guide/guide_window.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"
#include "names/event.h"

namespace vyn {
namespace {

void endSteps() {
  StoryData::get().setGuideID(GuideStoryType::ACTIVITY_END, true);
  StoryData::get().persist();
}

}  // namespace

void ActivityGuide::play(bool hasPage, const std::function<Ref<Node>()>& cell) {
  closeWindow("guide");
  switch (const int step = guideStep()) {
    case GuideStoryType::ACTIVITY_FOUR:
      if (!hasPage) return;
      if (cell()) {
        // Looks the cell up each time: any change of an activity rebuilds the list.
        auto find = [cell, centre = Weak<Node>(&centre_)] {
          return centre.lock() ? cell() : nullptr;
        };
        showGuideWnd(find, {.hand = Side::Below, .tip = {680, 250}});
        return StoryData::get().setGuideID(GuideStoryType::ACTIVITY_FIVE, true);
      }
      return endSteps();
    case GuideStoryType::ACTIVITY_FIVE:
      return showOnlyDialogGuide(step, GuideStoryType::ACTIVITY_SIX);
    case GuideStoryType::ACTIVITY_SIX:
      return showOnlyDialogGuide(step, GuideStoryType::ACTIVITY_SEVEN);
    case GuideStoryType::ACTIVITY_SEVEN:
      return showOnlyDialogGuide(step, GuideStoryType::ACTIVITY_END);
  }
}

// Closing the dialog calls back, so one that shows this step already is left open.
void ActivityGuide::showOnlyDialogGuide(int step, int next) {
  const bool isSpeaking = WindowManager::get().isWindowOpen("guide_only_dialog");
  if (std::exchange(spokenStep_, step) == step && isSpeaking) return;
  closeWindow("guide_only_dialog", {.immediately = true});
  auto goOn = [this, step, next] {
    if (guideStep() != step) return;
    if (next == GuideStoryType::ACTIVITY_END) {
      endSteps();
      return pointAtGift();
    }
    StoryData::get().setGuideID(next, true);
    centre_.playGuide();
  };
  centre_.openWindow(
      "guide_only_dialog",
      {{"tipPosition", {{"x", 600}, {"y", 100}}}, {"right", true}, {"callback", goOn}});
}

void ActivityGuide::pointAtGift() {
  constexpr int todaysGift = 1;
  const Ref<Node> claim = centre_.find("claim");
  if (claim && claim->isShown()) {
    showActivityGuide(*claim, todaysGift, {.hand = Side::Below, .isRound = false});
  }
}

bool ActivityGuide::isRunning() {
  return guideStep() >= GuideStoryType::ACTIVITY_FOUR && guideStep() < GuideStoryType::ACTIVITY_END;
}

bool ActivityGuide::mayClose(bool hasPage) {
  if (!isRunning()) return true;
  const WindowManager& windows = WindowManager::get();
  if (hasPage && (windows.isWindowOpen("guide") || windows.isWindowOpen("guide_only_dialog"))) {
    return false;
  }
  endSteps();
  return true;
}

bool ActivityGuide::finish() {
  if (guideStep() != GuideStoryType::ACTIVITY_END) return false;
  StoryData::get().setGuideID(GuideStoryType::GUIDE_FIGHT_4_START);
  StoryData::get().persist();
  dispatchEvent(event::PLAY_GUIDE,
                {{"params", {{"guide_id", GuideStoryType::GUIDE_FIGHT_4_START}}}});
  return true;
}

}  // namespace vyn
