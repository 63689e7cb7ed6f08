#include "game/battle/rules/stars.h"

#include "names/AwakeStage3MissionType.h"
#include "names/ChallengeType.h"

namespace vyn {
namespace {

template <class Test>
int countOnSide(const Battle& battle, int teamType, Test test) {
  return static_cast<int>(std::ranges::count_if(battle.team(teamType), test));
}

bool isDeadHero(const Fighter* fighter) { return fighter->isHero() && fighter->isDeath(); }

int starsByLosses(const Battle& battle) {
  const BattleRules& rules = battle.setup().rules;
  if (battle.outcome() != Outcome::Won) return 0;
  if (rules.isAssist) return 3;
  const int dead = rules.isStory ? countOnSide(battle, TeamType::A, &Fighter::isDeath)
                                 : countOnSide(battle, TeamType::A, isDeadHero);
  if (dead >= countOnSide(battle, TeamType::A, &Fighter::isHero)) return 0;
  if (dead == 0) return rules.rentFlag ? 2 : 3;
  return dead == 1 ? 2 : 1;
}

// How the sides compare when the time is up: by heroes standing, then by damage done.
std::pair<int, double> standingOf(const Battle& battle, int teamType) {
  if (!battle.setup().rules.isReportBattle) {
    return {getAliveCount(battle, teamType), getTotalHarms(battle, teamType)};
  }
  std::pair<int, double> standing;
  for (const Fighter* fighter : battle.team(teamType)) {
    if (fighter->isHero() && !fighter->isDeath()) ++standing.first;
    if (fighter->isHero() || fighter->isPet()) standing.second += fighter->harms;
  }
  return standing;
}

bool hasFailedChallenge(const Battle& battle) {
  const Challenge& challenge = battle.setup().challenge;
  if (const Fighter* ward = battle.protectedFighter()) return ward->isDeath();
  return challenge.type == ChallengeType::KillSteal &&
         countOnSide(battle, TeamType::A, [&](const Fighter* fighter) {
           return fighter->record().isChallengeKillSteal &&
                  fighter->killCount < challenge.killingNumber;
         }) > 0;
}

// Empty for a goal type that is unknown, or that a pet's mission can't have.
std::optional<bool> isGoalReached(const Battle& battle, const AwakeMission& mission,
                                  const Fighter& fighter) {
  switch (mission.goalType) {
    case AwakeStage3MissionType::SELF_KILL:
      return isDoneSelfKill(battle, fighter, static_cast<int>(mission.challengeNums));
    case AwakeStage3MissionType::DAMAGE_ACHIEVE:
      return fighter.harms >= mission.challengeNums;
    case AwakeStage3MissionType::ALL_ALIVE:
      return countOnSide(battle, TeamType::A, isDeadHero) == 0;
    case AwakeStage3MissionType::ALONE_KILL:
      if (mission.isPet) return {};
      return countOnSide(battle, TeamType::A, &Fighter::isHero) == 1 &&
             countOnSide(battle, TeamType::A, &Fighter::isPet) == 0;
    default:
      return {};
  }
}

}  // namespace

int getBattleStar(const Battle& battle) {
  if (battle.isReplay()) return *battle.setup().reportStar;
  if (hasFailedChallenge(battle)) return 0;
  if (const auto& deciding = battle.setup().rules.deciding;
      deciding && battle.wave() < deciding->wave) {
    return 0;
  }
  switch (battle.setup().rules.stars) {
    case StarRule::TimeoutWins:
      if (battle.isTimeOut()) return 1;
      break;
    case StarRule::TimeoutCounted:
      if (battle.isTimeOut())
        return standingOf(battle, TeamType::A) >= standingOf(battle, TeamType::B);
      break;
    case StarRule::MainRole: {
      auto hasFallen = [](const Fighter* f) { return f->isMainRole() && f->isDeath(); };
      return battle.outcome() == Outcome::Won && countOnSide(battle, TeamType::A, hasFallen) == 0
                 ? 3
                 : 0;
    }
    case StarRule::Default:
      break;
  }
  return starsByLosses(battle);
}

double getTotalHarms(const Battle& battle, int teamType) {
  double harms = 0;
  for (const Fighter* fighter : battle.team(teamType))
    harms += fighter->isHero() ? fighter->harms : 0;
  return harms;
}

int getAliveCount(const Battle& battle, int teamType) {
  return countOnSide(battle, teamType,
                     [](const Fighter* f) { return f->isHero() && !f->isDefeated(); });
}

const Fighter* awakeFighter(const Battle& battle, const AwakeMission& mission) {
  const Fighter* found = nullptr;
  for (const Fighter* fighter : battle.team(TeamType::A)) {
    if (fighter->getTableID() == mission.tableID && (mission.isPet || fighter->isHero()))
      found = fighter;
  }
  return found;
}

bool isDoneSelfKill(const Battle& battle, const Fighter& fighter, int monsterID) {
  for (int id = 1; const Fighter* other = battle.fighter(id); ++id) {
    if (other->killer == &fighter && other->getTableID() == monsterID) return true;
  }
  return false;
}

bool getAwakeMissionResult(const Battle& battle, std::vector<AwakeMission> missions) {
  std::ranges::stable_sort(missions, std::greater(), &AwakeMission::isPet);
  for (const AwakeMission& mission : missions) {
    const Fighter* fighter = awakeFighter(battle, mission);
    if (!fighter || !mission.isDecisive) continue;
    if (std::optional<bool> reached = isGoalReached(battle, mission, *fighter)) return *reached;
  }
  return false;
}

}  // namespace vyn
