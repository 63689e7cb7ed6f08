#include "game/arenas/peak/peak_arena.h"

#include "base/tables/misc.h"
#include "base/text/text.h"
#include "base/time/server_time.h"
#include "game/arenas/common/opponent_team.h"
#include "game/arenas/peak/peak_tables.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"

namespace vyn {

MODEL(PeakArena)

PeakArena::PeakArena() : coolTime(serverTime().getServerTime()) {}

void PeakArena::applyBaseInfo(const Value& reply) {
  const Value &ranked = reply["rank_info"], &base = reply["base_info"];
  update(level, ranked["rank_level"]);
  update(rank, ranked["rank"]);
  update(myRank, ranked["region_rank"]);
  update(point, ranked["rank_point"]);
  teamNum = tables::peakArenaRank->teamNum(level);
  update(buyTimes, base["buy_times"]);
  update(leftTimes, base["left_times"]);

  const int64_t now = serverTime().getServerTime();
  const auto restedAt = [now](const Value& lastFight, int64_t rest) {
    int64_t last = now - rest;
    update(last, lastFight);
    return std::max(last + rest, now);
  };
  coolTime = restedAt(base["last_fight_time"], tables::peakArenaRank->coolTime(level));
  promoteCoolTime = restedAt(base["last_promote_fight_time"],
                             static_cast<int64_t>(tables::misc->peakPromoCoolTime));
  mode = base["mode"].toInt();
  promoteTimes = base["promote_challenge_times"].toInt();
  promoteWin = base["promote_wins"].toInt();
  promoEndTime = base["promote_end_time"].integer();
}

void PeakArena::applyDefense(const Value& texts) {
  teams.clear();
  for (const std::string& text : texts.texts()) {
    if (text.empty()) continue;
    const size_t at = text.find('@');
    PeakTeam& team = teams.emplace_back();
    for (const int id : splitToNumber(text.substr(0, at), '|')) {
      if (Ref<Hero> hero = selfPlayer().getHeroByID(id)) team.heros.push_back(hero);
    }
    if (at != text.npos) team.pet = selfPlayer().getPetByID(Value(text.substr(at + 1)).integer());
  }
}

bool PeakArena::hidesTeam(size_t round) const {
  return static_cast<int>(round) >= maxRounds - tables::peakArenaRank->teamHide(level);
}

std::optional<PeakTeam> PeakArena::getTeam(int index) const {
  if (index < 1 || index > std::ssize(teams)) return {};
  return teams[static_cast<size_t>(index - 1)];
}

int64_t PeakArena::cooldownLeft() const {
  const int64_t from = isInPromotion() ? promoteCoolTime : coolTime;
  return std::max<int64_t>(from - serverTime().getServerTime(), 0);
}

Value PeakArena::formatTeams(const Value& serverTeams, int conquerLev) {
  Value made = Value::list();
  for (const Value& sent : serverTeams) {
    Value team{{"heros", Value::list()}};
    for (const Value& record : sent["formation_info"]) {
      if (!record.has("table_id")) continue;
      team.edit("heros").add(
          opponentHero(record, {.keepsBookShelf = true, .conquerLev = conquerLev}));
    }
    if (sent["pet_info"].has("table_id")) team.set("pet", opponentPet(sent["pet_info"]));
    made.add(team);
  }
  return made;
}

void PeakArena::loadPeakArena(Done done) {
  ask(mid::LOAD_PEAK_ARENA)
      .onOk([this](const Value& reply) {
        applyBaseInfo(reply);
        applyDefense(reply["defense"]);
      })
      .then(done);
}

void PeakArena::getPeakInfo(Done done, const Value& params) {
  ask(mid::GET_PEAK_INFO, params).then(done);
}

void PeakArena::buyChallengeTimes(Done done) {
  ask(mid::BUY_PEAK_TIMES)
      .onOk([this](const Value&) {
        leftTimes = boughtTimes;
        coolTime = serverTime().getServerTime();
      })
      .then(done);
}

void PeakArena::resetCoolTime(Done done) {
  ask(mid::RESET_PEAK_TIME)
      .onOk([this](const Value&) { coolTime = serverTime().getServerTime(); })
      .then(done);
}

void PeakArena::startFight(const Value& params, Done done) {
  ask(mid::PEAK_START_FIGHT, params)
      .onOk([this](const Value& reply) {
        applyBaseInfo(reply);
        matches = {};
      })
      .then(done);
}

void PeakArena::changeTeam(const PeakTeams& changed, Done done) {
  Value params;
  for (const PeakTeam& team : changed) {
    if (team.text().empty()) return;
    params.edit("formations").add(team.text());
  }
  ask(mid::PEAK_CHANGE_TEAMS, params)
      .onOk([this, changed](const Value&) { teams = changed; })
      .then(done.onlyOk());
}

void PeakArena::refreshEnemies(Done done) {
  ask(mid::MATCH_ENEMIES)
      .onOk([this](const Value& reply) { matches = reply["match_infos"]; })
      .then(done.onlyOk());
}

void PeakArena::getEnemyTeam(int64_t enemyID, Done done) {
  ask(mid::GET_ENEMY_TEAM, {{"enemy_id", enemyID}}).onOk([done](const Value& reply) {
    done(error::OK, reply["defense"]);
  });
}

void PeakArena::getPeakRecordsList(Done done) { ask(mid::PEAK_RECORDS_LIST).then(done.onlyOk()); }

void PeakArena::getPeakRecordsDetail(const Value& params, Done done) {
  ask(mid::PEAK_RECORDS_DETAIL, params).then(done.onlyOk());
}

void PeakArena::requestReport(const Value& params, Done done) {
  ask(mid::PEAK_RECORDS, params).then(done.onlyOk());
}

}  // namespace vyn
