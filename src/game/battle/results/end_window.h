#pragma once

#include "base/windows/base_window.h"
#include "game/battle/results/end_traits.h"

namespace vyn {

// What "battle_win" and "battle_lose" share: a banner under a title, and the buttons that lead
// back, to the table of the damage and into a replay. Neither closes itself: each sends
// BATTLE_END_BACK_TO_MAIN, and the fight does the rest. Their common params:
//
//   fighterA, petA, fighterB, petB   lists of FighterHandle, the player's side first
//   campaignID, campaignType
//   allParams                        of a replay that can be watched again
class BattleEndWindow : public BaseWindow {
 public:
  void clickReturnButton();

 protected:
  // Swaps the sides of params_ for one who has fought as side B, which is location 0.
  void putOwnSideFirst(const Value& location);
  const EndTraits& traits() const { return endTraitsOf(params_["campaignType"].toInt()); }

  // `kind` is "win" or "lose". The light plays by itself; returns the ornament of the title.
  Ref<class SpineEffect> addEffects(const std::string& kind);
  // Comes in, and then goes on for as long as the window is there.
  void addLastingEffect(const std::string& name, Node& place);
  void backgroundAction(double growing, double bandsWait, double bandsSlide);
  void popTitle(std::string_view name);

  // Hidden and disabled, until they are shown and then enabled.
  void setUpButtons(bool hasData);
  void showButtons(double seconds);
  void enableButtons();
  virtual void onReturnButton() { clickReturnButton(); }

  static void fadeInAll(Node& node, double seconds);

  Value params_;

 private:
  void showData();
  bool canReplay() const;
  void replay();

  std::vector<Ref<Node>> buttons_;
};

}  // namespace vyn
