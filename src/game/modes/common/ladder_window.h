#pragma once

#include "base/windows/base_window.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// A page of stages that are climbed one after the other: their list on the left, and on the right
// the chosen one with what can be done there. Its layout is "windows/modes/ladder".
class LadderWindow : public BaseWindow {
 protected:
  struct Rung {
    int id = 0;
    std::string name, note;
    bool isOpen = true;
  };
  // One of the buttons "fight", "sweep", "buy" and "more"; those that aren't named are hidden.
  struct Choice {
    std::string button, caption;
    std::function<void()> act;
    bool isEnabled = true;
    int64_t price = 0;  // in crystals
  };
  struct Panel {
    std::string name, text;
    int monster = 0;
    std::vector<Reward> rewards = {};
    std::string status = {};
    std::vector<Choice> choices = {};
  };
  virtual std::vector<Rung> rungs() const = 0;
  virtual Panel panelOf(int id) = 0;

  // Brings that stage into view; the first one for an id that isn't listed.
  void showLadder(int chosen);
  void refreshLadder();
  void refreshPanel();
  void showState() override { refreshLadder(); }
  // For stages that open one by one: `next` is the place of the first that isn't won.
  static Rung rungOfClimb(int id, std::string name, int place, int next);

 private:
  int chosen_ = 0, shownMonster_ = 0;
};

// Items that may be won, without their numbers.
std::vector<Reward> possibleRewards(const std::vector<int>& items);

}  // namespace vyn
