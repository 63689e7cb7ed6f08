#pragma once

#include "base/windows/base_scene.h"
#include "game/battle/hud/drop_boxes.h"
#include "game/battle/modes/fight.h"
#include "game/battle/view/battle_view.h"
#include "game/modes/incubus/defence_hud.h"

namespace vyn {

// The endless defence as the player sees it, from the opening words to the result. Its params:
//
//   id              a row of the incubus table
//   herosA          the bench, and supportHeros who refill it
//   partner, guard  table ids: who is defended, and the two who bring them
//   drops           what monsters carry, by their table id
//   isAwakeTwice    a trial of the second awakening: no missions, and only a win is reported
class BattleUnlimit : public BaseScene, private FightHost {
 public:
  explicit BattleUnlimit(const Value& params);
  ~BattleUnlimit() override;

  void onEnterTransitionFinish() override;
  void onExit() override;
  bool holdsPlayer() const override { return true; }
  void onCleanup() override;

  Fight& fight() const { return *fight_; }
  Battle& battle() const { return fight_->battle(); }
  Defence& defence() const { return *defence_; }
  bool isTicking() const { return hud_ && !isHeld_ && !isPaused_; }
  // One tick. One that isn't `seen` shows nothing that would be over in a moment.
  void mainLoop(bool seen = true);

 private:
  Node& node() override { return *this; }
  void startBattle() override { isHeld_ = false; }
  void pauseBattle() override { isHeld_ = true; }
  void beginRound() override;
  void clearStage() override;
  void leave(std::function<void()> left) override;

  void setupWindows();
  void init(BattleBottomWindow& bottom, BattleTopWindow& top);
  void bindControls(BattleBottomWindow& bottom, BattleTopWindow& top);
  enum class Talk { Begin, Win, Lose };
  void talk(Talk occasion, std::function<void()> then);
  void slideField(float direction, std::function<void()> then);
  void passTime(double seconds);
  void showChanges();
  void showMission(Defence::MissionNews news);

  void battleEnd();
  void unlimitResult();
  Value winParams() const;

  const Value params_;
  const int unlimitID_;
  const bool isAwakeSecond_;
  Ref<Fight> fight_;
  std::unique_ptr<Defence> defence_;
  Ref<BattleView> view_;
  Ref<DefenceHud> hud_;
  Ref<DropBoxes> drops_;
  Ref<Node> missionArea_;
  std::function<void()> left_;
  double tickShare_ = 0;
  int preloadedWave_ = -1;
  bool hasBegun_ = false, isHeld_ = true, isPaused_ = false;
};

}  // namespace vyn
