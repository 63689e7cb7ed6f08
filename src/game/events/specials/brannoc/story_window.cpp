#include "game/events/specials/brannoc/brannoc_festival.h"
#include "game/events/specials/brannoc/fair_tables.h"
#include "game/guide/story/story_tables.h"
#include "game/guide/story/talk_window.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "brannoc_story": what happens at a stop. A wrong choice fails the event, and a fight begins where
// a line says so. Params: `story`, the `line` to begin with, and a `callback` that gets, at the
// end, whether it went well. After a fight that was won it goes on with a later line.
class BrannocStoryWindow : public TalkWindow {
  void willOpen(const Value& params) override {
    TalkWindow::willOpen(params);
    storyID_ = params["story"].toInt();
    story_ = readStory<ActivityBrannocStoryTable>(storyID_);
    next_ = params["line"].toInt(1);
    hasWonFight_ = next_ > 1;
    callback_ = params["callback"];
    node("ground")->add(make<Sprite>()).setName("picture");
    addBlockLayer({.color = {20, 16, 40, 110}, .closes = false});
    Button& leave = contentView()->add(make<Button>());
    leave.setStyle("close");
    leave.setName("close");
    leave.setPosition(1226, 606);
    onTap(leave, [this] { close(); });
  }

  // A player who leaves before the end finds the event as it was, unless it is already decided.
  void didClose(const Value&) override {
    if (isOver_ || hasFailed_ || hasWonFight_) callback_(!hasFailed_);
  }

  // Without a line that follows, it is over.
  void nextPlay() override {
    goOn_.cancel();
    if (battle_ > 0) return fair_.fight(battle_, storyID_, next_);
    if (!node("mid")->children().empty()) return;
    isOver_ = !story_ || !story_->has(next_);
    if (isOver_) return close();
    play(next_);
  }

  void play(int row) {
    hasFailed_ = hasFailed_ || story_->isFalse(row) != 0;
    battle_ = story_->battleId(row);
    next_ = story_->nextId(row);
    const Place side = placeOf(story_->position(row));
    showLine(withPlayerName(story_->dialog(row)));
    showName(side, speakerOf(story_->name(row)));
    const Ref<Node> speaker = setPortrait(side, story_->img(row));
    highlightSpeaker(side);
    showExpression(side, tables::schoolStoryExpression->expression(story_->expression(row)));
    if (speaker && story_->trends(row) == 1) {
      speaker->run(sequence(moveBy(0.12, {0, 26}), moveBy(0.12, {0, -26})));
    }
    if (const std::string& ground = story_->bg(row); !ground.empty()) {
      node("ground")->find("picture").as<Sprite>()->setPicture(ground);
    }
    offerChoices(story_->chooseIds(row));
    if (story_->time(row) > 0) goOn_ = after(story_->time(row), [this] { nextPlay(); });
  }

  void offerChoices(const std::vector<int>& choices) {
    node("more")->setVisible(choices.empty());
    std::vector<std::string> captions;
    for (int row : choices) captions.push_back(story_->choose(row));
    offer(captions, [this, choices](size_t choice) {
      const int row = choices[choice];
      offer({}, {});
      hasFailed_ = hasFailed_ || story_->isFalse(row) != 0;
      next_ = story_->nextId(row);
      nextPlay();
    });
  }

  BrannocFestival& fair_ = model<BrannocFestival>();
  std::unique_ptr<const ActivityBrannocStoryTable> story_;
  Value callback_;
  Timer goOn_;
  int storyID_ = 0, next_ = 1, battle_ = 0;
  bool hasFailed_ = false, hasWonFight_ = false, isOver_ = false;
};
WINDOW(BrannocStoryWindow)

}  // namespace
}  // namespace vyn
