#include "game/modes/treasure/treasure.h"

#include "base/models/events.h"
#include "base/requests/push.h"
#include "base/time/server_time.h"
#include "base/windows/features.h"
#include "game/battle/rules/battle_const.h"
#include "game/modes/common/wounds.h"
#include "game/modes/treasure/treasure_points.h"
#include "names/CheckMiddleRed.h"
#include "names/FunctionID.h"
#include "names/TreasureAwardType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Treasure)

namespace {

const OnPush treasureAtLogin{Push::LoginPart, mid::TREASURE_LOAD_INFO,
                             [](const Value& info) { model<Treasure>().onLoadTreasureInfo(info); }};

// A reward, and the key under which finds of its kind are summed.
using Find = std::pair<std::string, Value>;

Find moneyFind(const char* key, const char* field, const Value& amount) {
  return {key, {{"table_id", -1}, {field, amount}, {"item_num", amount}}};
}

Find itemFind(const std::string& kind, const Value& item) {
  return {kind + item["item_id"].text(),
          {{"table_id", item["item_id"]}, {"item_num", item["item_num"]}}};
}

std::vector<Find> findsIn(const Value& award, const Value& crystals) {
  std::vector<Find> finds;
  switch (award["type"].toInt()) {
    case TreasureAwardType::Gold:
      finds = {moneyFind("gold", "mana", award["mana"])};
      break;
    case TreasureAwardType::Drink:
      finds = {itemFind("drink_", award)};
      break;
    case TreasureAwardType::Stone:
      for (const Value& item : award["items"]) finds.push_back(itemFind("stone_", item));
      break;
    case TreasureAwardType::Dust:
      finds = {moneyFind("dust", "dust", award["magic_dust"])};
      break;
    case TreasureAwardType::Liquid:
      finds = {moneyFind("liquid", "liquid", award["magic_liquid"])};
      break;
  }
  if (crystals) finds.push_back(moneyFind("crystal", "crystal", crystals));
  return finds;
}

Value itemsFound(const Value& reply) {
  const Value& award = reply["award"];
  return award["type"].toInt() == TreasureAwardType::Drink ? award : award["items"];
}

int64_t returnOf(const Value& team) {
  return team["start_time"].integer() + team["need_time"].toInt();
}

}  // namespace

Treasure::Treasure()
    : finished_(
          *this,
          [this] {
            return std::ranges::any_of(teams, [](auto& team) { return isBack(team.second); });
          },
          [] {
            dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", CheckMiddleRed::TREASURE}});
          }) {}

void Treasure::onRegister() {
  constexpr int reminderOfTeams = 10;
  serverTime().every(1, *this, [this] { checkRed(); });
  serverTime().setNotificationDelay(reminderOfTeams, *this,
                                    [this] { return secondsToFirstReturn(); });
  // It allows more teams.
  registerEvent(event::VIP_LEVEL_CHANGE, [this](const Event&) { loadTreasureInfo({}); });
}

bool Treasure::isBack(const Value& team) {
  return team["start_time"].integer() > 0 && returnOf(team) < serverTime().getServerTime();
}

void Treasure::checkRed() {
  if (isFuncOpen(FunctionID::ID_TREASURE)) finished_.check();
}

int64_t Treasure::secondsToFirstReturn() const {
  std::optional<int64_t> first;
  for (const auto& [id, team] : teams) {
    const int64_t left = returnOf(team) - serverTime().getServerTime();
    if (team["start_time"].integer() > 0 && left > 0) first = std::min(first.value_or(left), left);
  }
  return first.value_or(hasRed() ? 0 : -1);
}

// -- Teams

void Treasure::applyTeams(const Value& info) {
  teams.clear();
  for (const Value& team : info["teams_info"]) teams[team["team_id"].toInt()] = team;
}

void Treasure::onLoadTreasureInfo(const Value& info) {
  applyTeams(info);
  checkRed();
}

