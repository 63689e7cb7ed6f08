#pragma once

#include <array>

#include "base/pictures/effect.h"
#include "game/battle/hud/bottom_window.h"
#include "game/battle/hud/top_window.h"
#include "game/modes/incubus/defence.h"

namespace vyn {

// Keeps the two windows of the endless defence in step with it, and lets the player choose from the
// bench. That has five slots which reserves refill; in an awakening it is one list of everybody.
class DefenceHud : public Object {
 public:
  // `params` are the scene's.
  DefenceHud(Defence& defence, BattleBottomWindow& bottom, BattleTopWindow& top,
             const Value& params);

  void update();  // after each tick
  void showMission(Defence::MissionNews news);
  // The finger was lifted from the field: the chosen hero goes there. The point is the stage's.
  void placeChosen(Point point, double fieldScale);

  BattleTopWindow& top() const { return *top_; }

 private:
  void bindSlot(int slot);
  void showList();
  void dress(Node& avatar, int slot) const;
  void addAvatarEffect(Node& place) const;
  void showBench();
  void clickAvatar(int slot);
  void choose(int slot);
  bool refusesAsFull() const;
  void updateAvatar(int slot);
  void followCountdown();
  void followCounts();
  void followEnergy();
  void setEnergyEffect(bool visible);

  Defence& defence_;
  Ref<BattleBottomWindow> bottom_;
  Ref<BattleTopWindow> top_;
  const bool isList_;
  const std::array<Ref<SpineEffect>, 2> avatarEffects_;  // they go to the chosen hero
  Ref<SpineEffect> energyEffect_;
  std::vector<Ref<Unit>> bench_;  // by slot; empty where nobody is left
  Value standbyHeros_;
  int summonTimes_ = 0, clickedIndex_ = 0, shownCountdown_ = 0;
  bool isBright_ = false, isTipsShow_ = false;
};

}  // namespace vyn
