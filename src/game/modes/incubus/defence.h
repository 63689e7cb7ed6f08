#pragma once

#include "engine/core/random.h"
#include "game/battle/rules/battle.h"

namespace vyn {

// The rules of the endless defence, played on a Battle that begins empty: somebody stands in the
// middle, waves come from both sides, and the player spends energy to call heroes. It shows
// nothing.
class Defence {
 public:
  static constexpr int fullEnergy = 1000, maxHeroes = 5, firstWaveTicks = 180;

  struct Setup {
    int trial = 0;
    int partner = 0;  // who is defended
    std::vector<int> guards = {};
    engine::Value drops = {};  // lists of {item_id, item_num} by the monster's table id
    int benchSize = 0;         // with the reserves
    bool hasMissions = true;
    Spot leftEntry = {};
  };
  Defence(Battle& battle, Setup setup);

  void killGuards();  // before the first tick
  // Does nothing once it is decided.
  void tick();
  std::optional<bool> isWin() const { return isWin_; }

  // -- Waves

  int wave() const { return currentTimes_ - 1; }  // that came last
  int clearedWaves() const { return std::max(currentTimes_ - 2, 0); }
  std::optional<int> nextMonsterTime() const { return nextMonsterTime_; }  // until the first
  const std::vector<FighterRecord>& nextWave() const { return nextWave_; }
  int aliveEnemies() const;
  int aliveTeamates() const;
  const Fighter& mainTarget() const { return *mainTarget_; }
  const std::vector<const Fighter*>& summoned() const { return summoned_; }
  std::vector<int> killedMonsters() const;

  // -- Summoning

  int currentEnergy() const { return currentEnergy_; }
  int currentTargetEnergy() const { return currentTargetEnergy_; }  // what a summons costs
  bool canSummonHero() const {
    return !isWin_ && currentEnergy_ >= currentTargetEnergy_ && summonCD_ <= 0;
  }
  bool isHeroMax() const { return livingHeroes().size() >= maxHeroes; }
  void summon(FighterRecord hero, Spot at);

  // -- Missions (defence_missions.cpp)

  struct Mission {
    int kind = 0;  // of UnlimtedMissions
    int seconds = 0, waves = 0, radius = 0;
    int rewardBuff = 0, punishBuff = 0;
    const Fighter* subject = nullptr;  // who has to live, or to fall
    int lastWave = 0;
    std::string text() const;
  };
  const std::optional<Mission>& mission() const { return mission_; }
  enum class MissionNews { Started, Completed, Failed };
  std::function<void(MissionNews)> onMission = [](MissionNews) {};
  // False when its row or the field doesn't allow it.
  bool startMission(int kind);

 private:
  const Fighter& spawn(FighterRecord record, Spot at, bool faceLeft);
  std::vector<const Fighter*> livingHeroes() const;
  void checkEnds();
  void passSecond();
  void checkWaves();
  void updateMonster();
  void summonMonster();
  void updateEnergyTarget();
  void updateHeroHp();
  void updateDefendGirlHp();

  void getRandomMission();
  void countCheckMission();
  void waveCheckMission();
  void endMission(bool isCompleted);

  Battle& battle_;
  const Setup setup_;
  engine::Dice dice_;
  const Fighter* mainTarget_ = nullptr;
  std::vector<const Fighter*> guards_, summoned_, monsters_;
  std::vector<FighterRecord> nextWave_;
  std::vector<int> missionWaves_;  // before which one is still to start
  std::optional<Mission> mission_;
  std::optional<int> nextMonsterTime_ = firstWaveTicks;
  std::optional<bool> isWin_;
  int count_ = 0, currentTimes_ = 1;
  int currentEnergy_ = 0, currentTargetEnergy_ = 0, summonCD_ = 0;
};

}  // namespace vyn
