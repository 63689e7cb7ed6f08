#include <numeric>

#include "base/tables/vip.h"
#include "game/modes/march/march_tables.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/mid.h"
#include "server/answers/guild/lending.h"
#include "server/answers/modes/rivals.h"
#include "server/answers/modes/wounds.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/growth.h"
#include "server/people.h"
#include "server/veteran.h"

// "march" is the run as LOAD_MARCH sends it. Each day brings a new one.
namespace server {
using vyn::marchStages, vyn::mid;

DAILY_RESET("march") { return Value::record(); }
DAILY_RESET("march_restarts") { return 0; }
INITIAL_VALUE("last_march") { return Value::record(); }

namespace {

std::vector<Gift> marchBox(const Value& player, int stage) {
  constexpr int gold = -2, marchCoins = -4, spicedCocoa = 50001002, ticket = 50001013;
  const int bonus = vyn::tables::vip->yuanzhengProduct(player["vip"].integer());
  std::vector<Gift> box{{gold, (2000 + 500 * stage) * (100 + bonus) / 100}};
  box.push_back(stage % 3 == 0 ? Gift{marchCoins, 50 + 10 * stage}
                               : Gift{stage % 3 == 1 ? spicedCocoa : ticket, 2});
  return box;
}

Value grantMarchBox(Value& player, const std::vector<Gift>& box) {
  Value rewards = Value::list();
  for (const Gift& gift : box) {
    Value reward = grantReward(player, gift);
    rewards.add(gift.item > 0 ? reward.set("is_partner", false) : reward);
  }
  return rewards;
}

// What each stage's box holds: more as soon as the VIP level has risen.
Value marchBoxes(const Value& player) {
  Value scratch = player, boxes = Value::list();
  for (int stage = 1; stage <= marchStages; ++stage) {
    boxes.add(grantMarchBox(scratch, marchBox(player, stage)));
  }
  return boxes;
}

Value newMarch(const Value& player) {
  Value run{{"hero_status", Value::record()},
            {"map_info",
             {{"passed_stage", 0},
              {"stage_done", 0},
              {"is_reborn", 0},
              {"is_external_award", 0},
              {"power_drink", 3}}}};
  for (int stage = 1; stage <= marchStages; ++stage) {
    const int level = std::max(teamLevelOf(player) * (55 + 3 * stage) / 100, 1);
    run.edit("enemies").add({{"team_name", neighbour(stage)["player_name"]},
                             {"team_level", level},
                             {"heroes", rivalHeroes(level)}});
  }
  return run;
}

const Registered<AtNewDay> keepsLastMarch{{[](Value& player, World&, int64_t passed) {
  player.set("last_march", passed == 1 ? player["march"] : Value::record());
}}};

bool isMarchOpen(const Value& player) {
  return isInTable(openFunctions(player), vyn::FunctionID::ID_MARCH);
}

Value& marchOf(Value& player) {
  if (!isMarchOpen(player)) throw Refusal{notPossible};
  if (player["march"].empty()) player.set("march", newMarch(player));
  return player.edit("march");
}

int marchRestartsLeft(const Value& player) {
  return vyn::tables::vip->yuanZhengNum(player["vip"].integer()) - player["march_restarts"].toInt();
}

// The last stage that a team of the player's strength needn't fight.
int marchSweepReach(const Value& player) {
  const vyn::MarchAdvancedTable& rows = *vyn::tables::marchAdvanced;
  std::vector<int64_t> powers;
  for (const Value& hero : wholeHeroes(player)) {
    powers.push_back(Hero::from(hero)->getZhandouli());
  }
  std::ranges::sort(powers, std::greater());
  powers.resize(5);
  const int64_t power = std::accumulate(powers.begin(), powers.end(), int64_t{0});
  int reach = 0;
  for (int level : rows.ids()) {
    if (level > player["lev"].toInt()) continue;
    for (int i = 0; double needed : rows.rateValue(level)) {
      const int stages = Value(vyn::nth(rows.sweepNum(level), ++i)).toInt();
      if (static_cast<double>(power) >= needed) reach = std::max(reach, stages);
    }
  }
  return std::min(reach, marchStages);
}

Value toldMarch(Value& player) {
  Value run = marchOf(player);
  run.set("rewards", marchBoxes(player));
  run.edit("map_info").set("left_restarts", marchRestartsLeft(player));
  run.edit("map_info").set("sweep_to", marchSweepReach(player));
  return run;
}

int marchStageOf(const Value& player) {
  return player["march"]["map_info"]["passed_stage"].toInt() + 1;
}

Value passMarchStage(Value& player) {
  const int stage = marchStageOf(player);
  marchOf(player).edit("map_info").set("passed_stage", stage).set("stage_done", 0);
  return grantMarchBox(player, marchBox(player, stage));
}

// A fight that was under way when the day turned has its stage in yesterday's run.
void takeUpLastMarch(Value& player) {
  if (player["last_march"].empty()) throw Refusal{notPossible};
  player.set("march", player["last_march"]);
}

// Returns what the stage's box held, since nobody can go back to open it.
Value leaveLastMarch(Value& player, const Value& today) {
  const bool isWon = player["march"]["map_info"]["stage_done"] == 1;
  const Value box = isWon ? passMarchStage(player) : Value::list();
  player.set("march", today).set("last_march", Value::record());
  return box;
}

Value openExtraChest(Value& player) {
  constexpr int crystals = -1, marchCoins = -4, lanternTea = 50001004;
  Value& info = marchOf(player).edit("map_info");
  const int done = info["passed_stage"].toInt() + info["stage_done"].toInt();
  if (done < vyn::marchExtraChestStage || info["is_external_award"] != 0)
    throw Refusal{notPossible};
  info.set("is_external_award", 1);
  return grantMarchBox(player,
                       {{crystals, 2 * done}, {marchCoins, 20 * done}, {lanternTea, done / 3}});
}

}  // namespace

ANSWER(mid::LOAD_MARCH) { return isMarchOpen(player) ? toldMarch(player) : Value::record(); }

ANSWER(mid::RESTART_MARCH) {
  if (marchRestartsLeft(player) <= 0) throw Refusal{notPossible};
  player.set("march_restarts", player["march_restarts"].toInt() + 1).set("march", Value::record());
  return toldMarch(player);
}

ANSWER(mid::MARCH_FIGHT_RESULT) {
  const Value today = player["march"];
  const bool isLate = dayOfFight(world, request) < dayOf(world.now());
  if (isLate) takeUpLastMarch(player);
  Value run = marchOf(player);
  const int stage = marchStageOf(player), drunk = request["cost_drink"].toInt();
  const int drinks = run["map_info"]["power_drink"].toInt();
  if (stage > marchStages || run["map_info"]["stage_done"] == 1) throw Refusal{notPossible};
  if (drunk < 0 || drunk > drinks) throw Refusal{implausibleResult};
  std::vector<int> team;
  Value hired = Value::list();
  for (const Value& status : request["hero_status"]) {
    team.push_back(status["hero_id"].toInt());
    if (!numberFromID(status["player_id"])) continue;
    hireForMarch(player, run, status["hero_id"], status["player_id"]);
    hired.add(status["hero_id"]);
  }
  payRent(player, request);
  refuseFallen(run["hero_status"], team);

  Value& enemies = run.edit("enemies").edit(static_cast<size_t>(stage - 1)).edit("heroes");
  const Value theirs = takeWounds(enemies, request["enemy_status"], rivalIDs);
  // Also when both sides have fallen, for there would be nobody left to beat.
  const bool isWon = std::ranges::all_of(enemies.fields(), [&](const auto& enemy) {
    return vyn::hasFallen(enemies, Value(enemy.first).integer());
  });
  if (request["win"] && !isWon) throw Refusal{implausibleResult};
  Value reply =
      settleFight(player, {vyn::CampaignType::MARCH, stage, isWon ? 1 : 0, team, {}, 0, hired});
  const Value own = takeWounds(run.edit("hero_status"), request["hero_status"], team);
  run.edit("map_info").set("power_drink", drinks - drunk).set("stage_done", isWon ? 1 : 0);
  player.set("march", run);
  if (isLate) return reply.set("awards", {{"awards", leaveLastMarch(player, today)}});
  return reply.set("hero_status", own).set("enemy_status", theirs).set("map_info", run["map_info"]);
}

ANSWER(mid::MARCH_OPEN_BOX) {
  const bool isExtra = request["is_external"] == 1;
  if (!isExtra && marchOf(player)["map_info"]["stage_done"] != 1) throw Refusal{notPossible};
  const Value rewards = isExtra ? openExtraChest(player) : passMarchStage(player);
  return {{"rewards", rewards},
          {"map_info", player["march"]["map_info"]},
          {"reward", marchBoxes(player)[marchStageOf(player) - 1]}};
}

ANSWER(mid::MARCH_ADVANCE_SWEEP) {
  marchOf(player);
  Value award = Value::list();
  for (const int reach = marchSweepReach(player); marchStageOf(player) <= reach;) {
    if (player["march"]["map_info"]["stage_done"] != 1) {
      countFights(player, vyn::CampaignType::MARCH, marchStageOf(player), 1, 1);
    }
    award.add(passMarchStage(player));
  }
  if (award.empty()) throw Refusal{notPossible};
  return {{"award", award}, {"map_info", player["march"]["map_info"]}};
}

// "given march_won 9": the box of that stage is still closed.
PREPARATION(march_won) {
  marchOf(player).edit("map_info").set("passed_stage", words[0].toInt() - 1).set("stage_done", 1);
}

}  // namespace server
