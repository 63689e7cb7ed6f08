#pragma once

#include "game/battle/rules/battle.h"

// What a fight has earned.
namespace vyn {

// 0 for a fight that is lost, left or not over yet; else 1 to 3. A replay has its report's.
int getBattleStar(const Battle& battle);

// Both count a side's heroes, without its pets and summoned fighters.
double getTotalHarms(const Battle& battle, int teamType);
int getAliveCount(const Battle& battle, int teamType);  // with those who wait for rebirth

// The fight that a hero or a pet must win in a certain way to awaken.
struct AwakeMission {
  int tableID = 0;
  bool isPet = false;
  int goalType = 0;          // of AwakeStage3MissionType
  double challengeNums = 0;  // the monster to kill, or the damage to do
  // Only a hero's last mission of its chain counts, and a pet's second stage.
  bool isDecisive = true;
};
const Fighter* awakeFighter(const Battle& battle, const AwakeMission& mission);  // or null
bool isDoneSelfKill(const Battle& battle, const Fighter& fighter, int monsterID);
// Pets' missions are judged before heroes'.
bool getAwakeMissionResult(const Battle& battle, std::vector<AwakeMission> missions);

}  // namespace vyn
