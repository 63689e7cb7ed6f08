#include "game/arenas/region/region_arena.h"

#include "base/console.h"
#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "names/RegionArenaMode.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(RegionArena)

static const OnPush regionLoginPart{
    Push::LoginPart, mid::REGION_GET_ARENA_INFO,
    [](const Value& info) { model<RegionArena>().onGetRegionArenaInfo_(info); }};

void RegionArena::onRegister() { console("on registering RegionArena"); }

void RegionArena::onGetRegionArenaInfo_(const Value& info) {
  constexpr std::pair<int RegionArena::*, const char*> numbers[] = {
      {&RegionArena::dailyFightTimes, "daily_fight"},
      {&RegionArena::arenaSection, "index"},
      {&RegionArena::winTimes, "win_times"},
      {&RegionArena::totalFightTimes, "total_fight"},
      {&RegionArena::comboWinTimes, "keep_win_times"},
      {&RegionArena::kingPoint, "point"},
      {&RegionArena::arenaStar, "star"},
      {&RegionArena::total, "total"},
      {&RegionArena::myRank, "my_rank"},
      {&RegionArena::seasonCount, "count"},
      {&RegionArena::dayCount, "day_count"}};
  for (const auto& [field, key] : numbers) this->*field = info[key].toInt();
  applyDefence(info);
  missions = info["missions"];
  missionTime = info["mission_time"].integer();
  awards = info["awards"];
  for (size_t kind = 0; kind < exchangeTimes.size(); ++kind) {
    exchangeTimes[kind] = info["exchange_times_" + std::to_string(kind + 1)].toInt();
  }
  changed();
}

void RegionArena::applyDefence(const Value& reply) {
  defenceFormation = reply["defence_formation"];
  pet_id = reply["pet_id"].integer();
}

void RegionArena::send(int mid, const Value& params, Done done) {
  ask(mid, params ? params : Value::record()).then(done);
}

void RegionArena::getRegionArenaInfo(Done done) {
  ask(mid::GET_REARENA_INFO)
      .onOk([this](const Value& reply) { onGetRegionArenaInfo_(reply); })
      .then({*this, [this, done](int code, const Value& reply) {
               update(isClose, reply["is_close"]);  // a refusal has it too
               done(code, reply);
             }});
}

void RegionArena::saveArenaDefendceFormation(const Value& params, Done done) {
  ask(mid::REARENA_MODIFY_DEFENCE, params)
      .onOk([this](const Value& reply) { applyDefence(reply); })
      .then(done);
}

void RegionArena::getRankInfo(Value params, Done done) {
  send(mid::REARENA_LOAD_RANKS, params.set("index", arenaSection), done);
}

void RegionArena::getBattleScoresInfo(Done done) { send(mid::GET_REARENA_PARTNERS, {}, done); }

void RegionArena::matchEnemy(bool isPractice, Done done) {
  send(mid::REARENA_MATCH_ENEMY, {{"is_practice", isPractice}}, done);
}

void RegionArena::startFight(std::optional<int> mode, Done done) {
  send(mid::REARENA_START_FIGHT, {}, {*this, [this, mode, done](int code, const Value& reply) {
                                        if (mode && mode != RegionArenaMode::PRACTISE) {
                                          ++dailyFightTimes;
                                        }
                                        dispatchEvent(event::UPDATE_REGION_TIMES);
                                        changed();
                                        done(code, reply);
                                      }});
}

void RegionArena::fight(const Value& params, Done done) { send(mid::REARENA_FIGHT, params, done); }

void RegionArena::fightResult(const Value& params, Done done) {
  send(mid::REARENA_END_FIGHT, params, done);
}

void RegionArena::getFightReports(Done done) { send(mid::REARENA_FIGHT_RECORDS, {}, done); }

void RegionArena::getFightReport(const Value& params, Done done) {
  send(mid::REARENA_FIGHT_REPORT, params, done);
}

void RegionArena::giveUpRegionMission(const Value& params, Done done) {
  send(mid::GIVE_UP_REGION_MISSION, params, done);
}

void RegionArena::getMissionAwards(const Value& params, Done done) {
  send(mid::GET_MISSION_AWARD, params, done);
}

void RegionArena::getExchangeAwards(const Value& params, Done done) {
  ask(mid::GET_EXCHANGE_AWARD, params)
      .onOk([this, type = params["exchange_type"].toInt()](const Value& reply) {
        applyBoost(type, reply["award"]);
      })
      .then(done);
}

void RegionArena::applyBoost(int type, const Value& award) {
  if (award.empty() || type < 1 || type > RegionExchangeTable::Kinds) return;
  size_t place = 0;
  while (place < awards.size() && awards[place]["table_id"] != award["table_id"]) ++place;
  if (place < awards.size()) {
    awards.edit(place) = award;
  } else {
    awards.add(award);
  }
  ++exchangeTimes[static_cast<size_t>(type - 1)];
}

int RegionArena::getRankPercent() const {
  return total <= 0 ? 100 : static_cast<int>((int64_t{myRank} * 100 + total - 1) / total);
}

int RegionArena::fightsLeft() const {
  return std::max(tables::misc->regionTimesLeft - dailyFightTimes, 0);
}

bool RegionArena::hasMissionReward() const {
  return std::ranges::any_of(missions, [](const Value& mission) {
    return mission["count"].toInt() >=
           tables::regionMission->taskNum(mission["mission_id"].toInt());
  });
}

}  // namespace vyn
