#include "server/answers/activities/activity_rounds.h"

#include <set>

#include "base/models/no_model_access.h"
#include "base/tables/gift.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/activities/draws.h"
#include "server/answers/activities/event_calendar.h"
#include "server/answers/activities/steps.h"
#include "server/answers/shops/store.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/veteran.h"

// "activities" holds {first_day, details} by activity, with is_over once it has ended, and
// owes_letters until its prizes have gone out.
namespace server {
using vyn::Activity;
using vyn::ActivityCount;
using vyn::AwardStep;
using vyn::mid;

namespace {

// -- Which activities run here

std::set<int> runningIds() {
  std::set<int> ids;
  for (const ServedActivity& own : Registered<ServedActivity>::all()) ids.insert(own.id);
  for (const Activity& row : Registered<Activity>::all()) {
    if (row.steps) ids.insert(row.id);
  }
  return ids;
}

bool runsHere(int activity) {
  const auto& parts = Registered<ServedActivity>::all();
  return isInTable(parts, activity, &ServedActivity::id) ||
         std::ranges::any_of(Registered<Activity>::all(), [activity](const Activity& row) {
           return row.id == activity && row.steps;
         });
}

// Several features may have a part in one event.
template <class Deed>
void eachPart(int activity, const Deed& deed) {
  for (const ServedActivity& part : Registered<ServedActivity>::all()) {
    if (part.id == activity) deed(part);
  }
}

template <class Deed>
void eachCount(const Activity& row, const Deed& deed) {
  for (const ActivityCount& count : row.counts) deed(count);
  if (!row.countsOfTable) return;
  for (const ActivityCount& count : row.countsOfTable()) deed(count);
}
template <class Deed>
void eachCount(int activity, const Deed& deed) {
  for (const Activity* row : Activity::rowsOf(activity)) eachCount(*row, deed);
}

// -- Rounds

// Some events count from the player's own first day.
const AsTimePasses noteFirstDay{[](Value& player, int64_t now) {
  if (!player.has("first_day")) player.set("first_day", dayOf(now));
}};

// The length comes from the calendar, or else from the activity's own part.
Round wholeRound(int activity, int64_t firstDay) {
  Round round = roundFrom(activity, firstDay);
  if (isInCalendar(activity)) return round;
  eachPart(activity, [&](const ServedActivity& part) {
    if (part.days >= 0) round.days = part.days;
  });
  return round;
}

// Rounds that follow one another, the first from the day on which the player gets the activity.
Round roundOfItsOwn(int activity, Value& player, int64_t day) {
  // A first day in the future means that the clock is wrong, or was wrong then. The round continues
  // from today.
  if (keptRound(player, activity)["first_day"].integer() > day) {
    editRound(player, activity).set("first_day", day);
  }
  const Value& last = keptRound(player, activity);
  const Round round = wholeRound(activity, last ? last["first_day"].integer() : day);
  return round.isOver(day) ? wholeRound(activity, day) : round;
}

std::optional<Round> roundOn(int activity, Value& player, int64_t day) {
  if (const Value& opened = player["opened_events"][std::to_string(activity)]) {
    const Round round = wholeRound(activity, opened.integer());
    if (day < round.endDay() + daysAfterEnd) return round;
  }
  if (!isInCalendar(activity) || (player["has_all_events"] && !isBonus(activity))) {
    return roundOfItsOwn(activity, player, day);
  }
  return roundOfYear(activity, day, player["first_day"].integer());
}

// Some counts are shared by all players of the region: the others' share grows with time.
void addOthers(int activity, const Round& round, Value& details, int64_t now) {
  const int64_t end = round.days < 0 ? now : std::min(now, startOfDay(round.endDay()));
  const int64_t minutes = std::max<int64_t>(0, end - startOfDay(round.firstDay)) / 60;
  eachCount(activity, [&](const ActivityCount& count) {
    if (count.othersPerHour == 0) return;
    vyn::addToField(details, count.place, count.othersPerHour * minutes / 60);
  });
}

Value recordOf(int activity, const Round& round, const Value& details) {
  return {{"table_id", activity},
          {"is_open", 1},
          {"days", round.days},
          {"start_time", startOfDay(round.firstDay)},
          {"end_time", round.days < 0 ? 0 : startOfDay(round.endDay())},
          {"details", details}};
}

// The record as clients get it, with the details that aren't stored.
Value toldRecord(int activity, const Round& round, Value details, World& world) {
  addOthers(activity, round, details, world.now());
  eachPart(activity, [&](const ServedActivity& part) {
    if (part.tell) part.tell(details, world.player, world);
    if (part.run && vyn::fieldAt(details, part.run).isNothing()) {
      vyn::setField(details, part.run, 0);
    }
  });
  return recordOf(activity, round, details);
}

// Also for steps that were added to the game since the round began.
void countNewSteps(int activity, const Round& round, Value& details, World& world) {
  const Value record = toldRecord(activity, round, details, world);
  for (const AwardStep& step : stepsOf(record, world.player, world.now())) {
    if (!step.taken) resetTakenCount(details, step);
  }
}

void beginCount(Value& details, const ActivityCount& count, int64_t number) {
  const Value mission{{"count", number}, {"is_complete", 0}, {"is_award", 0}};
  vyn::setField(details, count.place, count.isMission ? mission : Value(number));
}

Value detailsAtBegin(int activity, const Round& round, World& world) {
  Value details = Value::record();
  const auto add = [&details](const Value& more) {
    for (const auto& [field, value] : more.fields()) details.set(field, value);
  };
  eachPart(activity, [&](const ServedActivity& part) {
    if (part.begin) add(part.begin(world.player, world));
  });
  for (const Activity* row : Activity::rowsOf(activity)) add(row->details);
  const int64_t day = dayOf(world.now()) - round.firstDay + 1;
  eachCount(activity, [&](const ActivityCount& count) {
    beginCount(details, count, count.deed == deed::daysPassed ? day : count.deed == deed::came);
  });
  countNewSteps(activity, round, details, world);
  return details;
}

void endDay(int activity, World& world) {
  Value details = keptRound(world.player, activity)["details"];
  eachPart(activity, [&](const ServedActivity& part) {
    if (part.endDay) part.endDay(details, world.player);
  });
  editRound(world.player, activity).set("details", details);
}

// A step that opens on a certain day is also for players who no longer came by then.
void countDaysToTheEnd(int activity, const Round& round, Value& details) {
  eachCount(activity, [&](const ActivityCount& count) {
    if (count.deed == deed::daysPassed) beginCount(details, count, round.days);
  });
}

void endRound(int activity, World& world) {
  endDay(activity, world);
  editRound(world.player, activity).set("is_over", true).set("owes_letters", true);
}

// A fight that began in time may still reach a gift or a better rank.
bool mayStillCount(int activity, const World& world) {
  const Value& kept = keptRound(world.player, activity);
  const Round round = wholeRound(activity, kept["first_day"].integer());
  return world.now() < startOfDay(round.endDay()) + maxFightSeconds;
}

void sendLetters(int activity, World& world) {
  const Round round =
      wholeRound(activity, keptRound(world.player, activity)["first_day"].integer());
  editRound(world.player, activity).remove("owes_letters");
  Value& details = editRound(world.player, activity).edit("details");
  countDaysToTheEnd(activity, round, details);
  eachPart(activity, [&](const ServedActivity& part) {
    if (part.playOut) part.playOut(details, world.player);
  });
  const Value kept = keptRound(world.player, activity)["details"];
  const auto told = [&](const Value& now) { return toldRecord(activity, round, now, world); };
  Value left = kept;
  mailDrawsLeft(told(kept), left, world.player);
  mailUnclaimedAwards(left, told, world.player);
  eachPart(activity, [&](const ServedActivity& part) {
    if (part.end) part.end(kept, world.player);
  });
}

// Returns today's round. Ends the last one if it is over, and sets up the details of a new one.
std::optional<Round> advanceRound(int activity, World& world) {
  const int64_t today = dayOf(world.now());
  const std::optional<Round> round = roundOn(activity, world.player, today);
  const bool runs = round && round->hasBegun(today) && !round->isOver(today);
  const Value last = keptRound(world.player, activity);
  // If a round that has ended runs again, the machine's clock was wrong when it ended. It
  // continues, unless its letters were already sent.
  const bool isBack = runs && last["is_over"] && last["first_day"].integer() == round->firstDay;
  if (isBack && last["owes_letters"]) {
    for (const char* end : {"is_over", "owes_letters"})
      editRound(world.player, activity).remove(end);
    return round;
  }
  const bool isNew = !last || !round || isBack || last["first_day"].integer() != round->firstDay;
  if (last && !last["is_over"] && (isNew || !runs)) endRound(activity, world);
  if (keptRound(world.player, activity)["owes_letters"] &&
      ((runs && isNew) || !mayStillCount(activity, world)))
    sendLetters(activity, world);
  if (runs && isNew) {
    const Value details = detailsAtBegin(activity, *round, world);
    editRound(world.player, activity) = {{"first_day", round->firstDay}, {"details", details}};
  }
  return round;
}

bool isClosing(const Value& player, int activity) {
  const Round round = roundFrom(activity, keptRound(player, activity)["first_day"].integer());
  return isInCalendar(activity) && round.isClosing(player["day"].integer());
}

bool isOldEnough(const Value& player, int activity) {
  return player["lev"].integer() >= vyn::tables::activities->levelReq(activity);
}

// -- Counting

void countUpTo(Value& player, int activity, const ActivityCount& count, int64_t added) {
  const int64_t firstDay = keptRound(player, activity)["first_day"].integer();
  if (count.onDay != 0 && player["day"].integer() - firstDay + 1 != count.onDay) return;
  const std::string place = count.isMission ? count.place + ".count" : count.place;
  const int64_t now = vyn::fieldAt(keptRound(player, activity)["details"], place).integer();
  if (count.max > 0) added = std::min(added, count.max - now);
  if (added <= 0) return;
  countForActivity(player, activity, place, added);
  const bool isComplete = count.isMission && now + added >= count.max;
  if (isComplete) countForActivity(player, activity, count.place + ".is_complete", 1);
}

void countDeedFor(Value& player, const Activity& row, const Deed& done) {
  eachCount(row, [&](const ActivityCount& count) {
    if (done.countsFor({count.deed, count.kind, count.id}))
      countUpTo(player, row.id, count, done.count);
  });
}

const Registered<DeedListener> activityCounts{{[](Value& player, const Deed& done) {
  for (const Activity& row : Registered<Activity>::all()) countDeedFor(player, row, done);
}}};

void beginDay(int activity, const Round& round, World& world) {
  endDay(activity, world);
  Value details = keptRound(world.player, activity)["details"];
  countNewSteps(activity, round, details, world);
  eachCount(activity, [&](const ActivityCount& count) {
    if (count.isDaily) beginCount(details, count, 0);
  });
  const Value record = toldRecord(activity, round, details, world);
  for (const AwardStep& step : stepsOf(record, world.player, world.now())) {
    if (step.isDaily) resetTakenCount(details, step);
  }
  eachPart(activity, [&](const ServedActivity& part) {
    if (part.newDay) part.newDay(details, world.player, world);
  });
  editRound(world.player, activity).set("details", details);
}

void advanceActivities(Value& player, World& world, int64_t passed) {
  const Value yesterday = player;  // one activity may load another and so advance it early
  for (int id : runningIds()) {
    const Value before = keptRound(yesterday, id);
    const std::optional<Round> round = advanceRound(id, world);
    const Value& now = keptRound(player, id);
    if (!before || now["is_over"] || now["first_day"] != before["first_day"]) continue;
    beginDay(id, *round, world);
    for (const Activity* row : Activity::rowsOf(id)) {
      countDeedFor(player, *row, {.name = deed::came});
      countDeedFor(player, *row, {.name = deed::daysPassed, .count = passed});
    }
  }
}
const Registered<AtNewDay> activityDays{{advanceActivities}};

const Registered<EachSecond> lettersAfterTheEnd{{[](Value& player, World& world) {
  const Value rounds = player["activities"];
  for (const auto& [id, round] : rounds.fields()) {
    if (round["owes_letters"]) advanceRound(Value(id).toInt(), world);
  }
}}};

// Whether something free of this activity can be claimed.
bool hasRedMark(const Value& player, int activity, World& world) {
  const Value& kept = keptRound(player, activity);
  if (!kept || kept["is_over"]) return false;
  const Round round = wholeRound(activity, kept["first_day"].integer());
  const Value record = toldRecord(activity, round, kept["details"], world);
  const vyn::ActivityFacts facts = factsOf(record, player, world.now());
  bool waits = false;
  eachPart(activity,
           [&](const ServedActivity& part) { waits |= part.hasRedMark && part.hasRedMark(facts); });
  const vyn::NoModelAccess rule;
  return waits || vyn::hasReadyStep(facts);
}

// When an action elsewhere makes something claimable, this notice makes clients reload the list.
const Registered<OnClientSync> comesWithinReach{{[](const Value& known, World& world) {
  const Value rounds = world.player["activities"];
  for (const auto& [id, round] : rounds.fields()) {
    const int activity = Value(id).toInt();
    if (round == known["activities"][id] || !hasRedMark(world.player, activity, world)) continue;
    if (!hasRedMark(known, activity, world))
      return world.pushNotice(vyn::NoticeType::LEVEL_CHARGE_REDMARK);
  }
}}};

// -- What the phone's store sells

struct Pack {
  int activity = 0;
  AwardStep step = {};
};

// Also one that was paid for while it was still cheaper.
Pack packWith(int chargeID, World& world) {
  for (const int64_t moment : {world.now(), world.now() - OneDaySec}) {
    for (int id : runningIds()) {
      for (AwardStep& step : stepsOf(activityRecord(world, id), world.player, moment)) {
        if (step.offer && step.offer->chargeID == chargeID) return {id, step};
      }
    }
  }
  return {};
}

Value sellPack(int chargeID, Value& player, World& world) {
  const Pack pack = packWith(chargeID, world);
  const Value awards = take(world, pack.activity, pack.step, {});
  int64_t counted = 0;
  for (int gift : pack.step.gifts) counted += vyn::tables::gift->vipExp(gift);
  countTowardsVip(player, Value(pack.step.offer->price).number(), awards, counted);
  return {{"items", awards}};
}
const Registered<StoreProduct> packs{
    {[](int chargeID, World& world) { return packWith(chargeID, world).activity != 0; }, sellPack}};

std::optional<AwardStep> findStep(World& world, int activity, int id, const Value& choice) {
  for (AwardStep& step : stepsOf(activityRecord(world, activity), world.player, world.now())) {
    if (step.id == id && !step.offer &&
        (step.sub == 0 || choice["sub_award_id"] == Value(step.sub)))
      return step;
  }
  return std::nullopt;
}

}  // namespace

const Value& keptRound(const Value& player, int activity) {
  return player["activities"][std::to_string(activity)];
}

Value& editRound(Value& player, int activity) {
  return player.edit("activities").edit(std::to_string(activity));
}

Value activityRecord(World& world, int id) {
  if (!runsHere(id)) throw Refusal{notPossible};
  const std::optional<Round> round = advanceRound(id, world);
  if (!round) return {};
  const Value& kept = keptRound(world.player, id);
  const bool wasBegun = kept["first_day"] == Value(round->firstDay);
  if (!wasBegun) {
    return recordOf(id, *round, Value::record()).set("is_open", 0);
  }
  Value record = toldRecord(id, *round, kept["details"], world);
  if (kept["is_over"]) return record.set("is_open", 0);
  eachPart(id, [&](const ServedActivity& part) {
    if (part.isOpen && !part.isOpen(record["details"], world.player)) record.set("is_open", 0);
  });
  return record;
}

Value detailsNow(World& world, int activity, const std::vector<const char*>& fields) {
  const Value details = activityRecord(world, activity)["details"];
  Value now = Value::record();
  for (const char* field : fields) now.set(field, details[field]);
  return now;
}

bool isActivityOpen(World& world, int activity) {
  return runsHere(activity) && activityRecord(world, activity)["is_open"].integer() == 1;
}

Value& activityDetails(World& world, int activity) {
  const Value record = activityRecord(world, activity);
  const Value& kept = keptRound(world.player, activity);
  if (!record || !kept || kept["is_over"]) throw Refusal{eventIsOver};
  if (record["is_open"].integer() != 1 || !isOldEnough(world.player, activity)) {
    throw Refusal{notPossible};
  }
  return editRound(world.player, activity).edit("details");
}

bool isActivityPlayable(World& world, int activity) {
  return isActivityOpen(world, activity) && isOldEnough(world.player, activity) &&
         !isClosing(world.player, activity);
}

Value& playableDetails(World& world, int activity) {
  Value& details = activityDetails(world, activity);
  if (isClosing(world.player, activity)) throw Refusal{eventIsOver};
  return details;
}

Value& detailsForGameEnd(World& world, int activity) {
  activityRecord(world, activity);  // the event may end here
  if (!keptRound(world.player, activity)) throw Refusal{eventIsOver};
  return editRound(world.player, activity).edit("details");
}

Value& detailsForFightResult(World& world, int activity) {
  Value& details = detailsForGameEnd(world, activity);
  const Round round =
      wholeRound(activity, keptRound(world.player, activity)["first_day"].integer());
  const int64_t sinceClose = world.now() - startOfDay(round.endDay() - round.closingDays);
  const bool isJustOver = round.days >= 0 && sinceClose >= 0 && sinceClose < maxFightSeconds;
  return isJustOver ? details : playableDetails(world, activity);
}

void countForActivity(Value& player, int activity, std::string_view place, int64_t count) {
  const Value& round = keptRound(player, activity);
  if (!round || round["is_over"] || isClosing(player, activity)) return;
  vyn::addToField(editRound(player, activity).edit("details"), place, count);
}

Value claimStep(World& world, int activity, int step, const Value& choice) {
  activityDetails(world, activity);
  const std::optional<AwardStep> found = findStep(world, activity, step, choice);
  if (!found) throw Refusal{notPossible};
  return take(world, activity, *found, choice);
}

ANSWER(mid::ACTIVITIES) {
  Value list = Value::list();
  for (int id : runningIds()) {
    if (const Value record = activityRecord(world, id)) list.add(record);
  }
  return {{"list", list}};
}

// Screens ask whether an activity runs, so one that doesn't is no reason to refuse.
ANSWER(mid::LOAD_SINGLE_ACTIVITY) {
  const int id = request["activity_id"].toInt();
  const Value record = runsHere(id) ? activityRecord(world, id) : Value();
  return record ? record : Value::record();
}

ANSWER(mid::GET_ACTIVITY_REWARD) {
  const int id = request["activity_id"].toInt();
  Answer claim = nullptr;
  bool claimsLate = false;
  eachPart(id, [&](const ServedActivity& part) {
    if (part.claim) claim = part.claim;
    claimsLate |= part.claimsLate;
  });
  if (claimsLate && !isActivityOpen(world, id)) return claim(request, player, world);
  activityDetails(world, id);
  if (const auto step = findStep(world, id, request["award_id"].toInt(), request)) {
    Value reply{{"awards", take(world, id, *step, request)}};
    eachPart(id, [&](const ServedActivity& part) {
      if (part.tellClaim) part.tellClaim(reply, *step, activityRecord(world, id)["details"]);
    });
    return reply;
  }
  if (!claim) throw Refusal{notPossible};
  return claim(request, player, world);
}

// The veteran has all events at once, again and again.
VETERAN(all_events, Level) { player.set("has_all_events", true); }

// "given event 1304 3": the event begins in 3 days, or today without a second number. After that
// round the player follows the calendar again.
PREPARATION(event) {
  player.edit("opened_events").set(words[0].text(), dayOf(world.now()) + words[1].integer());
  editRound(player, words[0].toInt()) = {};
}

}  // namespace server
