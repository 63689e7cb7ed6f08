#pragma once

#include "base/models/model.h"

namespace vyn {

// A run of stages in which both sides keep their wounds (modes/common/wounds.h). Each stage ends
// with a box.
class March : public BaseModel {
 public:
  void onRegister() override;

  void loadMarchInfo(Done done = {});  // fails at once while the march is closed
  void restart(Done done);
  void openBox(Done done);  // of the stage that is won; the reply has rewards
  void openExtraChest(Done done);
  void reportFight(const Value& result, Done done);
  void sweep(Done done);  // the reply's award has a list for each stage

  int getCurrentStage() const { return mapInfo["passed_stage"].toInt() + 1; }
  const Value& getEnemy(int stage) const { return enemies[stage - 1]; }
  const Value& getHeroStatus() const { return heroStatus; }
  const Value& getMapInfo() const { return mapInfo; }
  const Value& getCurrentReward() const { return currentReward; }
  bool hasNews() const { return mapInfo && (stageDone || (isOpenExtraChest && !isGetExtraAward)); }

  void onLoadMarch(const Value& reply);

  // {passed_stage, stage_done, is_reborn, is_external_award, power_drink, left_restarts, sweep_to};
  // nothing until it is loaded.
  Value mapInfo;
  Value heroStatus;
  Value enemies;  // by stage: {team_name, team_level, heroes}, the last by hero id
  Value rewards;  // by stage
  Value currentReward;
  int isReborn = 0, isGetExtraAward = 0, lastDoneStage = 0;
  bool isOpenExtraChest = false, stageDone = false;

 private:
  void onUpdateMarch(const Value& reply);  // after a fight or an opened box
  void mergeProgress(const Value& reply);
  void readMapInfo();
};

}  // namespace vyn
