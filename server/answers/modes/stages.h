#pragma once

#include "server/belongings.h"
#include "server/fights.h"

// The stages of the campaign table. FIGHT, FIGHT_RESULT and SWEEP_CAMPAIGN serve all of them: they
// take the energy, keep the stars, and give drops, gold and experience as the stage's row says.
namespace server {

// What a mode adds for its own stages, such as the tries of a trial.
struct StageKind {
  std::vector<int> types;  // of CampaignType
  // Refuses when the player may not win the stage this many times now.
  void (*check)(const Value& player, World& world, int stage, int times);
  // Counts these wins, whose stars are kept already, and adds what has changed to the reply.
  void (*countWins)(Value& player, World& world, int stage, int times, Value& reply);
};

// The sweep of stages that have a table of their own, as on an event's map. The reply has
//
//   sweeps   for each of them {awards, mana, exp}
//   spent    the tickets, as {item_id, item_num}
//   bonus    awards for all together
struct SweepKind {
  int type;
  Value (*sweep)(Value& player, World& world, int stage, int times);
};

// Adds to the drops of a stage that is about to be won, such as the things of a mission.
struct ExtraDrops {
  std::vector<Gift> (*roll)(const Value& player, int stage);
};

// Called for each stage that was won in a fight. `request` is its result, with awake_mission,
// pet_awaken_mission and assist_partner. Only `fight` knows who has fought.
struct AfterStageWin {
  void (*hear)(const BegunFight& fight, const Value& request, Value& player, Value& reply);
};

int starOf(const Value& player, int stage);
// No hero fights in a sweep, so its experience comes as drinks.
std::vector<Gift> expPotionsFor(int exp);

}  // namespace server
