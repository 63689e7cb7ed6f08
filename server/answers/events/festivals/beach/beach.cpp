// Bubble Reef. Which fish lie on the board, and what a stroke does to the boss, is settled here.

#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/events/festivals/beach/beach_tables.h"
#include "game/events/festivals/beach/fish_shoal.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/events/common/track_awards.h"
#include "server/belongings.h"
#include "server/bought_tries.h"
#include "server/veteran.h"

namespace server {
namespace {

using vyn::FishShoal;
using vyn::mid;

const BoughtTries boughtStrokes{"bought_strokes"};

Value& reef(World& world) { return playableDetails(world, vyn::Activities::BEACH); }

bool isRunning(const Value& details) { return details["is_fighting"].toInt() == 1; }

Value& runningGame(World& world) {
  Value& details = reef(world);
  if (!isRunning(details)) throw Refusal{notPossible};
  return details;
}

void add(Value& details, const char* field, int64_t count) {
  details.set(field, details[field].integer() + count);
}

Value toldNow(World& world, const std::vector<const char*>& fields) {
  return detailsNow(world, vyn::Activities::BEACH, fields);
}

// -- A game

void meetBoss(Value& details, int boss) {
  details.set("boss_index", boss).set("boss_hp", vyn::tables::beachBoss->getBossHp(boss));
}

void layFish(Value& details) {
  const size_t now = static_cast<size_t>(details["boss_card_index"].toInt() - 1);
  details.set("boss_card_index", 1 + engine::dice().other(now, vyn::tables::beachMatch->size()));
}

void endGame(Value& details) { details.set("is_fighting", 0).set("can_attack_times", 0); }

ANSWER(mid::START_BEACH) {
  const vyn::MiscTable& misc = *vyn::tables::misc;
  Value& details = reef(world);
  const int started = details["play_times"].toInt();
  if (isRunning(details) || started >= misc.beachBuyGameLimit) throw Refusal{notPossible};
  pay(player, "crystal", vyn::beachGamePrice(started));
  details.set("is_fighting", 1)
      .set("play_times", started + 1)
      .set("can_attack_times", boughtStrokes.left(details, misc.beachFreeAttackNum))
      .set("buy_attack_times", 0)
      .set("buy_critical_times", 0);
  meetBoss(details, 1);
  layFish(details);
  return toldNow(world, {"boss_hp", "boss_card_index", "boss_attack_times", "boss_index",
                         "buy_attack_times", "buy_critical_times", "can_attack_times",
                         "is_fighting", "play_times", "points", "award_step_n", "award_step_s"});
}

ANSWER(mid::BEACH_GIVE_UP) {
  Value& details = runningGame(world);
  endGame(details);
  meetBoss(details, 0);
  return toldNow(world, {"is_fighting", "can_attack_times", "boss_index", "boss_hp"});
}

// -- A stroke

Value awardsOf(int boss, Value& player) {
  const auto& bosses = *vyn::tables::beachBoss;
  Value awards = Value::list();
  for (const Gift& gift : giftsOf(bosses.rewardItem(boss), bosses.rewardNum(boss))) {
    awards.add(grantReward(player, gift));
  }
  return awards;
}

Value driveAway(int boss, Value& details, Value& player) {
  const auto& bosses = *vyn::tables::beachBoss;
  add(details, "points", bosses.getScore(boss));
  if (boss < bosses.getBossCount()) {
    meetBoss(details, boss + 1);
  } else {
    details.set("boss_hp", 0);
    endGame(details);
  }
  return awardsOf(boss, player);
}

// The counter shows whether a stroke was meant for an older board.
ANSWER(mid::BEACH_ATTACK) {
  Value& details = runningGame(world);
  const std::vector<int> path = request["attack_path"].integers();
  const FishShoal shoal = FishShoal::of(details["boss_card_index"].toInt());
  if (details["can_attack_times"].toInt() < 1 || !shoal.isPath(path) ||
      request["boss_attack_times"] != details["boss_attack_times"]) {
    throw Refusal{notPossible};
  }
  const bool isCritical = request["with_critical"].toInt() == 1;
  if (isCritical) {
    const int bought = details["buy_critical_times"].toInt();
    pay(player, "crystal", vyn::beachPrice(vyn::tables::misc->beachBuyCritPrice, bought));
    add(details, "buy_critical_times", 1);
  }
  useTries(boughtStrokes, details, player,
           details["can_attack_times"].integer() - boughtStrokes.count(details));
  add(details, "can_attack_times", -1);
  add(details, "boss_attack_times", 1);
  add(details, "boss_hp", -shoal.damage(path, isCritical));
  layFish(details);
  const bool isGone = details["boss_hp"].integer() <= 0;
  const Value awards =
      isGone ? driveAway(details["boss_index"].toInt(), details, player) : Value::list();
  return toldNow(world, {"can_attack_times", "buy_critical_times", "is_fighting", "points"})
      .set("boss_info",
           toldNow(world, {"boss_index", "boss_hp", "boss_card_index", "boss_attack_times"}))
      .set("awards", awards);
}

ANSWER(mid::BUY_ATTACK_TIMES) {
  const vyn::MiscTable& misc = *vyn::tables::misc;
  Value& details = runningGame(world);
  const int price = vyn::beachPrice(misc.beachBuyAttackPrice, details["buy_attack_times"].toInt());
  buyTries(boughtStrokes, details, player, misc.beachBuyAttackNum, price);
  add(details, "buy_attack_times", 1);
  add(details, "can_attack_times", misc.beachBuyAttackNum);
  return toldNow(world, {"can_attack_times", "buy_attack_times"});
}

// -- The track

ANSWER(mid::BEACH_POINT_BUY) {
  Value& details = reef(world);
  buyPoints(details, player, vyn::beachTrack(), request["num"].toInt());
  return {{"points", details["points"]}};
}

ANSWER(mid::BEACH_POINT_AWARD) {
  Value& details = reef(world);
  const Value awards = takeLevelGifts(details, player, vyn::beachTrack());
  return {{"awards", awards},
          {"award_step_n", details["award_step_n"]},
          {"award_step_s", details["award_step_s"]}};
}

const Registered<ServedActivity> reefActivity{
    {.id = vyn::Activities::BEACH,
     .begin = [](const Value&, World&) -> Value {
       Value details{{"boss_card_index", 1}};
       for (const char* count : {"boss_index", "boss_hp", "boss_attack_times", "can_attack_times",
                                 "buy_attack_times", "buy_critical_times", "is_fighting",
                                 "play_times", "points", "award_step_n", "award_step_s"}) {
         details.set(count, 0);
       }
       return details;
     },
     // A running game has its free strokes again each morning.
     .newDay =
         [](Value& details, const Value&, World&) {
           if (!isRunning(details)) return;
           details.set("can_attack_times",
                       boughtStrokes.left(details, vyn::tables::misc->beachFreeAttackNum));
         },
     .tell = [](Value& details, const Value&, World&) { boughtStrokes.clear(details); },
     .playOut =
         [](Value& details, Value& player) {
           refundTries(boughtStrokes, details, player, vyn::Activities::BEACH);
         },
     .end =
         [](const Value& details, Value& player) {
           mailLevelGifts(details, player, vyn::beachTrack(), "Bubble Reef");
         }}};

// "given reef_guest 9": the player has come as far as this guest.
PREPARATION(reef_guest) {
  const int guest = words[0].toInt();
  Value& details = reef(world);
  details.set("is_fighting", guest > 0 ? 1 : 0).set("play_times", 1).set("can_attack_times", 7);
  if (guest > 0) meetBoss(details, guest);
}

}  // namespace
}  // namespace server
