#pragma once

#include "game/guide/story/talk_window.h"
#include "game/modes/common/dialogue_table.h"

namespace vyn {

// Plays a dialogue, with its choices. A mode derives its window from it, with the layout
// windows/dream_world/story/main. Its params:
//
//   dialogueID   without a line, it is over at once
//   showBG       over a picture of its own
//   callback     at the end, with result()
class DialogueWindow : public TalkWindow {
 public:
  explicit DialogueWindow(const ChoiceTalkTable& lines) : lines_(lines) {}
  void willOpen(const Value& params) override;
  void willClose(const Value&) override;
  void nextPlay() override;

 protected:
  // An option was tapped. Without an answer to wait for, it is played at once.
  virtual void choose(int option) { play(option); }
  void play(int line);
  virtual void finished() {}  // before the callback
  virtual Value result() const { return {}; }

  const std::vector<int>& playedLines() const { return played_; }

 private:
  void tap();
  void update();
  void onEffectEnded();
  void playSpeak();

  const ChoiceTalkTable& lines_;
  Value callback_;
  int line_ = 0;  // the one that is shown; once that waits for a tap, the next
  std::vector<int> played_;
  Ref<Node> effect_;  // while it plays
  bool takesTaps_ = false;
};

}  // namespace vyn
