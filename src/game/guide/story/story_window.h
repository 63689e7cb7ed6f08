#pragma once

#include "game/guide/story/story_tables.h"
#include "game/guide/story/talk_window.h"

namespace vyn {

// The window "story" tells the story `story_id`, a line with each tap. As it closes it sends
// STORY_COMPLETE with its `story_state` as `state`. With a `battle_id` that counts as progress.
//
// With `is_before_story` it accompanies the opening fight and stays open all through it: after a
// line whose `functions` is 1 to 7 it steps aside and sends STORY_COMPLETE with that `point`.
//
// A line's `trends` moves the speaker, its `expression` is the path of an effect, and with a `time`
// in milliseconds it goes on by itself.
class StoryWindow : public TalkWindow {
 public:
  // The last point at which the opening fight goes on.
  static constexpr int lastPoint = 7;

  void willOpen(const Value& params) override;
  void willClose(const Value& params) override;
  void nextPlay() override;

  void resumeBattleStory();
  // Ends the story: nothing more is shown.
  void endBattleStory();

 private:
  static constexpr int asksName = 8;  // of `functions`: the player is asked before the line
  enum Trend { Shakes = 1, Hops };

  void update(int line);
  void pauseAt(int point);
  void skip();
  bool askNameBefore(size_t index, std::function<void()> next);
  void keepProgress() const;
  size_t lineCount() const { return lines_ ? lines_->getDialogNum() : 0; }

  std::unique_ptr<const StoryDataTable> lines_;
  size_t next_ = 0;
  int state_ = 0, battleID_ = 0;
  int pointDue_ = 0;  // follows the line that is shown
  bool isOpening_ = false, isOver_ = false, hasAskedName_ = false;
  Timer autoPlay_;
};

}  // namespace vyn
