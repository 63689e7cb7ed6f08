#include "game/arenas/arena/arena.h"

#include <algorithm>

#include "base/console.h"
#include "base/data/lists.h"
#include "base/text/text.h"
#include "game/arenas/arena/arena_reward.h"
#include "game/arenas/common/opponent_team.h"
#include "game/arenas/records/arena_storage.h"
#include "game/state/player/self_player.h"
#include "names/FunctionID.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Arena)

namespace {

constexpr int ticketsBought = 1, timerReset = 2;

ArenaDefense defenseOf(const ArenaSide& side) {
  ArenaDefense team{.heros = {}, .petId = side.petId};
  for (int id : side.defense.value_or(std::vector<int>())) {
    if (Ref<Hero> hero = selfPlayer().getHeroByID(id)) team.heros.push_back(hero);
  }
  return team;
}

}  // namespace

void ArenaSide::applyStanding(const Value& reply) {
  update(rank, reply["rank"]);
  update(petId, reply["pet_id"]);
  update(leftTime, reply["left_time"]);
  update(buyNum, reply["buy_num"]);
  update(lastMatchTime, reply["last_match_time"]);
  update(enemies, reply["enemies"]);
}

void ArenaSide::applyFormation(const Value& tableID, const Value& formation) {
  Value::List entries = enemies.items();
  for (Value& entry : entries) {
    if (entry["table_id"] != tableID) continue;
    entry.set("heros", formation["heros"]).set("pet", formation["pet"]);
  }
  enemies = entries;
}

int64_t ArenaSide::cooldownLeft(int64_t now) const {
  if (leftTime <= 0 || leftTime >= fullTickets) return 0;
  return std::max<int64_t>(lastMatchTime + cooldownSeconds - now, 0);
}

ArenaDefense Arena::getDefenseFormation() {
  ArenaDefender& stored = db::record<ArenaDefender>();
  if (!defense) {
    if (auto ids = stored.getArenaDefenderData(); ids && !ids->empty()) defense = ids;
  }
  ArenaDefense team = defenseOf(*this);
  if ((defense && !defense->empty()) || selfPlayer().getFormation().empty()) return team;

  const std::vector<int> ids = splitToNumber(selfPlayer().getFormation(), '|');
  for (const Ref<Hero>& hero : selfPlayer().getHeros()) {
    if (isInTable(ids, hero->getHeroID())) team.heros.push_back(hero);
  }
  stored.setArenaDefenderData(1, ids);
  return team;
}

int Arena::getRankReward(int oldRank, int newRank) const {
  return tables::arenaReward->climbReward(oldRank, newRank);
}

void Arena::loadArenaInfo(Done done) {
  if (!isFunctionOpen(FunctionID::ID_ARENA)) return done(error::ERROR);
  ask(mid::LOAD_ARENA).onOk([this](const Value& reply) { onLoadArena(reply); }).then(done);
}

void Arena::onLoadArena(const Value& reply) {
  applyStanding(reply);
  if (reply.has("defense")) defense = reply["defense"].integers();
  update(bestRank, reply["best_rank"]);
  update(updateCount, reply["update_count"]);
  update(sealHeroID, reply["ban_hero_id"]);
  update(isSealHeroOpen, reply["is_ban_open"]);
  update(setFormationTime, reply["set_formation_time"]);
  update(playerRefreshTime_, reply["refresh_time"]);
  serverTime = reply["server_time"].integer(vyn::serverTime().getServerTime());
  fightTimes = reply["fight_times"].toInt();
  if (!oldBestRank && reply.has("best_rank")) oldBestRank = bestRank;
  changed();
}

Ask& Arena::renewEnemies(ArenaSide& side, Ask&& request) {
  return request.onOk([this, &side](const Value& reply) {
    update(side.enemies, reply["enemies"]);
    dispatchEvent(event::ARENA_ENEMY_UPDATE);
    changed();
  });
}

