#include "base/tables/misc.h"
#include "game/activities/centre/activity_fields.h"
#include "game/battle/rules/fighter/fighter_record.h"
#include "game/events/anniversaries/third/fair.h"
#include "game/events/anniversaries/third/third_tables.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/events/anniversaries/third/fair_round.h"
#include "server/fights.h"
#include "server/veteran.h"

// The guest of the day at the founders' fair. The details keep what the player has done as
// `boss_info`: self_damage in all, today_damage and challenge_times today, and person_awarded. What
// the others do follows from the time.
namespace server {
namespace {

using vyn::mid, vyn::CampaignType;
namespace fair = vyn::fair;

const vyn::MiscTable& misc() { return *vyn::tables::misc; }

int64_t damageIn(const Value& details) { return details["boss_info"]["self_damage"].integer(); }

int dayCount(World& world) {
  const auto day = static_cast<int>(dayOf(world.now()) - firstDayOfFair(world.player)) + 1;
  return std::clamp(day, 1, static_cast<int>(vyn::tables::thirdAnniversaryBoss->size()));
}

// They leave a little for the last evening hour, and some days they are quicker than on others.
int64_t damageOfOthers(World& world) {
  const auto from = static_cast<int64_t>(misc().thirdAnniversaryBossStartTime),
             until = static_cast<int64_t>(misc().thirdAnniversaryBossEndTime);
  const int64_t now = std::clamp<int64_t>(secondOfDay(world.now()), from, until);
  constexpr int64_t blow = 200'000;
  const double hours = static_cast<double>(std::max<int64_t>(until - from, 1)) / 3600;
  const int64_t day = dayOf(world.now()), begin = startOfDay(day);
  const auto share =
      0.9 + static_cast<double>(mixed(foundersFair, static_cast<uint64_t>(day)) % 15) / 100;
  const Crowd fighters{.seed = foundersFair + day,
                       .since = begin + from,
                       .perHour = misc().thirdAnniversaryBossHp * share / hours / blow};
  return fighters.count(begin + now) * blow;
}

// A trained team does some 200,000 in a fight, and there are drumsticks for twenty to forty.
Standings fighters(const Value& player, double grown = 1) {
  return {.seed = foundersFair + firstDayOfFair(player),
          .best = 9'000'000,
          .middle = 3'000'000,
          .grown = grown,
          .field = "damage"};
}
Standings fightersNow(const Value& player, World& world) {
  return fighters(player, fairPassed(player, world.now()));
}

Value beginGuest(const Value&, World&) {
  return {{"boss_info", {{"self_damage", 0}, {"today_damage", 0}, {"challenge_times", 0}}}};
}

void forgetYesterday(Value& details, const Value&, World&) {
  details.edit("boss_info").set("today_damage", 0).set("challenge_times", 0);
}

int64_t damageToday(const Value& details, World& world) {
  const int64_t own = details["boss_info"]["today_damage"].integer();
  return std::min(own + damageOfOthers(world), static_cast<int64_t>(misc().thirdAnniversaryBossHp));
}

void tellGuest(Value& details, const Value& player, World& world) {
  details.edit("boss_info")
      .set("total_damage", damageToday(details, world))
      .set("boss_hp", misc().thirdAnniversaryBossHp)
      .set("day_count", dayCount(world))
      .set("rank", fightersNow(player, world).rank(damageIn(details)))
      .remove("today_damage");
}

void payGuestRank(const Value& details, Value& player) {
  mailRankGift(player, "The guests of the founders' fair", *vyn::tables::thirdAnniversaryBossAward,
               fighters(player).rank(damageIn(details)));
}

const Registered<ServedActivity> guestOfFair{{.id = foundersFair,
                                              .begin = beginGuest,
                                              .newDay = forgetYesterday,
                                              .tell = tellGuest,
                                              .end = payGuestRank}};

}  // namespace

ANSWER(mid::THIRD_ANNIVERSARY) {
  activityDetails(world, foundersFair);
  return detailsNow(world, foundersFair, {"boss_info", "diglett_info", "collect_info"});
}

// However a fight ends, it has cost a drumstick. It may last beyond the guest's hours, and beyond
// his strength.
ANSWER(mid::THIRD_ANNIVERSARY_BOSS_FIGHT_RESULT) {
  const int64_t told = request["damage"].integer();
  if (told < 0) throw Refusal{implausibleResult};
  const bool isLate =
      !fair::isGuestThere(secondOfDay(world.now())) &&
      !fair::isGuestThere(secondOfDay(world.now()) - static_cast<int>(maxFightSeconds));
  if (isLate) throw Refusal{notPossible};
  playableDetails(world, foundersFair);
  const BegunFight fight =
      fightFromResult(player, {CampaignType::THIRD_ANNIVERSARY_BOSS, 0, request});
  takeItem(player, misc().thirdAnniversaryBossTicket, 1);
  settleFight(player, fight, 1);

  const int day = dayCount(world);
  const double life = vyn::monsterRecord(fair::bossOn(day, 1)).getHpLimit(false);
  const int64_t damage = std::min(told, static_cast<int64_t>(life));
  Value& info = playableDetails(world, foundersFair).edit("boss_info");
  const int64_t total = info["self_damage"].integer() + damage;
  info.set("self_damage", total)
      .set("today_damage", info["today_damage"].integer() + damage)
      .set("challenge_times", info["challenge_times"].toInt() + 1);
  const Standings ranking = fightersNow(player, world);
  Value reply{{"self_damage", total}, {"self_rank", ranking.rank(total)}};
  if (Value above = ranking.above(total)) {
    reply.set("pre_np_info", above.set("rank", above["pre_rank"]));
  }
  return reply;
}

ANSWER(mid::THIRD_ANNIVERSARY_BOSS_PERSON_AWARD) {
  const int step = request["award_id"].toInt();
  if (step <= fair::damage || step > fair::wishes) throw Refusal{notPossible};
  return {{"awards", claimStep(world, foundersFair, step)}};
}

ANSWER(mid::THIRD_ANNIVERSARY_BOSS_RANK) {
  const int64_t own = damageIn(activityDetails(world, foundersFair));
  return {{"rank_list", fightersNow(player, world).list(player, own)},
          {"own", {{"rank", fightersNow(player, world).rank(own)}, {"damage", own}}}};
}

// "given fair_damage 2500000": the player has done this much damage to the guests.
PREPARATION(fair_damage) {
  playableDetails(world, foundersFair).edit("boss_info").set("self_damage", words[0]);
}

VETERAN(founders_fair, Features) {
  grant(player, {{misc().thirdAnniversaryBossTicket, 3}, {misc().activityAnniversaryWishCoin, 2}});
  Value& details = playableDetails(world, foundersFair);
  for (const char* word : {"1", "2", "5"}) {
    vyn::setField(details, std::string("collect_info.words.") + word, 1);
  }
}

}  // namespace server
