#include "game/events/anniversaries/fifth/boss/boss_tables.h"

#include "game/battle/rules/fighter/fighter_record.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/events/anniversaries/fifth/feast.h"
#include "server/answers/guild/lending.h"
#include "server/answers/social/chat.h"
#include "server/bought_tries.h"
#include "server/fights.h"
#include "server/veteran.h"

// The uninvited guest of A Hundred Presents. The details keep as `boss_info` what the player has
// done: harm, the score `point`, is_award with a flag for each award of it, the challenges of today
// (free) and those that were paid for (paid), and how many common awards came by mail (mailed).
// What the others do to him follows from the time.
namespace server {
namespace {

using vyn::mid, vyn::nth, vyn::CampaignType;

const BoughtTries boughtChallenges{"paid"};

const vyn::FifthAnniBossTable& lives() { return *vyn::tables::fifthAnniBoss; }
const vyn::FifthAnniBossMisc& guestMisc() { return *vyn::tables::fifthAnniBossMisc; }

// -- Everybody against one

// On the last day but one, the damage by others is enough to drive him off.
SharedBoss guestAfter(int64_t ownHarm, const Value& player, int64_t now) {
  constexpr int64_t blow = 150'000;
  constexpr double hoursToLast = 216;
  const std::vector<int64_t> all(lives().ids().size(), guestMisc().totalHp);
  const double blows = static_cast<double>(guestMisc().totalHp * std::ssize(all)) / blow;
  const int64_t day = firstDayOfFeast(player);
  const Crowd others{
      .seed = feast + 1 + day, .since = startOfDay(day), .perHour = blows / hoursToLast};
  return bossAfterDamage(all, ownHarm + others.count(std::min(now, endOfFeast(player) - 1)) * blow);
}

int difficultyOf(const SharedBoss& foe) {
  return std::min(foe.fallen + 1, static_cast<int>(lives().ids().size()));
}

int stageOn(const Value& player, int difficulty, int64_t now) {
  const auto stages = std::max<int64_t>(std::ssize(lives().battleId(difficulty)), 1);
  return 1 + static_cast<int>((dayOf(now) - firstDayOfFeast(player)) % stages);
}

// How many common awards are due from all his lives so far.
int64_t commonAwards(const SharedBoss& foe) {
  const vyn::FifthAnniBossServerAwardTable& awards = *vyn::tables::fifthAnniBossServerAward;
  const auto ofThis = std::ranges::count_if(awards.getIds(), [&](int award) {
    return foe.left > 0 && vyn::uninvited::isSharedAwardReached(award, foe.left);
  });
  return foe.fallen * std::ssize(awards.getIds()) + ofThis;
}

// Those that haven't been sent yet go out in one letter.
void mailCommon(Value& info, Value& player, int64_t now) {
  const vyn::FifthAnniBossServerAwardTable& awards = *vyn::tables::fifthAnniBossServerAward;
  const int64_t due = commonAwards(guestAfter(info["harm"].integer(), player, now));
  const int64_t sent = info["mailed"].integer();
  if (due <= sent) return;
  Mail letter{.title = "Out of the uninvited guest's sack",
              .content = "Everybody hit him, so there is something for everybody."};
  for (int64_t i = sent; i < due; ++i) {
    const auto number = static_cast<size_t>(i % std::ssize(awards.getIds()));
    letter.unwrap(player, awards.giftId(awards.getIds()[number]));
  }
  info.set("mailed", due);
  sendMail(player, letter);
}

// -- The round

// A team of level 40 gets some 80 points in a fight.
Standings throwers(const Value& player, double grown = 1) {
  return {.seed = feast + 2 + firstDayOfFeast(player),
          .best = 7200,
          .middle = 1900,
          .grown = grown,
          .field = "point"};
}

Value beginGuest(const Value&, World&) {
  const std::vector<int> none(vyn::tables::fifthAnniBossPersonAward->ids().size());
  return {{"boss_info",
           {{"harm", 0},
            {"point", 0},
            {"is_award", none},
            {"free", guestMisc().challengesADay},
            {"buy_time", 0},
            {"mailed", 0}}}};
}

void turnGuestsDay(Value& details, const Value&, World& world) {
  Value& info = details.edit("boss_info");
  info.set("free", guestMisc().challengesADay).set("buy_time", 0);
  mailCommon(info, world.player, world.now());
}

void tellOfGuest(Value& details, const Value& player, World& world) {
  Value& info = details.edit("boss_info");
  const SharedBoss foe = guestAfter(info["harm"].integer(), player, world.now());
  const int difficulty = difficultyOf(foe);
  const Value& fight = player["fights"][std::to_string(CampaignType::FIFTH_ANNIVERSARY_BOSS)];
  info.set("boss_hp", foe.left)
      .set("boss_kill", foe.fallen + 1)
      .set("diffculty", difficulty)
      .set("stage", stageOn(player, difficulty, world.now()))
      .set("is_fighting", fight && !fight["ended"] ? 1 : 0)
      .set("challenge_time", boughtChallenges.left(info, info["free"].integer()));
  boughtChallenges.clear(info);
  for (const char* kept : {"harm", "free", "mailed"}) info.remove(kept);
}

void endGuest(const Value& details, Value& player) {
  Value info = details["boss_info"];
  mailCommon(info, player, endOfFeast(player));
  refundTries(boughtChallenges, info, player, feast);
  const int rank = throwers(player).rank(info["point"].integer());
  const vyn::FifthAnniBossRankTable& tiers = *vyn::tables::fifthAnniBossRank;
  const int tier = mailRankGift(player, "The uninvited guest is gone", tiers, rank);
  if (const int bubble = tier > 0 ? tiers.bubbleId(tier) : 0) grantBubble(player, bubble);
}

const Registered<ServedActivity> uninvitedGuest{{.id = feast,
                                                 .begin = beginGuest,
                                                 .newDay = turnGuestsDay,
                                                 .tell = tellOfGuest,
                                                 .end = endGuest}};

Value guestInfo(World& world) { return activityRecord(world, feast)["details"]["boss_info"]; }

// -- Fighting him

ANSWER(mid::FIFTH_ANNI_BOSS_GET_INFO) {
  mailCommon(activityDetails(world, feast).edit("boss_info"), player, world.now());
  return guestInfo(world);
}

ANSWER(mid::FIFTH_ANNI_BOSS_BUY_CHALLENGE_TIME) {
  const int bought = playableDetails(world, feast)["boss_info"]["buy_time"].toInt();
  const int price = guestMisc().priceAfter(bought);
  Value& info = playableDetails(world, feast).edit("boss_info");
  buyTries(boughtChallenges, info.set("buy_time", bought + 1), player, 1, price);
  return Value::record();
}

ANSWER(mid::FIFTH_ANNI_BOSS_START_FIGHT) {
  playableDetails(world, feast);
  const Value info = guestInfo(world);
  if (info["challenge_time"].integer() < 1) throw Refusal{notPossible};
  beginFight(world, {.campaignType = CampaignType::FIFTH_ANNIVERSARY_BOSS,
                     .stage = feast,
                     .team = request,
                     .rules = {.allowsRent = true},
                     .kept = {{"battle", vyn::uninvited::battleOf(info)}}});
  payRent(player, request);
  return Value::record();
}

// However a fight ends, it has cost a challenge. Its damage counts only up to the life that he had
// when it began.
ANSWER(mid::FIFTH_ANNI_BOSS_FIGHT_RESULT) {
  const int64_t told = request["damage"].integer();
  if (told < 0) throw Refusal{implausibleResult};
  detailsForGameEnd(world, feast);
  const BegunFight fight = endFight(player, CampaignType::FIFTH_ANNIVERSARY_BOSS, feast);
  settleFight(player, fight, 1);
  const int guest = nth(vyn::tables::battle->fight1(fight.kept["battle"].toInt()), 1);
  const auto life = static_cast<int64_t>(vyn::monsterRecord(guest).getHpLimit(false));
  const int64_t damage = std::min(told, life);

  Value& info = detailsForGameEnd(world, feast).edit("boss_info");
  const int64_t harm = info["harm"].integer();
  const SharedBoss before = guestAfter(harm, player, world.now());
  const SharedBoss after = guestAfter(harm + damage, player, world.now());
  const int64_t free = info["free"].integer();
  useTries(boughtChallenges, info, player, free);
  info.set("free", std::max<int64_t>(free - 1, 0))
      .set("harm", harm + damage)
      .set("point", info["point"].integer() + vyn::uninvited::pointsFor(damage));
  // After the event, everything due has already been sent.
  if (isActivityOpen(world, feast)) mailCommon(info, player, world.now());
  Value awards = Value::list();
  if (after.fallen > before.fallen) {
    awards = grantGift(player, lives().award(difficultyOf(before)));
  }
  return {{"awards", awards}};
}

// -- Prizes

ANSWER(mid::FIFTH_ANNI_BOSS_GET_AWARD) {
  const int award = request["award_id"].toInt();
  if (!vyn::tables::fifthAnniBossPersonAward->has(award)) throw Refusal{notPossible};
  return {{"awards", claimStep(world, feast, vyn::uninvited::awardSteps + award)}};
}

ANSWER(mid::FIFTH_ANNI_BOSS_GET_ALL_AWARD) {
  Value awards = Value::list();
  for (int award : vyn::tables::fifthAnniBossPersonAward->ids()) {
    if (!vyn::uninvited::isDue(activityDetails(world, feast)["boss_info"], award)) continue;
    for (const Value& one : claimStep(world, feast, vyn::uninvited::awardSteps + award)) {
      awards.add(one);
    }
  }
  if (awards.empty()) throw Refusal{notPossible};
  return {{"awards", awards}, {"info", {{"is_award", guestInfo(world)["is_award"]}}}};
}

ANSWER(mid::FIFTH_ANNI_BOSS_GET_RANK) {
  const int64_t own = activityDetails(world, feast)["boss_info"]["point"].integer();
  const int64_t start = startOfDay(firstDayOfFeast(player));
  const Standings ranking =
      throwers(player, elapsedFraction(start, endOfFeast(player), world.now()));
  Value ranks = Value::list();
  for (const Value& who : ranking.list(player, own)) {
    ranks.add({{"player_info", who}, {"point", who["point"]}});
  }
  return {{"self_rank", ranking.rank(own)}, {"rank_list", ranks}};
}

// "given uninvited 310 40000": the player has this many points, and the guest has this much life
// left.
PREPARATION(uninvited) {
  Value& info = playableDetails(world, feast).edit("boss_info");
  info.set("point", words[0]);
  if (words.size() < 2) return;
  info.set("harm", guestAfter(0, player, world.now()).left - words[1].integer());
}

}  // namespace
}  // namespace server
