#include "game/activities/centre/activity_list.h"
#include "game/activities/gifts/recall_story_table.h"
#include "game/home/main_scene.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "recall_story_talk": two heroes welcome a player who was long away. A tap goes on.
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

void recallStoryTalk() {
  if (activityList().isPlayRecallTalk()) openWindow("recall_story_talk");
}
const Registered<WhenHome> welcomeBack{{WhenHome::Greeting, recallStoryTalk}};

}  // namespace
}  // namespace vyn
