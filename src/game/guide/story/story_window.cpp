#include "game/guide/story/story_window.h"

#include "base/names/constants.h"
#include "base/windows/tied.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {

WINDOW(StoryWindow)

void StoryWindow::willOpen(const Value& params) {
  TalkWindow::willOpen(params);
  lines_ = readStory<StoryDataTable>(params["story_id"].toInt());
  state_ = params["story_state"].toInt();
  battleID_ = params["battle_id"].toInt();
  isOpening_ = static_cast<bool>(params["is_before_story"]);
  if (isOpening_) {
    // The fight's own way out stays within reach.
    constexpr float skipRow = 90;
    const Size whole = node("touch")->contentSize();
    node("touch")->setContentSize({whole.width, whole.height - skipRow});
    return;
  }
  showBattleWindows(false);
  addBlockLayer({.color = {20, 16, 40, 110}, .closes = false});
  allowSkipping();
  onTap("skip", [this] { skip(); });
}

void StoryWindow::willClose(const Value&) {
  if (!isOpening_) {
    showBattleWindows(true);
    keepProgress();
  }
  events().send({event::STORY_COMPLETE, {{"state", state_}}});
}

void StoryWindow::keepProgress() const {
  if (battleID_ <= 0) return;
  StoryData& progress = StoryData::get();
  progress.setStoryID(battleID_, state_);
  // Saving in the middle of a stage would keep a step of the guide at which it can't resume.
  if (battleID_ == MapBattleID::STORY) progress.persist();
}

void StoryWindow::nextPlay() {
  autoPlay_.cancel();
  if (isOver_) return;
  if (pointDue_) return pauseAt(std::exchange(pointDue_, 0));
  if (next_ >= lineCount() && isOpening_) return pauseAt(lastPoint);
  if (next_ >= lineCount()) return onEnded();
  if (askNameBefore(next_, [this] { nextPlay(); })) return;
  update(lines_->ids()[next_++]);
}

void StoryWindow::update(int line) {
  const Place speaker = placeOf(lines_->position(line));
  const std::string name = speakerOf(lines_->name(line));
  showLine(withPlayerName(lines_->text(line)));
  showName(name.empty() ? Nowhere : speaker == Right ? Right : Left, name);
  setPortrait(Left, lines_->iconL(line));
  setPortrait(Right, lines_->iconR(line));
  setPortrait(Middle, lines_->iconM(line));
  highlightSpeaker(speaker);
  showExpression(speaker, lines_->face(line));

  if (speaker != Nowhere && portrait(speaker)) {
    if (lines_->trends(line) == Shakes) portrait(speaker)->run(shake(0.4, 1.5f));
    if (lines_->trends(line) == Hops) {
      portrait(speaker)->run(sequence(ease(Ease::SineOut, moveBy(0.12, {0, 28})),
                                      ease(Ease::SineIn, moveBy(0.12, {0, -28}))));
    }
  }
  if (!lines_->sound(line).empty()) playSound(lines_->sound(line));
  if (lines_->time(line) > 0)
    autoPlay_ = after(lines_->time(line) / 1000.0, [this] { nextPlay(); });
  if (isOpening_ && lines_->functions(line) <= lastPoint) pointDue_ = lines_->functions(line);
}

// A player who skips the story still chooses a name.
void StoryWindow::skip() {
  autoPlay_.cancel();
  for (size_t index = next_; index < lineCount(); ++index) {
    if (askNameBefore(index, [this] { onEnded(); })) return;
  }
  onEnded();
}

bool StoryWindow::askNameBefore(size_t index, std::function<void()> next) {
  if (lines_->functions(lines_->ids()[index]) != asksName) return false;
  if (!selfPlayer().playerName.empty() || std::exchange(hasAskedName_, true)) return false;
  const Value goOn = tied(*this, [this, next] { after(0, next); });
  openWindow("edit_player_name", {{"notClose", true}, {"callback", goOn}});
  return true;
}

void StoryWindow::pauseAt(int point) {
  setShown({{"talk", false}, {"touch", false}});
  events().send({event::STORY_COMPLETE, {{"point", point}}});
}

void StoryWindow::resumeBattleStory() {
  if (node("touch")->visible()) return;
  node("touch")->setVisible(true);
  // The fight can take the next point only after this call has returned.
  autoPlay_ = after(0, [this] { nextPlay(); });
}

void StoryWindow::endBattleStory() {
  isOver_ = true;
  setShown({{"talk", false}, {"touch", false}});
}

}  // namespace vyn
