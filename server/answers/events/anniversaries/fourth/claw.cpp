#include "game/events/anniversaries/fourth/claw/claw.h"

#include "engine/core/random.h"
#include "game/activities/draws/prize_pool.h"
#include "game/events/anniversaries/fourth/claw/claw_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/prize_announcer.h"
#include "server/mail.h"
#include "server/veteran.h"

// The claw machine. The details keep it as `act_catch`, as its window reads it.
namespace server {
namespace {

using vyn::Activities, vyn::clawGift, vyn::mid;
using vyn::tables::clawMisc;

constexpr int slots = vyn::Claw::slots;

const vyn::ActivityUfocatcherTable& dolls() { return *vyn::tables::fourthAnniUfocatcherTable; }

std::vector<int> deal(int count) {
  vyn::PrizePool pool;
  for (int kind : dolls().ids()) {
    pool.prizes.push_back({.id = kind, .weight = static_cast<double>(dolls().appearRate(kind))});
  }
  Value drawn = Value::record();
  return pool.draw(drawn, count);
}

// For a game whose end the client never reported.
void mailConsolation(Value& player) {
  mailGift(player, "From the claw machine",
           "Your last game ended without a doll, so here is a little something.",
           clawMisc->consolation);
}

const Registered<ServedActivity> clawMachine{
    {.id = Activities::FourthAnniversary,
     .begin = [](const Value&, World&) -> Value {
       return {{"act_catch",
                {{"award_times", 0},
                 {"pos_info", deal(slots)},
                 {"is_catching", 0},
                 {"end_time", 0},
                 {"refresh_times", 0}}}};
     },
     .end =
         [](const Value& details, Value& player) {
           const Value& machine = details["act_catch"];
           if (machine["is_catching"].toInt() == 1) mailConsolation(player);
           mailGift(player, "From the claw machine",
                    "You played often enough to earn this, but never picked it up.",
                    vyn::clawBonus(1),
                    machine["award_times"].integer() / std::max(clawMisc->bonusAt, 1));
         }}};

Value& playedMachine(World& world) {
  return playableDetails(world, Activities::FourthAnniversary).edit("act_catch");
}

int choiceIn(const Value& request) {
  const int choice = request["sub_id"].toInt();
  if (choice != 1 && choice != 2) throw Refusal{notPossible};
  return choice;
}

void count(Value& machine, int catches) {
  machine.set("award_times", machine["award_times"].integer() + catches);
}

void endGame(Value& machine) { machine.set("is_catching", 0).set("end_time", 0); }

}  // namespace

ANSWER(mid::FOURTH_ANNI_UFOCATCHER_START_CATCH) {
  Value& machine = playedMachine(world);
  if (machine["is_catching"].toInt() == 1) {
    if (world.now() <= machine["end_time"].integer()) throw Refusal{notPossible};
    mailConsolation(player);
  }
  if (itemCount(player, clawMisc->coin) > 0) {
    takeItem(player, clawMisc->coin, 1);
  } else {
    pay(player, "crystal", clawMisc->price);
  }
  count(machine, 1);
  machine.set("is_catching", 1).set("end_time", world.now() + clawMisc->seconds);
  return {{"award_times", machine["award_times"]},
          {"server_time", world.now()},
          {"end_time", machine["end_time"]}};
}

ANSWER(mid::FOURTH_ANNI_UFOCATCHER_CATCH) {
  constexpr int64_t onTheWay = 2;  // seconds that a request may take
  Value& machine = activityDetails(world, Activities::FourthAnniversary).edit("act_catch");
  const int slot = request["idx"].toInt(), choice = choiceIn(request);
  if (machine["is_catching"].toInt() != 1 || slot < 1 || slot > slots ||
      world.now() > machine["end_time"].integer() + onTheWay) {
    throw Refusal{notPossible};
  }
  const int kind = machine["pos_info"][static_cast<size_t>(slot - 1)].toInt();
  if (!engine::dice().chance(dolls().catchRate(kind) / 100.0)) return {{"is_success", 0}};
  endGame(machine);
  machine.set("pos_info", deal(slots));  // each game has a choice of its own
  return {{"is_success", 1},
          {"pos_info", machine["pos_info"]},
          {"awards", Value::list({grantGift(player, clawGift(kind, choice))})}};
}

// Ends a game, because its time is over or the player leaves.
ANSWER(mid::FOURTH_ANNI_UFOCATCHER_END_CATCH) {
  Value& machine = activityDetails(world, Activities::FourthAnniversary).edit("act_catch");
  if (machine["is_catching"].toInt() != 1) throw Refusal{notPossible};
  endGame(machine);
  return {{"awards", Value::list({grantGift(player, clawMisc->consolation)})},
          {"pos_info", machine["pos_info"]}};
}

// It takes one of the dolls that are there; those that sit loosely come more often.
ANSWER(mid::FOURTH_ANNI_UFOCATCHER_AUTO_CATCH) {
  Value& machine = playedMachine(world);
  const int times = request["times"].toInt(), choice = choiceIn(request);
  if ((times != 1 && times != 10) || machine["is_catching"].toInt() == 1) {
    throw Refusal{notPossible};
  }
  takeItem(player, clawMisc->ticket, times);
  count(machine, times);
  Value awards = Value::list();
  int firstSlot = 0;
  for (int i = 0; i < times; ++i) {
    std::vector<double> weights;
    for (const Value& kind : machine["pos_info"]) {
      weights.push_back(dolls().catchRate(kind.toInt()));
    }
    const size_t place = engine::dice().weighted(weights);
    if (i == 0) firstSlot = static_cast<int>(place) + 1;
    Value& doll = machine.edit("pos_info").edit(place);
    awards.add(grantGift(player, clawGift(doll.toInt(), choice)));
    doll = deal(1).front();
  }
  return {{"award_times", machine["award_times"]},
          {"pos_info", machine["pos_info"]},
          {"awards", awards},
          {"first_pos", firstSlot}};
}

ANSWER(mid::FOURTH_ANNI_UFOCATCHER_CATCH_GET_EXTRA) {
  Value& machine = activityDetails(world, Activities::FourthAnniversary).edit("act_catch");
  const int choice = choiceIn(request);
  if (machine["award_times"].integer() < clawMisc->bonusAt) throw Refusal{notEnough};
  count(machine, -clawMisc->bonusAt);
  return {{"award_times", machine["award_times"]},
          {"awards", grantGift(player, vyn::clawBonus(choice))}};
}

ANSWER(mid::FOURTH_ANNI_UFOCATCHER_REFRESH) {
  Value& machine = playedMachine(world);
  if (machine["is_catching"].toInt() == 1) throw Refusal{notPossible};
  const int times = machine["refresh_times"].toInt();
  pay(player, "crystal", vyn::clawRefreshPrice(times));
  machine.set("pos_info", deal(slots)).set("refresh_times", times + 1);
  return {{"pos_info", machine["pos_info"]}, {"refresh_times", times + 1}};
}

// -- What others catch

namespace {

constexpr Crowd players{.seed = Activities::FourthAnniversary, .perHour = 1080};

// Small dolls come more often than large ones.
Value caughtBy(const Crowd::Deed& deed) {
  const int kinds = static_cast<int>(dolls().ids().size());
  const int kind = std::max(deed.number(1, kinds, 1), deed.number(1, kinds, 2));
  return {{"name", deed.person()["player_name"]},
          {"table_id", kind},
          {"sub_id", kind == vyn::ActivityUfocatcherTable::jackpot ? deed.number(1, 2, 3) : 0}};
}

const Registered<PrizeAnnouncer> jackpots{
    {.activity = Activities::FourthAnniversary,
     .prize = [](const Crowd::Deed& luck) -> Value {
       return {{"table_id", vyn::ActivityUfocatcherTable::jackpot}, {"sub_id", luck.number(1, 2)}};
     },
     .perHour = 2}};

}  // namespace

// The window asks every ten seconds at most, so it gets no catch twice.
ANSWER(mid::FOURTH_ANNI_UFOCATCHER_CATCH_LIST) {
  constexpr int64_t sinceLastAsked = 10;
  Value messages = Value::list();
  for (const Crowd::Deed& deed : players.latest(world.now() - sinceLastAsked, world.now(), 3)) {
    messages.add(caughtBy(deed));
  }
  return {{"messages", messages}};
}

VETERAN(claw_machine, Features) { grant(player, {{clawMisc->coin, 6}, {clawMisc->ticket, 25}}); }

// "given claw 12 1": this many games were counted, and the last one is still running.
PREPARATION(claw) {
  Value& machine = playedMachine(world);
  machine.set("award_times", words[0]);
  if (words[1].toInt() != 1) return;
  machine.set("is_catching", 1).set("end_time", world.now() + 99);
}

}  // namespace server
