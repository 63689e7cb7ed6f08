#pragma once

#include "game/battle/hud/bottom_window.h"
#include "game/battle/hud/top_window.h"
#include "game/battle/modes/fight.h"

namespace vyn {

// Keeps the two windows of a battle in step with its fight: bars, buffs and ready skills below; the
// clock, the wave, the boss and the mission above. The scene handles the taps.
class BattleHud : public Object {
 public:
  // What "battle_bottom" is opened with.
  static Value bottomParams(const Fight& fight);
  BattleHud(const Fight& fight, BattleBottomWindow& bottom, BattleTopWindow& top);

  // Call it after each tick, and after the player has acted between two ticks.
  void update(const std::vector<BattleEvent>& events);

  BattleBottomWindow& bottom() const { return *bottom_; }
  BattleTopWindow& top() const { return *top_; }
  // The fighters that have an avatar, each with it.
  std::vector<std::pair<const Fighter*, Ref<Node>>> avatars() const;
  void showMedicine();
  void skillFired(const Fighter& fighter);  // the player has fired its energy skill

 private:
  // A fighter with an avatar, and what is shown of it.
  struct Member {
    const Fighter* fighter;
    int slot;  // 0 for the pet's place
    double hp = -1, energy = -1;
    bool isReady = false, isDead = false;
    std::vector<int> buffKinds = {};
  };
  static std::vector<Member> membersOf(const Fight& fight);
  bool isGuideBattle() const;

  void update(Member& member);
  void updateBuffs(Member& member);
  void showWave();
  void showScore();
  void showClock();
  void showNextButton();
  void findBoss();
  void updateBoss();
  void showMissions();
  void showChallenge();
  void updateMissions();

  const Fight& fight_;
  const Battle& battle_;
  Ref<BattleBottomWindow> bottom_;
  Ref<BattleTopWindow> top_;
  std::vector<Member> members_;
  std::vector<const Fighter*> team_;  // of the members
  std::optional<AwakeMission> damageMission_;
  const Fighter* boss_ = nullptr;
  double bossHp_ = -1;
  double bossHpAtFirst_ = 0;  // it may bring wounds from earlier fights
  int bossBuffs_ = 0, shownSeconds_ = -1;
};

}  // namespace vyn
