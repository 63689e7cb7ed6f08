#include "game/battle/rules/battle_const.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/guild/campaign/campaign.h"
#include "server/answers/guild/lending.h"
#include "server/fights.h"
#include "server/growth.h"

// The player's own fights: the stage is held to choose a team, held to fight, and then given back
// with the monsters' wounds.
namespace server::guild_campaign {
using vyn::CampaignType, vyn::GuildFightStage, vyn::mid;
namespace tables = vyn::tables;

namespace {

void requireMayFight(const Value& player, int stage, int64_t now) {
  if (!isStageOpen(player, stage) || isStageWon(player, stage)) throw Refusal{stageClosed};
  if (player["lev"].toInt() < tables::teamCampaign->openLv(stage)) throw Refusal{notPossible};
  if (fightsToday(player, stage, self) >= vyn::dailyGuildStageFights) throw Refusal{noFightsLeft};
  if (isRestTime(now)) throw Refusal{restTime};
}

// The last of each wave carries an item for the member who fells it.
Value carriedDrops(int stage, const Value& lives) {
  Value drops = Value::list();
  for (int wave = 1; const Value& monsters : lives) {
    const int item = vyn::nth(tables::teamCampaign->itemDisplay(stage), wave);
    if (item != 0 && monsters[monsters.size() - 1].number() > 0) {
      drops.add({{"index", wave}, {"hero_id", monsters.size()}, {"item_id", item}});
    }
    ++wave;
  }
  return drops;
}

Value startFight(const Value& request, Value& player, World& world, int stage) {
  const Value hold = holdOf(player, stage, world.now());
  if (!hold) throw Refusal{vyn::battleConst::errorIdTimeEnd};
  if (hold["member"].toInt() != self) throw Refusal{stageHeld};
  requireMayFight(player, stage, world.now());
  payRent(player, request);
  pay(player, "energy", tables::teamCampaign->energyCost(stage));
  countFight(player, stage, self);
  setHold(player, world, stage, self,
          Value(hold).set("stage", GuildFightStage::Fighting).set("start_fight_time", world.now()));

  beginFight(world, {CampaignType::GUILD, stage, request, {.allowsRent = true}});
  return detailOf(player, stage, world.now())
      .set("normal_drop", carriedDrops(stage, hpOf(player, stage)));
}

// A fight heals nobody, and hurts nobody behind a wave that still stands.
Value livesAfter(const Value& before, const Value& enemyStatus) {
  Value lives = before;
  for (const Value& enemy : enemyStatus) {
    const size_t wave = enemy["index"].toInt() - 1, place = enemy["hero_id"].toInt() - 1;
    if (before[wave][place].isNothing()) throw Refusal{implausibleResult};
    const double hp = std::ceil(enemy["hp"].number());
    lives.edit(wave).edit(place) = std::clamp(hp, 0.0, before[wave][place].number());
  }
  for (size_t wave = waveOf(lives); wave < lives.size(); ++wave) {
    if (!(lives[wave] == before[wave])) throw Refusal{implausibleResult};
  }
  return lives;
}

Value asItemList(const std::vector<int>& items) {
  Value list = Value::list();
  for (int item : items) list.add({{"item_id", item}, {"item_num", 1}});
  return list;
}

std::vector<int> grantFallenDrops(Value& player, int stage, const Value& before,
                                  const Value& after) {
  std::vector<int> items;
  for (const Value& drop : carriedDrops(stage, before)) {
    if (after[drop["index"].toInt() - 1][drop["hero_id"].toInt() - 1].number() > 0) continue;
    items.push_back(drop["item_id"].toInt());
    grant(player, {{items.back(), 1}});
  }
  return items;
}

}  // namespace

// Without a formation the client only asks for the stage, and the reply says who has it.
ANSWER(mid::GUILD_FIGHT_PREPARE) {
  catchUp(player, world);
  const int stage = stageOf(request);
  if (request.has("formation")) return startFight(request, player, world, stage);
  requireMayFight(player, stage, world.now());
  if (holdOf(player, stage, world.now())["member"].toInt(self) == self) {
    setHold(player, world, stage, self,
            {{"stage", GuildFightStage::Preparing}, {"last_fight_time", world.now()}});
  }
  return detailOf(player, stage, world.now());
}

ANSWER(mid::GUILD_FIGHT_RESULT) {
  catchUp(player, world);
  const int stage = stageOf(request);
  const BegunFight fight = endFight(player, CampaignType::GUILD, stage);
  // Also after its time, for a player who was called away: nobody has taken the stage since.
  const Value& hold = lastHoldOf(player, stage);
  if (hold["member"].toInt() != self || hold["stage"].toInt() != GuildFightStage::Fighting) {
    throw Refusal{vyn::battleConst::errorIdTimeEnd};
  }
  const Value before = hpOf(player, stage), after = livesAfter(before, request["enemy_status"]);
  // What counts is the life that the monsters have lost.
  const double lost = sumOf(before) - sumOf(after);
  const auto damage = static_cast<int64_t>(std::clamp(request["total_damage"].number(), 0.0, lost));
  const auto gold = static_cast<int64_t>(tables::teamCampaign->gainMana(stage) *
                                         vyn::shareOf(lost, sumOf(maxHpOf(stage))));
  earn(player, "mana", gold);

  Value partners = Value::list();
  for (const Ref<Unit>& unit :
       loadTeam(player, fight.team["formation"], {}, fight.team["rent_formation"])) {
    partners.add(wholeRecord(*unit));
  }
  Value reply = settleFight(player, fight, claimedStar(request["star"]));
  reply.set("coin_award", gold);
  reply.set("normal_drop", asItemList(grantFallenDrops(player, stage, before, after)));
  reply.set("rank_award", takeRecord(player, stage, damage, partners));
  return reply.set("guild_drop",
                   asItemList(takeFight(player, world, stage, self, after, damage, world.now())));
}

}  // namespace server::guild_campaign
