#pragma once

#include <set>

#include "base/windows/base_scene.h"
#include "game/battle/hud/battle_hud.h"
#include "game/battle/hud/drop_boxes.h"
#include "game/battle/view/skill_aim.h"

namespace vyn {

// The first fight of a new player, with heroes who are only lent: `herosA` are their table ids, and
// `herosB` those of the enemies, by wave. It stops whenever a hero's energy is full for the first
// time, to teach its skill, and the window "story" speaks in between. It has no result; at its end,
// or when it is skipped, the player is at home.
class BattleStoryScene : public BaseScene, private FightHost {
 public:
  explicit BattleStoryScene(const Value& params);
  ~BattleStoryScene() override;

  void onEnter() override;
  void onEnterTransitionFinish() override;
  void onExit() override;
  bool holdsPlayer() const override { return true; }

  const Battle& battle() const { return fight_->battle(); }
  bool isTicking() const { return hud_ && isRunning_ && !aim_->caster(); }
  // The hero whose avatar the player is asked to touch; null for none.
  const Fighter* prompted() const { return prompted_; }
  const Fighter* getOrrick() const;  // at whom the player learns to aim

 private:
  Node& node() override { return *this; }
  void startBattle() override;
  void pauseBattle() override;
  void beginRound() override;
  void clearStage() override { view_->clearFormation(); }
  void leave(std::function<void()>) override { finishBattle_(); }

  Node& avatarPanel() const { return *hud_->bottom().contentView(); }  // hidden while people talk
  void setupWindows();
  void setupButtons();
  void addSkipButton();
  void passTime(double seconds);
  void showChanges();
  void beginWave();
  void endBattle();
  void finishSoon();
  void finishBattle_();

  // The story
  void openStory();
  void reachPoint(int point);
  bool handOverToStory();
  void afterEnergySkill(const Fighter& fighter);
  bool endStory();

  // Teaching
  void checkUIEffect();
  void showPrompt(const Fighter& hero, int slot);
  void hidePrompts(const Fighter& hero);
  void clickAvatar(const Fighter& hero, Touch& touch);
  void fire(const Fighter& hero, const Aim& aim);

  Ref<Fight> fight_;
  std::shared_ptr<const Battle> shown_;  // outlives its view
  Ref<BattleView> view_;
  Ref<SkillAim> aim_;
  Ref<BattleHud> hud_;
  Ref<DropBoxes> drops_;

  double tickShare_ = 0;
  bool isRunning_ = false, isBattleEnded_ = false, isFinished_ = false;
  // For whom the fight has stopped once, and those of them whose prompt is still to come.
  std::set<const Fighter*> isPlaySkill_, playGuide_;
  const Fighter* prompted_ = nullptr;
};

}  // namespace vyn
