#pragma once

#include <array>

#include "base/windows/base_window.h"

namespace vyn {

// What all windows with talking characters share: up to three portraits behind a box with the line,
// the speaker's name on one of its sides, and a tap that leads on. Its layout is
// windows/story/talk.
class TalkWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void didOpen(const Value&) override { nextPlay(); }
  bool outlastsEvents() const override { return true; }
  bool holdsPlayer() const override { return true; }

  virtual void nextPlay() = 0;
  void onEnded() { close(); }

 protected:
  enum Place { Left, Right, Middle, Nowhere };
  // Of the `position` of story files.
  static Place placeOf(int position);

  void showLine(const std::string& line);
  // In the box of that side; both boxes are hidden for any other place.
  void showName(Place side, const std::string& name);
  // One that stands there already stays. An empty path takes it away.
  Ref<Node> setPortrait(Place place, const std::string& path);
  const Ref<Node>& portrait(Place place) const { return portraits_[place].node; }
  // The others step back into the shade.
  void highlightSpeaker(Place speaker);
  void showExpression(Place speaker, const std::string& effect);
  void allowSkipping();
  // Buttons to choose from, in place of those before. They stay until the next call.
  void offer(const std::vector<std::string>& captions, std::function<void(size_t choice)> chosen);
  // The battle's own windows make way.
  static void showBattleWindows(bool shown);

  // A single blank for a player who has none yet.
  static std::string getPlayerName();
  // A name that holds "=playername=" is the player's; in a line each of them is.
  static std::string speakerOf(const std::string& name);
  static std::string withPlayerName(std::string line);

 private:
  struct Portrait {
    std::string path;
    Ref<Node> node;
  };
  std::array<Portrait, 3> portraits_;
  Ref<Node> expression_;
};

}  // namespace vyn
