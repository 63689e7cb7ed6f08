#include "base/names/constants.h"
#include "base/names/state_names.h"
#include "base/storage/small_records.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/gifts/recall_story_table.h"
#include "game/home/main_scene.h"
#include "game/ui/window.h"
#include "names/Activities.h"

namespace vyn {
namespace {

// The window "recall_story_talk": two heroes welcome a player back after a long absence. A tap
// shows the next line.
class RecallStoryTalkWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    onTap("next", [this] { showNextLine(); }, {.scale = PressScale()});
    showNextLine();
  }

 private:
  void showNextLine() {
    if (shown_ == story_.ids().size()) return close();
    const int line = story_.ids()[shown_++];
    setTexts({{"name", story_.name(line)}, {"dialog", story_.dialog(line)}});
    showHero("left", story_.lImg(line), story_.position(line) == story_.Left);
    showHero("right", story_.rImg(line), story_.position(line) == story_.Right);
  }

  void showHero(const char* side, int hero, bool speaks) {
    Sprite& figure = *picture(side);
    figure.setVisible(hero != 0);
    if (hero != 0) figure.setPicture(format("images/home_card/%d.png", hero));
    figure.setColor(speaks ? Color{255, 255, 255, 255} : Color{130, 125, 150, 255});
  }

  const RecallStoryTable story_{1};
  size_t shown_ = 0;
};
WINDOW(RecallStoryTalkWindow)

// Once for each return.
bool isJustBack() {
  constexpr int64_t betweenReturns = 90 * OneDaySec, justNow = 3600;
  const int64_t recalled =
      activityList().details(Activities::Recall)["base_info"]["recall_time"].integer();
  if (recalled <= 0 || std::abs(serverTime().getServerTime() - recalled) >= justNow) return false;
  StateVariable& states = db::record<StateVariable>();
  const int64_t last = states.getState(selfPlayer().playerID, state::LAST_RECALL_TIME).integer();
  if (std::abs(recalled - last) <= betweenReturns) return false;
  states.setState(selfPlayer().playerID, state::LAST_RECALL_TIME, recalled);
  return true;
}

void recallStoryTalk() {
  if (isJustBack()) openWindow("recall_story_talk");
}
const Registered<WhenHome> welcomeBack{{WhenHome::Greeting, recallStoryTalk}};

}  // namespace
}  // namespace vyn
