#pragma once

#include "base/windows/base_scene.h"
#include "game/battle/hud/battle_hud.h"
#include "game/battle/hud/drop_boxes.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/view/skill_aim.h"

namespace vyn {

// The battle as the player sees and plays it, from pushBattleScene to the result. The fight runs at
// thirty or forty-five ticks a second, whatever the frame rate, and the view interpolates between
// them. What a mode adds comes from its BattleMode, and what interrupts it from BattleScripts.
class BattleCreate : public BaseScene, private FightHost {
 public:
  explicit BattleCreate(const BattleParams& params);
  ~BattleCreate() override;
  static Ref<BattleCreate> running();  // empty when another scene is running

  void onEnter() override;
  void onEnterTransitionFinish() override;
  void onExit() override;
  bool holdsPlayer() const override { return true; }
  void onCleanup() override;

  Fight& fight() const { return *fight_; }
  BattleView& view() const { return *view_; }
  // Empty before its windows have opened, and after the fight.
  const Ref<BattleHud>& hud() const { return hud_; }

  // The fight is running: nothing holds it, and it isn't over.
  bool isTicking() const;
  // One tick. When it isn't `seen`, short effects and sounds are skipped.
  void mainLoop(bool seen = true);
  // Shows what was done to the fight between two ticks.
  void showChanges();

  void clickAvatar(const Fighter& fighter, Touch& touch);
  bool notClickAvatar = false;  // the guide forbids it
  void autoBtnClick();
  void clickNextBattle();

 private:
  Node& node() override { return *this; }
  void startBattle() override;
  void pauseBattle() override;
  void beginRound() override;
  void clearStage() override;
  void leave(std::function<void()> left) override;

  // The course of the fight
  void init();
  void passTime(double seconds);
  void refreshStop();
  void waveBegan();
  void battleEnd();
  void playStory();
  void exitBattle();
  void setupMusic();

  // The player's controls (battle_controls.cpp)
  void setupWindows();
  void bindWindows(BattleBottomWindow& bottom, BattleTopWindow& top);
  void setupButtons();
  void setupAutoButton();
  void setupSpeedButton();
  bool isPausable() const;
  bool isShowPauseBtn() const;
  void checkWindowState();
  void fireEnergySkill(const Fighter& fighter, const Aim& aim);
  void drinkMedicine(const Fighter& fighter);
  void restoreMusic();
  void recordAutoStatus();

  Ref<Fight> fight_;
  std::shared_ptr<const Battle> shown_;  // outlives its view
  Ref<BattleView> view_;
  Ref<SkillAim> aim_;
  Ref<BattleHud> hud_;
  Ref<DropBoxes> drops_;
  std::vector<Ref<BattleScript>> scripts_;
  std::function<void()> left_;

  double tickShare_ = 0;  // of the way to the next tick
  // A story or a guide holds the fight, the player has paused it, or it is over.
  bool isHeld_ = true, isPaused_ = false, isEnd_ = false;
  bool hasBegun_ = false, isMusicLowered_ = false;
  std::string keptMusic_;  // of the previous screen; it goes on as the fight begins
};

// The speed that the player has chosen, 1 or 1.5. It stays from one battle to the next.
float& battleTimeScale();

}  // namespace vyn
