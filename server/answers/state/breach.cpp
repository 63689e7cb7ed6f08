#include <algorithm>

#include "base/tables/hero.h"
#include "game/state/attributes/breach_tables.h"
#include "names/mid.h"
#include "server/belongings.h"

// A hero's breach: pieces fill the attributes of a stage, and a full stage leads to the next.
namespace server {
using vyn::mid;

namespace {

int breachStageOf(const Value& hero) { return hero["evo_stage"].toInt(1); }

void requireBreachStage(const Value& hero, int stage) {
  const vyn::StoneEvolutionTable& stages = *vyn::tables::stoneEvolution;
  if (!stages.has(stage) || hero["lev"].integer() < stages.level(stage) ||
      hero["star"].integer() < stages.star(stage)) {
    throw Refusal{notPossible};
  }
}

bool isBreachStone(int item, int heroID) {
  const vyn::HeroTable& heroes = *vyn::tables::hero;
  const auto& tickets = vyn::tables::stoneTicket->stoneTicketItems(heroes.stoneTicket(heroID));
  return item == heroes.stoneID(heroID) || isInTable(tickets, item);
}

Value breachReply(const Value& hero) {
  return {{"evo_info",
           {{"evo_stage", breachStageOf(hero)}, {"evo_attr_points", hero["evo_attr_points"]}}}};
}

}  // namespace

ANSWER(mid::BREACH_STONE_ADD) {
  const vyn::StoneEvolutionTable& stages = *vyn::tables::stoneEvolution;
  const int attr = request["attr_id"].toInt(), stone = request["cost_item"].toInt();
  const int64_t added = request["add_num"].toInt();
  takeItem(player, stone, added);

  Value& hero = heroOf(player, request["partner_id"]);
  const int stage = breachStageOf(hero);
  requireBreachStage(hero, stage);
  const int64_t points = hero["evo_attr_points"][std::to_string(attr)].integer() + added;
  if (!isInTable(stages.attrs(stage), attr) || points > stages.limitNum(stage) ||
      !isBreachStone(stone, hero["table_id"].toInt())) {
    throw Refusal{notPossible};
  }
  hero.edit("evo_attr_points").set(std::to_string(attr), points);
  return breachReply(hero);
}

ANSWER(mid::BREACH_STONE_EVOLVE) {
  const vyn::StoneEvolutionTable& stages = *vyn::tables::stoneEvolution;
  Value& hero = heroOf(player, request["partner_id"]);
  const int stage = breachStageOf(hero);
  requireBreachStage(hero, stage + 1);
  for (int attr : stages.attrs(stage)) {
    if (hero["evo_attr_points"][std::to_string(attr)].integer() < stages.limitNum(stage)) {
      throw Refusal{notPossible};
    }
  }
  hero.set("evo_stage", stage + 1).set("evo_attr_points", Value::record());
  return breachReply(hero);
}

}  // namespace server
