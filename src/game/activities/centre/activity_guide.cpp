#include "game/activities/centre/activity_guide.h"

#include "base/models/events.h"
#include "base/windows/window_manager.h"
#include "game/guide/guide_window.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"
#include "names/event.h"

namespace vyn {
namespace {

int guideStep() { return StoryData::get().getGuideID(); }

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
      if (const Ref<Node> pointedAt = cell()) {
        showGuideWnd(*pointedAt, {.hand = Side::Below, .tip = {680, 250}});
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

// The dialog calls back whoever closes it, so one that says this step already is left alone.
void ActivityGuide::showOnlyDialogGuide(int step, int next) {
  const bool isSpeaking = WindowManager::get().isWindowOpen("guide_only_dialog");
  if (std::exchange(spokenStep_, step) == step && isSpeaking) return;
  closeWindow("guide_only_dialog", {.immediately = true});
  auto goOn = [this, step, next] {
    if (guideStep() != step) return;
    if (next == GuideStoryType::ACTIVITY_END) return endSteps();
    StoryData::get().setGuideID(next, true);
    centre_.playGuide();
  };
  centre_.openWindow(
      "guide_only_dialog",
      {{"tipPosition", {{"x", 600}, {"y", 100}}}, {"right", true}, {"callback", goOn}});
}

bool ActivityGuide::isRunning() {
  return guideStep() >= GuideStoryType::ACTIVITY_FOUR && guideStep() < GuideStoryType::ACTIVITY_END;
}

bool ActivityGuide::letsLeave(bool hasPage) {
  if (!isRunning()) return true;
  if (!hasPage) endSteps();
  return !hasPage;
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