Ask& Arena::renewTickets(ArenaSide& side, Ask&& request, int refreshType) {
  return request.onOk([this, &side, refreshType](const Value& reply) {
    if (reply.empty()) return;
    side.applyStanding(reply);
    if (refreshType == ticketsBought ? side.leftTime == fullTickets : side.lastMatchTime == 0) {
      dispatchEvent(event::ARENA_TICKET_UPDATE,
                    {{"params", Value(reply).set("refresh_type", refreshType)}});
    }
    changed();
  });
}

Done Arena::loggingFailure(const char* line) {
  return {*this, [line](int code, const Value&) {
            if (code != error::OK) console(line);
          }};
}

void Arena::refreshEnemies() {
  renewEnemies(*this, ask(mid::LOAD_ARENA_PLAYER_LIST))
      .then(loggingFailure("error in loading arena player list"));
}

void Arena::refreshArenaPlayerList(Done done, bool isPaid) {
  renewEnemies(*this, ask(mid::ARENA_REFRESH, {{"keep_buff", isPaid ? 1 : 0}}))
      .then(done.after(
          *this, [this](const Value&) { playerRefreshTime_ = vyn::serverTime().getServerTime(); }));
}

void Arena::buyTicket() {
  renewTickets(*this, ask(mid::ARENA_BUY_TICKET), ticketsBought)
      .then(loggingFailure("error in buying ticket"));
}

void Arena::resetTimer() {
  renewTickets(*this, ask(mid::ARENA_RESET_TIMER), timerReset)
      .then(loggingFailure("error in resetting timer"));
}

void Arena::saveArenaDefenderData(const Value& params) {
  defense = defenseIDs(params["defenseHeroes"]);
  db::record<ArenaDefender>().setArenaDefenderData(1, *defense);
  update(petId, params["pet_id"]);
  ask(mid::SAVE_ARENA_DEFENSE, Value{{"heroIDs", *defense}}.set("pet_id", params["pet_id"]));
}

void Arena::sealHeroByTableID(int tableID, Done done) {
  ask(mid::SEAL_HERO, {{"table_id", tableID}})
      .onOk([this, tableID](const Value&) { sealHeroID = tableID; })
      .then(done);
}

ArenaDefense Arena::getMDefenseFormation() const { return defenseOf(mode); }

void Arena::loadModeInfo(Done done) {
  ask(mid::ARENA_MODE_INFO)
      .onOk([this](const Value& reply) {
        update(modeType, reply["mode"]);
        update(subMode, reply["submode"]);
        update(mLeadId, reply["leader"]);
        mode.applyStanding(reply);
        mode.defense = splitToNumber(reply["defense_" + std::to_string(modeType)].text(), '|');
      })
      .then(done);
}

void Arena::loadModeSchedule(Done done) { ask(mid::ARENA_MODE_SCHEDULE).then(done.onlyOk()); }

void Arena::buyModeTicket() { renewTickets(mode, ask(mid::ARENA_MODE_BUY_TICKET), ticketsBought); }

void Arena::resetModeTime() { renewTickets(mode, ask(mid::ARENA_MODE_RESET_TIME), timerReset); }

void Arena::refreshModeEnemies() { renewEnemies(mode, ask(mid::ARENA_MODE_ENEMY_LIST)); }

void Arena::saveModeDefenderData(const Value& params, Done done) {
  const std::vector<int> ids = defenseIDs(params["defenseHeroes"]);
  ask(mid::ARENA_MODE_DEFENCE,
      {{"heroIDs", ids}, {"pet_id", params["pet_id"]}, {"leader_id", params["leader_id"]}})
      .onOk([this, ids, params](const Value&) {
        mode.defense = ids;
        mode.petId = params["pet_id"].integer();
        update(mLeadId, params["leader_id"]);
      })
      .then(done.onlyOk());
}

}  // namespace vyn
