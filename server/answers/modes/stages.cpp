#include "server/answers/modes/stages.h"
#include "server/answers/guild/lending.h"
#include "server/answers/social/classes.h"

#include "base/tables/item.h"
#include "engine/core/random.h"
#include "game/battle/rules/battle_table.h"
#include "game/state/player/player_table.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/world_map.h"
#include "names/ChallengeType.h"
#include "names/mid.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/formation.h"

namespace server {
using vyn::mid, vyn::nth;

INITIAL_VALUE("stage_stars") { return Value::record(); }
INITIAL_VALUE("loot_ahead") { return Value::record(); }  // of stages that were begun, until a win

int starOf(const Value& player, int stage) {
  return player["stage_stars"][std::to_string(stage)].toInt();
}

std::vector<Gift> expPotionsFor(int exp) {
  constexpr int cocoa = 50001001, spicedCocoa = 50001002;
  const int little = vyn::tables::item->exp(cocoa), much = vyn::tables::item->exp(spicedCocoa);
  std::vector<Gift> drinks;
  if (exp >= much) drinks.push_back({spicedCocoa, exp / much});
  if (exp % much > 0) drinks.push_back({cocoa, (exp % much + little - 1) / little});
  return drinks;
}

namespace {

const vyn::CampaignTable& stageRows() { return *vyn::tables::campaign; }

const StageKind& kindOfStage(int stage, int type) {
  for (const StageKind& kind : Registered<StageKind>::all()) {
    if (stageRows().fightType(stage) == type && isInTable(kind.types, type)) return kind;
  }
  throw Refusal{notPossible};
}

void checkStage(const Value& player, World& world, int stage, int type, int times) {
  kindOfStage(stage, type).check(player, world, stage, times);
  // What was won stays open, though it may need a higher level by now.
  const bool isNew = starOf(player, stage) == 0;
  if (isNew && player["lev"].toInt() < stageRows().openLv(stage)) throw Refusal{notPossible};
  if (player["energy"].integer() < stageRows().energyCost(stage) * times) throw Refusal{notEnough};
}

// Of a fight that is lost or left, only this much is spent.
int energyAtStake(int stage) { return std::min(stageRows().energyCost(stage), 1); }

std::vector<Gift> rollDrops(const Value& player, int stage) {
  const vyn::CampaignTable& rows = stageRows();
  std::vector<Gift> drops;
  if (starOf(player, stage) == 0) {
    for (int i = 0; int item : rows.firstDisplay(stage)) {
      drops.push_back({item, std::max(nth(rows.firstNumber(stage), ++i), 1)});
    }
  }
  if (drops.empty()) {
    for (int i = 0; int item : rows.itemDisplay(stage)) {
      if (engine::dice().whole(1, 100) <= nth(rows.itemRate(stage), ++i))
        drops.push_back({item, 1});
    }
  }
  for (const ExtraDrops& extra : Registered<ExtraDrops>::all()) {
    for (const Gift& gift : extra.roll(player, stage)) drops.push_back(gift);
  }
  return drops;
}

// What waits at the end of a fight. A player who leaves finds the same there the next time.
Value lootOf(Value& player, int stage) {
  const std::string key = std::to_string(stage);
  if (const Value& known = player["loot_ahead"][key]) return known;
  Value items = Value::list();
  for (const Gift& drop : rollDrops(player, stage)) {
    items.add({{"item_id", drop.item}, {"item_num", drop.count}});
  }
  player.edit("loot_ahead").set(key, items);
  return items;
}

// Gold and the player's experience for one win. Returns the experience.
int payOutWin(Value& player, int stage) {
  const int exp =
      studentsExp(player, stageRows().energyCost(stage), vyn::expForEnergy(player["lev"].toInt()));
  earn(player, "mana", stageRows().gainMana(stage));
  gainExp(player, exp);
  return exp;
}

}  // namespace

ANSWER(mid::FIGHT) {
  const int stage = request["campaign_id"].toInt(), type = request["campaign_type"].toInt();
  checkStage(player, world, stage, type, 1);
  TeamRules rules{.allowsRent = true, .allowsGuest = true};
  const int rule = vyn::tables::battle->modeType(stageRows().fightID(stage));
  if (rule == vyn::ChallengeType::OneHeroKillAll) rules.max = 1;
  payRent(player, request);
  pay(player, "energy", energyAtStake(stage));
  const Value items = lootOf(player, stage);
  beginFight(world, {type, stage, request, rules, {{"items", items}}});
  return {{"items", items}, {"mana", stageRows().gainMana(stage)}};
}

ANSWER(mid::FIGHT_RESULT) {
  const int stage = request["campaign_id"].toInt(), type = request["campaign_type"].toInt();
  const int star = claimedStar(request["star"]), before = starOf(player, stage);
  const BegunFight fight = endFight(player, type, stage);
  if (star > 0) {
    payForWin(player, stageRows().energyCost(stage) - energyAtStake(stage));
    payOutWin(player, stage);
  }
  Value reply = settleFight(player, fight, star, stageRows().heroExp(stage));
  if (star == 0) return reply;

  player.edit("loot_ahead").remove(std::to_string(stage));
  for (const Value& drop : fight.kept["items"]) {
    grant(player, {{drop["item_id"].toInt(), drop["item_num"].integer()}});
  }
  if (star == 3 && before < 3 && stageRows().starGift(stage) > 0) {
    earn(player, "crystal", stageRows().starGift(stage));
    reply.set("star_crystal", stageRows().starGift(stage));
  }
  player.edit("stage_stars").set(std::to_string(stage), std::max(star, before));
  kindOfStage(stage, type).countWins(player, world, stage, 1, reply);
  for (const AfterStageWin& hook : Registered<AfterStageWin>::all()) {
    hook.hear(fight, request, player, reply);
  }
  return reply;
}

ANSWER(mid::SWEEP_CAMPAIGN) {
  const int stage = request["campaign_id"].toInt(), type = request["campaign_type"].toInt();
  const int times = request["sweep_num"].toInt();
  if (times < 1 || times > vyn::maxSweeps) throw Refusal{notPossible};
  for (const SweepKind& kind : Registered<SweepKind>::all()) {
    if (kind.type == type) return kind.sweep(player, world, stage, times);
  }
  if (starOf(player, stage) < 3) throw Refusal{notPossible};
  checkStage(player, world, stage, type, times);
  takeItem(player, vyn::sweepItem, times);
  pay(player, "energy", stageRows().energyCost(stage) * times);

  Value reply{{"spent", {{"item_id", vyn::sweepItem}, {"item_num", times}}}};
  for (int i = 0; i < times; ++i) {
    const Value awards = grant(player, rollDrops(player, stage));
    const int exp = payOutWin(player, stage);
    reply.edit("sweeps").add(
        {{"awards", awards}, {"mana", stageRows().gainMana(stage)}, {"exp", exp}});
  }
  reply.set("bonus", grant(player, expPotionsFor(stageRows().heroExp(stage) * times)));
  countFights(player, type, stage, times, times);
  kindOfStage(stage, type).countWins(player, world, stage, times, reply);
  return reply;
}

}  // namespace server