void Treasure::loadTreasureInfo(Done done) {
  if (!isFuncOpen(FunctionID::ID_TREASURE)) return done(error::ERROR);
  ask(mid::TREASURE_LOAD_INFO)
      .onOk([this](const Value& reply) {
        applyTeams(reply);
        if (!std::exchange(wasLoaded_, true)) {
          for (const auto& [id, team] : teams) savedMemoryTeams(id, team["partners"].items());
        }
        if (const Value& points = reply["sp_info"]) {
          model<TreasurePoints>().applyPoints(points);
        }
        update(matchInfo, reply["match_info"]);
        update(matchTimes, reply["match_times"]);
        changed();
      })
      .then(done);
}

void Treasure::storeTeam(const Value& team) {
  if (!team.has("team_id")) return;
  teams[team["team_id"].toInt()] = team;
  dispatchEvent(event::TREASURE_UPDATE_WINDOW);
  changed();
}

void Treasure::setTreasurePartner(const Value& params, Done done) {
  ask(mid::TREASURE_SET_PARTNER, params)
      .onOk([this, cost = params["sp_num"].toInt()](const Value& reply) {
        model<TreasurePoints>().treasureSP -= cost;
        if (reply.has("team_id")) savedMemoryTeams(reply["team_id"].toInt(), reply["partners"]);
        storeTeam(reply);
      })
      .then(done);
}

void Treasure::finishOneTeam(int teamID, Done done) {
  ask(mid::TREASURE_FINISH_ONE_TEAM, {{"team_id", teamID}})
      .grant(itemsFound, Show::Nobody)
      .onOk([this](const Value& reply) {
        onFinishOneTeam(reply);
        storeTeam(reply["team_info"]);
      })
      .then(done);
}

void Treasure::onFinishOneTeam(const Value& reply) {
  for (const auto& [key, find] : findsIn(reply["award"], reply["crystal_num"])) {
    Value& sum = tempAwards[key];
    for (const auto& [field, amount] : find.fields()) {
      sum.set(field, amount.integer() + (field == "table_id" ? 0 : sum[field].integer()));
    }
  }
}

void Treasure::loadSP(Done done) {
  ask(mid::TREASURE_LOAD_SP_INFO)
      .onOk([](const Value& reply) { model<TreasurePoints>().applyPoints(reply); })
      .then(done);
}

void Treasure::buySP(Done done) {
  ask(mid::TREASURE_BUY_SP)
      .onOk([](const Value& reply) { model<TreasurePoints>().applyPoints(reply); })
      .then(done);
}

void Treasure::getTreasureDiary(Done done) { ask(mid::TREASURE_LOG).then(done); }

// -- Raids

void Treasure::findMatch(Done done) {
  ask(mid::TREASURE_LOAD_MATCH_INFO)
      .onOk([this](const Value& reply) {
        update(matchInfo, reply["match_info"]);
        update(matchTimes, reply["match_times"]);
      })
      .then(done);
}

void Treasure::updateHeroStatus(const Value& statuses, bool isOwn) {
  const char* side = isOwn ? "herosStatus" : "enymyStatus";
  if (matchInfo.has(side)) updateWounds(matchInfo.edit(side), statuses);
}

void Treasure::reportFight(const Value& result, Done done) {
  ask(mid::TREASURE_SAVE_BATTLE_RESULT, result)
      .accept(battleConst::errorIdFightExist)
      .grant(itemsFound, Show::Nobody)
      .onOk([this, isWon = static_cast<bool>(result["win"])](const Value& reply) {
        if (isWon) matchInfo = {};
        onSaveBattleResult(reply);
      })
      .then(done);
}

void Treasure::onSaveBattleResult(const Value& reply) {
  update(model<TreasurePoints>().treasureSP, reply["sp"]);
  currentAwards = Value::list();
  if (!reply.has("award")) return;
  for (const auto& [key, find] : findsIn(reply["award"], reply["crystal_award"])) {
    currentAwards.add(find);
  }
}

void Treasure::queryBattleRecord(Done done) {
  ask(mid::TREASURE_GET_BATTLE_RECORD).then(done.onlyOk());
}

void Treasure::queryBattleReport(Done done) {
  ask(mid::TREASURE_GET_BATTLE_REPORT).then(done.onlyOk());
}

}  // namespace vyn
