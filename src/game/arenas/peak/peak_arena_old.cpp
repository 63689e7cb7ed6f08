#include "game/arenas/peak/peak_arena_old.h"

#include "base/time/minute_clock.h"
#include "base/time/server_time.h"
#include "game/arenas/common/opponent_team.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"

namespace vyn {

MODEL(PeakArenaOld)

void addTeamTexts(Value& params, const PeakTeams& teams) {
  for (int round = 1; const PeakTeam& team : teams) {
    params.set(format("team%d", round), team.heroIDs()).set(format("pet%d", round), team.petID());
    ++round;
  }
}

void PeakArenaOld::applyInfo(const Value& reply) {
  update(matches, reply["matches"]);
  const Value& own = reply["self_info"];
  if (!own) return;
  point = own["score"].toInt();
  leftTimes = own["challenge_times"].toInt();
  buyTimes = own["buy_times"].toInt();
  revengeList = reply["enemies"];
  myRank = reply["rank"].toInt();
  setCooldown(own["left_time"].toInt());
  teams = formatTeamHeros(heroGroupsOf(own), selfPlayer().playerID);
  pets = formatTeamHeros(petGroupsOf(own), selfPlayer().playerID, true);
}

void PeakArenaOld::setCooldown(int seconds) {
  cooldownEnd_ = serverTime().getServerTime() + std::max(seconds, 0);
  countdown_.cancel();
  if (seconds <= 0) return;
  countdown_ = scheduler().every(1, *this, [this] {
    if (cooldownLeft() > 0) return;
    setCooldown(0);
    changed();
  });
}

int64_t PeakArenaOld::cooldownLeft() const {
  return std::max<int64_t>(cooldownEnd_ - serverTime().getServerTime(), 0);
}

std::string PeakArenaOld::getCoolTimeStr() const { return minuteClock(cooldownLeft()); }

Value PeakArenaOld::heroGroupsOf(const Value& record) {
  return Value::list({record["team1"], record["team2"], record["team3"]});
}

Value PeakArenaOld::petGroupsOf(const Value& record) {
  const auto group = [&record](const char* key) { return Value::list().add(record[key]); };
  return Value::list({group("pet1"), group("pet2"), group("pet3")});
}

Value PeakArenaOld::formatTeamHeros(const Value& groups, int64_t playerID, bool isPet,
                                    int conquerLev) {
  const auto unitOf = [&](const Value& record) {
    const Ref<Unit> unit =
        isPet ? Ref<Unit>(opponentPet(record))
              : opponentHero(record, {.keepsBookShelf = true, .conquerLev = conquerLev});
    unit->setPlayerID(playerID);
    return Value(unit);
  };
  Value made = Value::list();
  for (int round = 0; round < maxRounds; ++round) {
    Value group = groups[round].isRecord() ? Value::record() : Value::list();
    for (const Value& record : groups[round]) {
      if (record.has("table_id")) group.add(unitOf(record));
    }
    for (const auto& [key, record] : groups[round].fields()) {
      if (record.has("table_id")) group.set(key, unitOf(record));
    }
    made.add(group);
  }
  return made;
}

void PeakArenaOld::loadPeakArena(Done done) {
  ask(mid::OLD_PEAK_LOAD_INFO).onOk([this](const Value& reply) { applyInfo(reply); }).then(done);
}

void PeakArenaOld::refreshEnemies(Done done) {
  ask(mid::OLD_PEAK_MATCH_ENEMIES).onOk([this](const Value& reply) { matches = reply; }).then(done);
}

void PeakArenaOld::getPeakInfo(Done done, const Value& params) {
  ask(mid::OLD_PEAK_GET_RANK_INFO, params).then(done);
}

void PeakArenaOld::buyChallengeTimes(Done done) {
  ask(mid::OLD_PEAK_BUY_TIMES)
      .onOk([this](const Value&) {
        leftTimes = boughtTimes;
        setCooldown(0);
      })
      .then(done);
}

void PeakArenaOld::resetCoolTime(Done done) {
  ask(mid::OLD_PEAK_RESET_TIMES).onOk([this](const Value&) { setCooldown(0); }).then(done);
}

void PeakArenaOld::changeTeam(const Value& params, Done done) {
  ask(mid::OLD_PEAK_CHANGE_TEAMS, params).then(done);
}

void PeakArenaOld::refreshDefenseTeam(const Value& heroGroups, const Value& petGroups, Done done) {
  Value params;
  addTeamTexts(params, peakTeamsOf(heroGroups, petGroups));
  changeTeam(params, done.after(*this, [=, this] {
    setTeams(heroGroups);
    setPets(petGroups);
    changed();
  }));
}

void PeakArenaOld::getPeakRecords(Done done) {
  ask(mid::OLD_PEAK_GET_RECORDS).onOk([this](const Value& reply) { records = reply; }).then(done);
}

void PeakArenaOld::getPeakReports(const Value& params, Done done) {
  ask(mid::OLD_PEAK_GET_REPORT, params)
      .onOk([this](const Value& reply) { reports = reply; })
      .then(done);
}

}  // namespace vyn
