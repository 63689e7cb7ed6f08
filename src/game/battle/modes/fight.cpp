#include "game/battle/modes/fight.h"

#include "base/data/lists.h"
#include "base/models/events.h"
#include "base/time/server_time.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/modes/battle_traits.h"
#include "game/battle/modes/fight_setup.h"
#include "game/battle/rules/report.h"
#include "game/state/attributes/battle_context.h"
#include "game/state/hero/unit.h"
#include "names/BattleType.h"
#include "names/event.h"

namespace vyn {

const BattleMode& battleModeOf(int campaignType) {
  static const BattleMode plain;
  const BattleMode* found = &plain;
  for (const BattleMode& mode : Registered<BattleMode>::all()) {
    if (isInTable(mode.types, campaignType)) return mode;
    if (mode.types.empty()) found = &mode;
  }
  return *found;
}

Fight::Fight(BattleParams given, bool isHidden)
    : params(std::move(given)), allParams(Value::record()), isHidden_(isHidden) {
  // For modes that send the server only the result, which counts for the day of the fight's start.
  params.set("begun", serverTime().getServerTime());
  if (isReplayReport()) {
    if (!params.has("report")) params.set("report", battleContext().reportData);
    allParams = params;
  }
  if (!traits().takesAssist) {
    for (const char* key : {"isAssist", "assistID", "isPartnerdrop"}) params.remove(key);
  }
  if (!isHidden_) rewards.begin(params);
}

bool Fight::begin() {
  std::optional<BattleSetup> setup = setupOf(*this);
  if (!setup) return false;
  battle_ = std::make_shared<Battle>(std::move(*setup), !isHidden_);
  report_ = {};
  if (host_) host_->beginRound();
  return true;
}

const BattleMode& Fight::mode() const { return battleModeOf(campaignType()); }
const BattleTraits& Fight::traits() const { return traitsOf(campaignType()); }

bool Fight::isReplayReport() const {
  return !isHidden_ && params["battleType"].toInt() == BattleType::ReplayReport;
}

Value Fight::heroes(int teamType) const {
  const Value& side = params[teamType == TeamType::A ? "herosA" : "herosB"];
  if (side.isRecord()) return side["team" + std::to_string(round())];
  if (teamType == TeamType::A) return side;
  return side[battle_ && !traits().repeatsFirstWave ? battle_->wave() - 1 : 0];
}

Value Fight::pets(int teamType) const {
  const Value& side = params[teamType == TeamType::A ? "herosA" : "herosB"];
  const Value& given = params[teamType == TeamType::A ? "petsA" : "petsB"];
  const bool areGiven = !side.isRecord() || (isHidden_ && round() == 1);
  return areGiven ? given : side["pet" + std::to_string(round())];
}

std::vector<AwakeMission> Fight::awakeMissions() const {
  std::vector<AwakeMission> missions;
  auto add = [&](bool isPet, const Value& unit, int missionID, int goalType) {
    if (!unit.as<Unit>()) return;
    AwakeMission mission{unit.as<Unit>()->getTableID(), isPet, goalType};
    for (const AwakeMissionSource& source : Registered<AwakeMissionSource>::all()) {
      mission.challengeNums = source.challengeNums(missionID);
      mission.isDecisive = source.sufMissionID(missionID) == 0;
    }
    if (isPet) mission.isDecisive = params["awakeStage"].toInt() == 2;
    missions.push_back(mission);
  };
  if (params["isAwakeCampaign"]) {
    add(false, params["awakeHero"], params["awakeMissionID"].toInt(),
        params["awakeMissionGoalType"].toInt());
  }
  if (params["isPetAwakeCampaign"]) {
    add(true, params["awakePet"], params["petAwakeMissionID"].toInt(),
        params["petAwakeMissionGoalType"].toInt());
  }
  return missions;
}

Battle& Fight::battle() const {
  if (!battle_) throw Error("the fight hasn't begun");
  return *battle_;
}

int Fight::getBattleStar() const {
  const int star = vyn::getBattleStar(battle());
  return adjustStars ? adjustStars(star) : star;
}

bool Fight::getAwakeMissionResult() const {
  return vyn::getAwakeMissionResult(battle(), awakeMissions());
}

const Value& Fight::report() {
  if (!report_) report_ = vyn::writeReport(battle()).set("star", getBattleStar());
  return report_;
}

std::string Fight::writeReport() { return toJson(report()); }

bool Fight::isInPetsPlace(const Fighter& fighter) const {
  return fighter.isPet() || (fighter.isMainRole() && !battle().setup().rules.isArena);
}

Value Fight::fighters(int teamType, int summonType) const {
  Value list = Value::list();
  for (const Fighter* fighter : battle().team(teamType)) {
    const int listedAs =
        isInPetsPlace(*fighter) ? int{summonMonsterType::Pet} : fighter->getSummonType();
    if (listedAs == summonType) list.add(make<FighterHandle>(battle_, *fighter));
  }
  return list;
}

void Fight::nextRound() {
  if (!host_) return;
  roundStars_.push_back(getBattleStar());
  roundReports_.add(report());
  if (!begin()) leave();
}

void Fight::pauseBattle() {
  if (host_) host_->pauseBattle();
}

void Fight::startBattle() {
  if (host_) host_->startBattle();
}

void Fight::after(double seconds, std::function<void()> step) {
  if (host_) scheduler().once(seconds, host_->node(), std::move(step));
}

void Fight::clearStage() {
  if (host_) host_->clearStage();
}

void Fight::leave(std::function<void()> left) {
  if (FightHost* host = std::exchange(host_, nullptr)) host->leave(std::move(left));
  rewards.showRest();
}

void Fight::reportCreated(const Value& response) {
  if (!host_ || std::exchange(isReported_, true)) return;
  dispatchEvent(event::BATTLE_REPORT_CREATE, {{"response", response}});
}

}  // namespace vyn
