#pragma once

#include "game/events/festivals/all_night/all_night.h"
#include "game/events/festivals/all_night/gacha/gacha_tables.h"
#include "game/ui/window.h"

namespace vyn {

// The machine's animation for what was won: a ball in the colour of the best of it. The first
// purple prize has one of its own.
std::string ballFor(const Value& awards, const LanternPrizeTable& table,
                    const std::vector<int>& purple);

// What both lantern machines share: the prizes in two tiers, and the ball that a draw brings.
class LanternMachineWindow : public BaseWindow {
 public:
  bool mayShowState() const override { return !isPlaying_; }
  void willClose(const Value&) override { showWon(); }  // of a draw whose ball is still rolling

 protected:
  struct Look {
    std::string effect;
    EcoSlot coin;
    const char* rule;
    const char* ruleTitle;
  };
  void build(const Look& look);

  struct Tier {
    std::string title;
    std::vector<int> rows;
    size_t left;  // those after them were drawn, and are grey
  };
  // With `appears`, the prizes come in one after the other.
  void showPrizes(const LanternPrizeTable& table, const Tier& purple, const Tier& blue,
                  bool appears);

  bool isPlaying() const { return isPlaying_; }
  // The machine gives its ball, and then what was won is shown.
  void play(const Value& awards, const LanternPrizeTable& table, const std::vector<int>& purple);

  AllNight& night_ = model<AllNight>();

 private:
  void showWon();

  Ref<SpineEffect> machine_;
  Value won_;
  bool isPlaying_ = false;
};

}  // namespace vyn
