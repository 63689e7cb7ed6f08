#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "game/modes/incubus/incubus_tables.h"
#include "game/ui/rewards/reward.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/mid.h"
#include "server/answers/tasks/awakening.h"
#include "server/belongings.h"
#include "server/bought_tries.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/formation.h"
#include "server/veteran.h"

// The endless defence. A try and the energy of a defeat are taken at the start, the rest of the
// energy with a win.
namespace server {
using vyn::mid;

DAILY_RESET("incubus_times") { return {{"left_times", 2}, {"buy_times", 0}}; }
INITIAL_VALUE("incubus_records") { return Value::record(); }  // {count, best} by trial

namespace {

constexpr int defenceType = vyn::CampaignType::INCUBUS;

int wavesOfDefence(int trial) { return vyn::tables::incubusMonsterTable->waveCount(trial); }

bool isOrdinaryDefence(int trial) { return isInTable(vyn::tables::incubusTable->id_list(), trial); }

bool isAwakeningUnderWay(const Value& player, int mission) {
  for (const Value& record : awakeningMissions(player)) {
    if (record["table_id"].toInt() == mission) return record["is_going"].toInt() == 1;
  }
  return false;
}

const BoughtTries boughtDefences{"defences_kept"};

Value defenceTimes(const Value& player) {
  const Value& today = player["incubus_times"];
  return Value(today).set("left_times", boughtDefences.left(player, today["left_times"].integer()));
}

void takeDefenceTry(Value& player, int trial) {
  const int free = player["incubus_times"]["left_times"].toInt();
  if (!isOrdinaryDefence(trial) || boughtDefences.left(player, free) < 1 ||
      player["lev"].toInt() < vyn::tables::incubusTable->openLev(trial)) {
    throw Refusal{notPossible};
  }
  boughtDefences.use(player, free);
  player.edit("incubus_times").set("left_times", std::max(free - 1, 0));
}

// The boss of each wave carries the first thing that the trial shows.
Value defenceDrops(int trial) {
  const vyn::IncubusMonsterTable& waves = *vyn::tables::incubusMonsterTable;
  const int item = vyn::nth(vyn::tables::incubusTable->awardShow(trial), 1);
  Value drops = Value::record();
  for (int wave = 1; item != 0 && wave <= wavesOfDefence(trial); ++wave) {
    const int64_t id = waves.waveID(trial, wave);
    for (int boss : {waves.leftBoss(id), waves.rightBoss(id)}) {
      if (boss == 0) continue;
      drops.set(std::to_string(boss), Value::list().add({{"item_id", item}, {"item_num", 1}}));
    }
  }
  return drops;
}

std::vector<int> monstersUpTo(int trial, int lastWave) {
  const vyn::IncubusMonsterTable& waves = *vyn::tables::incubusMonsterTable;
  std::vector<int> all;
  for (int wave = 1; wave <= lastWave; ++wave) {
    std::ranges::copy(waves.monsters(waves.waveID(trial, wave)), std::back_inserter(all));
  }
  return all;
}

// Gives the drops of the killed monsters and the gifts of the waves, and returns both as one list.
Value grantDefence(Value& player, int trial, int cleared, std::vector<int> killed) {
  const vyn::IncubusTable& trials = *vyn::tables::incubusTable;
  Value won = Value::list();
  auto give = [&](const std::vector<vyn::Reward>& rewards) {
    for (const vyn::Reward& reward : rewards) {
      grant(player, {{reward.id, reward.count}});
      won.add({{"item_id", reward.id}, {"item_num", reward.count}});
    }
  };
  const Value drops = defenceDrops(trial);
  for (int monster : monstersUpTo(trial, cleared + 1)) {
    const auto found = std::ranges::find(killed, monster);
    if (found == killed.end()) continue;
    killed.erase(found);
    give(vyn::rewardsOf(drops[std::to_string(monster)]));
  }
  for (int step = 1; step <= std::ssize(trials.node(trial)); ++step) {
    if (cleared < vyn::nth(trials.node(trial), step)) break;
    give(vyn::rewardsOfGift(vyn::nth(trials.dropbox(trial), step)));
  }

  Value& record = player.edit("incubus_records").edit(std::to_string(trial));
  record.set("count", record["count"].toInt() + 1);
  record.set("best", std::max(record["best"].toInt(), cleared));
  return won;
}

int bestDefence(const Value& player, int trial) {
  return player["incubus_records"][std::to_string(trial)]["best"].toInt();
}

}  // namespace

ANSWER(mid::INCUBUS_LOAD_INFO) {
  Value counts = Value::list();
  for (int trial : vyn::tables::incubusTable->id_list()) {
    const Value& record = player["incubus_records"][std::to_string(trial)];
    counts.add(
        {{"id", trial}, {"count", record["count"].toInt()}, {"best", record["best"].toInt()}});
  }
  return defenceTimes(player).set("fight_counts", counts);
}

ANSWER(mid::INCUBUS_BUY_TIMES) {
  if (!isInTable(openFunctions(player), vyn::FunctionID::ID_DEFENCE)) {
    throw Refusal{notPossible};
  }
  const int bought = player["incubus_times"]["buy_times"].toInt() + 1;
  const int price = vyn::tables::refreshCost->incubusBuyCost(bought);
  if (price <= 0 || bought > vyn::tables::vip->incubusReset(player["vip"].toInt())) {
    throw Refusal{notPossible};
  }
  pay(player, "crystal", price);
  boughtDefences.add(player, 1, price);
  player.edit("incubus_times").set("buy_times", bought);
  return defenceTimes(player);
}

ANSWER(mid::INCUBUS_SWEEP) {
  const int trial = request["incubus_id"].toInt(), waves = wavesOfDefence(trial);
  takeDefenceTry(player, trial);
  if (bestDefence(player, trial) < waves) throw Refusal{notPossible};
  const int energy = vyn::tables::incubusTable->energyCost(trial);
  pay(player, "energy", energy);
  gainExp(player, energy);
  countFights(player, defenceType, trial, 1, 1);
  const Value won = grantDefence(player, trial, waves, monstersUpTo(trial, waves));
  return {{"items", Value::list().add({{"drops", won}})}};
}

ANSWER(mid::UNLIMIT_START_FIGHT) {
  const vyn::IncubusTable& trials = *vyn::tables::incubusTable;
  const int trial = request["incubus_id"].toInt();
  if (request.has("twice_awake_mission")) {
    if (!trials.has(trial) || isOrdinaryDefence(trial) || !isAwakeningUnderWay(player, trial)) {
      throw Refusal{notPossible};
    }
    beginFight(world, {defenceType, trial});
    return Value::record();
  }
  takeDefenceTry(player, trial);
  for (const Ref<vyn::Hero>& hero : beginFight(world, {defenceType, trial, request}).heroes) {
    if (isInTable(trials.banList(trial), hero->getFirstTableID())) throw Refusal{notPossible};
  }
  if (player["energy"].toInt() < trials.energyCost(trial)) throw Refusal{notEnough};
  pay(player, "energy", trials.defeatCost(trial));
  return {{"drops", defenceDrops(trial)}};
}

ANSWER(mid::UNLIMIT_TEMP_RESULT) {
  endFight(player, defenceType, request["incubus_id"].toInt());
  return Value::record();
}

ANSWER(mid::UNLIMIT_FIGHT_RESULT) {
  const vyn::IncubusTable& trials = *vyn::tables::incubusTable;
  const int trial = request["incubus_id"].toInt(), cleared = request["num"].toInt();
  const BegunFight fight = endFight(player, defenceType, trial);
  if (cleared < 0 || cleared > wavesOfDefence(trial)) throw Refusal{implausibleResult};
  const bool isWon = cleared == wavesOfDefence(trial);
  if (!isOrdinaryDefence(trial)) {
    if (!isWon) throw Refusal{implausibleResult};
    countFights(player, defenceType, trial, 1, 1);
    countDeed(player, {deed::awakeningTrial, 0, trial});
    return Value::record();
  }

  const int rest = isWon ? trials.energyCost(trial) - trials.defeatCost(trial) : 0;
  payForWin(player, rest);
  const int exp = trials.defeatCost(trial) + rest;
  gainExp(player, exp);
  Value reply = settleFight(player, fight, isWon ? 1 : 0);
  reply.set("old_num", bestDefence(player, trial)).set("add_exp", exp);
  const Value won = grantDefence(player, trial, cleared, request["npc_ids"].integers());
  return reply.set("items", Value::list().add(won));
}

VETERAN(incubus, Features) {
  const int first = vyn::tables::incubusTable->id_list().back();
  player.edit("incubus_records")
      .set(std::to_string(first), {{"count", 1}, {"best", wavesOfDefence(first)}});
}

}  // namespace server
