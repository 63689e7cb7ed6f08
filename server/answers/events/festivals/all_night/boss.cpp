#include "game/events/festivals/all_night/boss/boss_tables.h"

#include "game/battle/rules/fighter/fighter_record.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/guild/lending.h"
#include "server/fights.h"
#include "server/standings.h"
#include "server/veteran.h"

// The guests of the Long White Night. The details keep what the player has done to them as
// `boss_info`: self_damage, all of it together, and person_awarded with a flag for each mission.
namespace server {
namespace {

using vyn::Activities, vyn::mid, vyn::CampaignType;

const vyn::AllNightBossTable& guests() { return *vyn::tables::activityPolarNightBoss; }
const vyn::AllNightBossMissionTable& missions() {
  return *vyn::tables::activityPolarNightBossMission;
}

int64_t damageIn(const Value& details) { return details["boss_info"]["self_damage"].integer(); }

// -- Ranks

int64_t firstDay(const Value& player) {
  return keptRound(player, Activities::AllNight)["first_day"].integer();
}

// A team of level 40 does some 80,000 in a fight, the strongest 400,000.
Standings hunters(const Value& player, double passed = 1) {
  constexpr double atBegin = 0.05;
  return {.seed = firstDay(player),
          .best = 8'000'000,
          .middle = 900'000,
          .grown = atBegin + (1 - atBegin) * passed,
          .highestLevel = 100,
          .lowestLevel = 40,
          .field = "damage"};
}

Standings huntersNow(World& world) {
  const int64_t start = firstDay(world.player);
  return hunters(world.player, elapsedFraction(startOfDay(start),
                                               startOfDay(start + guests().days()), world.now()));
}

// -- What is left at the end comes by mail

void payMissions(const Value& details, Value& player) {
  Mail letter{.title = "Thanks from the guests of the night",
              .content = "They say that you hit hard, and that you forgot these."};
  for (int mission : missions().ids()) {
    if (!vyn::nightBoss::isDue(details, mission)) continue;
    letter.unwrap(player, missions().gift(mission));
  }
  sendMailUnlessEmpty(player, letter);
}

void payRank(const Value& details, Value& player) {
  mailRankGift(player, "The guests of the night have left",
               *vyn::tables::activityPolarNightBossRule, hunters(player).rank(damageIn(details)));
}

const Registered<ServedActivity> nightGuests{
    {.id = Activities::AllNight,
     .begin = [](const Value&, World&) -> Value {
       const std::vector<int> none(missions().ids().size());
       return {{"boss_info", {{"self_damage", 0}, {"person_awarded", none}}}};
     },
     .tell =
         [](Value& details, const Value&, World& world) {
           details.edit("boss_info").set("rank", huntersNow(world).rank(damageIn(details)));
         },
     .end =
         [](const Value& details, Value& player) {
           payMissions(details, player);
           payRank(details, player);
         }}};

Value& openDetails(World& world) {
  Value& details = detailsForFightResult(world, Activities::AllNight);
  if (!vyn::nightBoss::isOpen(details)) throw Refusal{notPossible};
  return details;
}

}  // namespace

// However a fight ends, it has cost a bell. Nobody can take more from a guest than his life.
ANSWER(mid::POLAR_NIGHT_BOSS_FIGHT_RESULT) {
  const int day = openDetails(world)["stage"].toInt();
  const int64_t told = request["damage"].integer();
  if (told < 0) throw Refusal{implausibleResult};
  const BegunFight fight = fightFromResult(
      player,
      {CampaignType::ALL_NIGHT_BOSS, guests().battleOn(day), request, {.allowsRent = true}});
  takeItem(player, vyn::nightBoss::ticket(), 1);
  payRent(player, request);
  settleFight(player, fight, 1);

  const double life = vyn::monsterRecord(guests().monsterOn(day)).getHpLimit(false);
  const int64_t damage = std::min(told, static_cast<int64_t>(life));
  Value& info = openDetails(world).edit("boss_info");
  const int64_t total = info["self_damage"].integer() + damage;
  info.set("self_damage", total);
  const Standings ranking = huntersNow(world);
  Value reply{{"now_hurt", damage}, {"self_damage", total}, {"self_rank", ranking.rank(total)}};
  if (Value above = ranking.above(total)) {
    reply.set("pre_np_info", above.set("rank", above["pre_rank"]));
  }
  return reply;
}

ANSWER(mid::POLAR_NIGHT_BOSS_GET_AWARD) {
  Value& details = activityDetails(world, Activities::AllNight);
  const int mission = request["idx"].toInt();
  if (!vyn::nightBoss::isDue(details, mission)) throw Refusal{notPossible};
  details.edit("boss_info").edit("person_awarded").edit(static_cast<size_t>(mission - 1)) = 1;
  return {{"awards", grantGift(player, missions().gift(mission))}};
}

ANSWER(mid::POLAR_NIGHT_BOSS_RANK) {
  const int64_t own = damageIn(activityDetails(world, Activities::AllNight));
  Value ranks = Value::list();
  for (const Value& who : huntersNow(world).list(player, own)) {
    ranks.add({{"player_info", who}, {"damage", who["damage"]}});
  }
  return {{"rank_list", ranks}};
}

// "given night_boss 500000": the player has done the guests this much damage.
PREPARATION(night_boss) {
  playableDetails(world, Activities::AllNight).edit("boss_info").set("self_damage", words[0]);
}

}  // namespace server
