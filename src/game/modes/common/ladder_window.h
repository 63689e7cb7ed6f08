#pragma once

#include "base/windows/base_window.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// A page of stages that are climbed one after the other: their list on the left, and the chosen one
// in its place, with what can be done there. Its layout is "windows/modes/ladder" or
// "windows/modes/tower".
class LadderWindow : public BaseWindow {
 protected:
  struct Rung {
    int id = 0;
    std::string name, note;
    bool isOpen = true;
    int monster = 0;  // whose face it has
  };
  // One of the buttons "fight", "sweep", "buy" and "more"; those that aren't named are hidden.
  struct Choice {
    std::string button, caption;
    std::function<void()> act;
    bool isEnabled = true;
    int64_t price = 0;
    std::string money = "crystal";      // as that of a PriceButton
    std::optional<int64_t> owned = {};  // of money without a name
  };
  // What counts before a fight, such as the tries that are left. Stands beside its button.
  struct Fact {
    std::string picture, caption;
    Value value;
  };
  struct Panel {
    std::string name, text;
    int monster = 0;
    std::string ground;  // as in the column map_images
    std::vector<Reward> rewards = {};
    Fact fact = {};
    std::vector<Choice> choices = {};
  };
  static constexpr const char* triesIcon = "images/icon/function/arena.png";
  static Fact levelFact(int level);  // from which it is open

  virtual std::vector<Rung> rungs() const = 0;
  virtual Panel panelOf(int id) = 0;

  // Brings that stage into view; the first one for an id that isn't listed.
  void showLadder(int chosen);
  void refreshLadder();
  void refreshPanel();
  void showState() override { refreshLadder(); }
  // For stages that open one by one: `next` is the place of the first that isn't won.
  static Rung sequentialRung(int id, std::string name, int place, int next);

 private:
  void fitSheet();
  void showPlace(const std::string& ground);
  void showChoices(const std::vector<Choice>& choices);

  int chosen_ = 0, shownMonster_ = 0;
  std::string shownGround_;
};

// Items that may be won, without their numbers.
std::vector<Reward> possibleRewards(const std::vector<int>& items);

}  // namespace vyn
