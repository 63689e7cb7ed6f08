#include "base/tables/hero.h"
#include "base/text/format.h"
#include "game/modes/incubus/defence.h"
#include "game/modes/incubus/incubus_tables.h"
#include "names/UnlimtedMissions.h"

// What the player is asked for between waves. All of side A is rewarded, or punished, with a buff.
namespace vyn {

using MissionKind = UnlimtedMissions;

std::string Defence::Mission::text() const {
  const std::string& pattern = tables::incubusMissionTable->taskDesc(kind);
  if (kind != MissionKind::AssignHeroAlive) return format(pattern, seconds, waves);
  return format(pattern, tables::hero->name(subject->getTableID()), lastWave);
}

void Defence::getRandomMission() {
  std::vector<int> kinds{MissionKind::LimitedKillWave, MissionKind::AssignHeroAlive,
                         MissionKind::BanIncreaseHero};
  dice_.shuffle(kinds);
  for (int kind : kinds) {
    if (startMission(kind)) return;
  }
}

bool Defence::startMission(int kind) {
  const IncubusMissionTable& table = *tables::incubusMissionTable;
  auto anyPlace = [this](const auto& list) {
    return list.empty() ? 0 : dice_.whole(1, static_cast<int>(list.size()));
  };
  auto anyOf = [&](const auto& list) { return nth(list, anyPlace(list)); };

  Mission mission{.kind = kind,
                  .seconds = nth(table.taskTime(kind), 1),
                  .rewardBuff = anyOf(tables::incubusTable->rewardBuffs(setup_.trial)),
                  .punishBuff = anyOf(tables::incubusTable->punishBuffs(setup_.trial))};
  if (kind == MissionKind::LimitedKillWave) {
    const int place = anyPlace(table.taskNum(kind));
    mission.waves = nth(table.taskNum(kind), place);
    mission.seconds = nth(table.taskTime(kind), place);
  } else if (kind == MissionKind::AssignHeroAlive) {
    std::vector<const Fighter*> candidates = livingHeroes();
    std::erase_if(candidates, [](const Fighter* hero) { return hero->isAffected(); });
    if (candidates.empty()) return false;
    mission.subject = anyOf(candidates);
    const int wavesAfter = tables::incubusMonsterTable->waveCount(setup_.trial) - currentTimes_;
    mission.waves = std::min(anyOf(table.taskNum(kind)), wavesAfter);
    mission.lastWave = currentTimes_ + mission.waves;
  } else if (kind == MissionKind::BanIncreaseHero) {
    mission.seconds = anyOf(table.taskTime(kind));
  } else if (kind == MissionKind::BanArrivalArea) {
    mission.radius = table.radius(kind);
  }
  const int goal = kind == MissionKind::AssignHeroAlive ? mission.waves : mission.seconds;
  if (goal <= 0 || mission.rewardBuff == 0 || mission.punishBuff == 0) return false;
  mission_ = mission;
  onMission(MissionNews::Started);
  return true;
}

void Defence::countCheckMission() {
  if (!mission_) return;
  const bool hasFallen = mission_->subject && mission_->subject->isDeath();
  if (mission_->kind == MissionKind::AssignHeroAlive) {
    if (hasFallen) endMission(false);
    return;
  }
  const bool isTimeUp = --mission_->seconds <= 0;
  if (mission_->kind == MissionKind::LimitedKillTarget) {
    if (hasFallen || isTimeUp) endMission(hasFallen || !mission_->subject);
  } else if (mission_->kind == MissionKind::BanArrivalArea) {
    const Fighter* nearest = battle_.getNearestTarget(*mainTarget_);
    const bool hasArrived = nearest && nearest->distanceTo(*mainTarget_) <= mission_->radius;
    if (hasArrived || isTimeUp) endMission(!hasArrived);
  } else if (isTimeUp) {
    endMission(mission_->kind == MissionKind::BanIncreaseHero);
  }
}

void Defence::waveCheckMission() {
  if (mission_ && mission_->waves > 0 && --mission_->waves == 0) endMission(true);
}

void Defence::endMission(bool isCompleted) {
  const int buff = isCompleted ? mission_->rewardBuff : mission_->punishBuff;
  mission_.reset();
  for (const Fighter* mate : battle_.team(TeamType::A)) {
    if (mate->isTargetable()) battle_.addBuffs(*mate, {buff}, *mainTarget_);
  }
  onMission(isCompleted ? MissionNews::Completed : MissionNews::Failed);
}

}  // namespace vyn
