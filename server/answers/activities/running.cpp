#include "server/answers/activities/running.h"

#include <set>

#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "names/mid.h"
#include "server/answers/activities/season.h"
#include "server/answers/activities/steps.h"
#include "server/deeds.h"
#include "server/veteran.h"

// "activities" holds {first_day, details} by activity, with is_over once its prizes have gone out.
namespace server {
using vyn::Activity;
using vyn::ActivityCount;
using vyn::AwardStep;
using vyn::mid;

namespace {

// -- Which activities run here

std::set<int> runningIds() {
  std::set<int> ids;
  for (const RunningActivity& own : Registered<RunningActivity>::all()) ids.insert(own.id);
  for (const Activity& row : Registered<Activity>::all()) {
    if (row.steps) ids.insert(row.id);
  }
  return ids;
}

RunningActivity runningActivity(int id) {
  const auto& all = Registered<RunningActivity>::all();
  const auto own = std::ranges::find(all, id, &RunningActivity::id);
  if (own != all.end()) return *own;
  if (!runningIds().contains(id)) throw Refusal{notPossible};
  return {.id = id};
}

// Several features may have a part in one event.
template <class Deed>
void eachPart(int id, const Deed& deed) {
  for (const RunningActivity& part : Registered<RunningActivity>::all()) {
    if (part.id == id) deed(part);
  }
}

std::vector<ActivityCount> countsOf(int activity) {
  std::vector<ActivityCount> all;
  for (const Activity* row : Activity::rowsOf(activity)) {
    std::ranges::copy(row->counts, std::back_inserter(all));
    if (row->countsOfTable) std::ranges::copy(row->countsOfTable(), std::back_inserter(all));
  }
  return all;
}

// -- Rounds

// Those who come for the first time stand in the middle of the year like all others.
const AsTimePasses noteFirstDay{[](Value& player, int64_t now) {
  if (!player.has("first_day")) player.set("first_day", dayOf(now));
}};

const Value& keptRound(const Value& player, int activity) {
  return player["activities"][std::to_string(activity)];
}
Value& editRound(Value& player, int activity) {
  return player.edit("activities").edit(std::to_string(activity));
}

// One after the other, the first from the day on which the player hears of it.
Round roundOfItsOwn(const RunningActivity& activity, const Value& player, int64_t day) {
  const Value& last = keptRound(player, activity.id);
  Round round = roundFrom(activity.id, last ? last["first_day"].integer() : day);
  if (!isInCalendar(activity.id)) round.days = activity.days;
  if (round.isOver(day)) round.firstDay = day;
  return round;
}

std::optional<Round> roundOn(const RunningActivity& activity, const Value& player, int64_t day) {
  if (const Value& opened = player["opened_events"][std::to_string(activity.id)]) {
    const Round round = roundFrom(activity.id, opened.integer());
    if (day < round.endDay() + daysAfterEnd) return round;
  }
  if (!isInCalendar(activity.id) || (player["has_all_events"] && !isBonus(activity.id))) {
    return roundOfItsOwn(activity, player, day);
  }
  return roundOfYear(activity.id, day, player["first_day"].integer());
}

Value recordOf(int activity, const Round& round, const Value& details) {
  return {{"table_id", activity},
          {"is_open", 1},
          {"days", round.days},
          {"start_time", startOfDay(round.firstDay)},
          {"end_time", round.days < 0 ? 0 : startOfDay(round.endDay())},
          {"details", details}};
}

// Also for steps that have come into the game since the round began.
void countNewSteps(int activity, const Round& round, Value& details, Game& game) {
  for (const AwardStep& step :
       stepsOf(recordOf(activity, round, details), game.player, game.now())) {
    if (!step.taken) setNoneTaken(details, step);
  }
}

Value detailsAtBegin(const RunningActivity& activity, const Round& round, Game& game) {
  Value details = Value::record();
  eachPart(activity.id, [&](const RunningActivity& part) {
    const Value own = part.begin ? part.begin(game.player, game) : Value();
    for (const auto& [field, value] : own.fields()) details.set(field, value);
  });
  for (const Activity* row : Activity::rowsOf(activity.id)) {
    for (const auto& [field, value] : row->details.fields()) details.set(field, value);
  }
  const int64_t day = dayOf(game.now()) - round.firstDay + 1;
  for (const ActivityCount& count : countsOf(activity.id)) {
    vyn::setField(details, count.place,
                  count.deed == deed::daysPassed ? day : int{count.deed == deed::came});
  }
  countNewSteps(activity.id, round, details, game);
  return details;
}

void endRound(const RunningActivity& activity, Value& player) {
  const Value kept = keptRound(player, activity.id);
  Round round = roundFrom(activity.id, kept["first_day"].integer());
  if (!isInCalendar(activity.id)) round.days = activity.days;
  editRound(player, activity.id).set("is_over", true);
  mailWhatIsLeft(recordOf(activity.id, round, kept["details"]), player);
  eachPart(activity.id, [&](const RunningActivity& part) {
    if (part.end) part.end(kept["details"], player);
  });
}

// The round of this day, with its details begun. The last one has ended then.
std::optional<Round> turnRound(const RunningActivity& activity, Game& game) {
  const int64_t today = dayOf(game.now());
  const std::optional<Round> round = roundOn(activity, game.player, today);
  const bool runs = round && round->hasBegun(today) && !round->isOver(today);
  const Value last = keptRound(game.player, activity.id);
  const bool isNew = !last || !round || last["first_day"].integer() != round->firstDay;
  if (last && !last["is_over"] && (isNew || !runs)) endRound(activity, game.player);
  if (runs && isNew) {
    const Value details = detailsAtBegin(activity, *round, game);
    editRound(game.player, activity.id) = {{"first_day", round->firstDay}, {"details", details}};
  }
  return round;
}

bool isClosing(const Value& player, int activity) {
  const Round round = roundFrom(activity, keptRound(player, activity)["first_day"].integer());
  return isInCalendar(activity) && round.isClosing(player["day"].integer());
}

// -- Counting

void countDeedFor(Value& player, int activity, const Deed& done) {
  for (const ActivityCount& count : countsOf(activity)) {
    if (count.deed != done.name || (count.kind != 0 && count.kind != done.kind) ||
        (count.id != 0 && count.id != done.id))
      continue;
    countForActivity(player, activity, count.place, done.count);
  }
}

const Registered<DeedListener> activityCounts{{[](Value& player, const Deed& done) {
  for (const auto& [key, round] : Value(player["activities"]).fields()) {
    countDeedFor(player, Value(key).toInt(), done);
  }
}}};

void beginDay(const RunningActivity& activity, const Round& round, Game& game) {
  Value details = keptRound(game.player, activity.id)["details"];
  countNewSteps(activity.id, round, details, game);
  for (const ActivityCount& count : countsOf(activity.id)) {
    if (count.isDaily) vyn::setField(details, count.place, 0);
  }
  for (const AwardStep& step :
       stepsOf(recordOf(activity.id, round, details), game.player, game.now())) {
    if (step.isDaily) setNoneTaken(details, step);
  }
  eachPart(activity.id, [&](const RunningActivity& part) {
    if (part.newDay) part.newDay(details, game.player, game);
  });
  editRound(game.player, activity.id).set("details", details);
}

void turnActivities(Value& player, Game& game, int64_t passed) {
  for (int id : runningIds()) {
    const Value before = keptRound(player, id);
    const std::optional<Round> round = turnRound(runningActivity(id), game);
    const Value& now = keptRound(player, id);
    if (!before || now["is_over"] || now["first_day"] != before["first_day"]) continue;
    beginDay(runningActivity(id), *round, game);
    countDeedFor(player, id, {.name = deed::came});
    countDeedFor(player, id, {.name = deed::daysPassed, .count = passed});
  }
}
const Registered<AtNewDay> activityDays{{turnActivities}};

// The client puts these records in place of its own.
Value changedActivities(const Value& known, Game& game) {
  Value changed;
  for (const auto& [id, round] : Value(game.player["activities"]).fields()) {
    if (round == known["activities"][id]) continue;
    if (const Value record = activityRecord(game, Value(id).toInt())) changed.set(id, record);
  }
  return changed;
}
const ToldWithReplies changedRecords{"activities_", changedActivities};

std::optional<AwardStep> findStep(Game& game, int activity, int id, const Value& choice) {
  for (AwardStep& step : stepsOf(activityRecord(game, activity), game.player, game.now())) {
    if (step.id == id && (step.sub == 0 || choice["sub_award_id"] == Value(step.sub))) return step;
  }
  return std::nullopt;
}

}  // namespace

Value activityRecord(Game& game, int id) {
  const RunningActivity activity = runningActivity(id);
  const std::optional<Round> round = turnRound(activity, game);
  if (!round) return {};
  const Value& kept = keptRound(game.player, id);
  const bool wasBegun = kept["first_day"] == Value(round->firstDay);
  Value record = recordOf(id, *round, wasBegun ? kept["details"] : Value::record());
  if (!wasBegun || kept["is_over"]) return record.set("is_open", 0);
  eachPart(id, [&](const RunningActivity& part) {
    if (part.tell) part.tell(record.edit("details"), game.player, game);
    if (part.isOpen && !part.isOpen(record["details"], game.player)) record.set("is_open", 0);
  });
  return record;
}

bool isActivityOpen(Game& game, int activity) {
  return runningIds().contains(activity) &&
         activityRecord(game, activity)["is_open"].integer() == 1;
}

Value& activityDetails(Game& game, int activity) {
  const Value record = activityRecord(game, activity);
  const Value& kept = keptRound(game.player, activity);
  if (!record || !kept || kept["is_over"]) throw Refusal{eventIsOver};
  if (record["is_open"].integer() != 1 ||
      game.player["lev"].integer() < vyn::tables::activities->levelReq(activity)) {
    throw Refusal{notPossible};
  }
  return editRound(game.player, activity).edit("details");
}

bool isActivityPlayed(Game& game, int activity) {
  return isActivityOpen(game, activity) && !isClosing(game.player, activity);
}

Value& playedDetails(Game& game, int activity) {
  Value& details = activityDetails(game, activity);
  if (isClosing(game.player, activity)) throw Refusal{eventIsOver};
  return details;
}

void countForActivity(Value& player, int activity, std::string_view place, int64_t count) {
  const Value& round = keptRound(player, activity);
  if (!round || round["is_over"] || isClosing(player, activity)) return;
  vyn::addToField(editRound(player, activity).edit("details"), place, count);
}

Value takeStep(Game& game, int activity, int step, const Value& choice) {
  activityDetails(game, activity);
  const std::optional<AwardStep> found = findStep(game, activity, step, choice);
  if (!found) throw Refusal{notPossible};
  return take(game, activity, *found, choice);
}

ANSWER(mid::ACTIVITIES) {
  Value list = Value::list();
  for (int id : runningIds()) {
    if (const Value record = activityRecord(game, id)) list.add(record);
  }
  return {{"list", list}};
}

// Screens ask whether an activity runs, so one that doesn't is no reason to refuse.
ANSWER(mid::LOAD_SINGLE_ACTIVITY) {
  const int id = request["activity_id"].toInt();
  const Value record = runningIds().contains(id) ? activityRecord(game, id) : Value();
  return record ? record : Value::record();
}

ANSWER(mid::GET_ACTIVITY_REWARD) {
  const int id = request["activity_id"].toInt();
  activityDetails(game, id);
  if (const auto step = findStep(game, id, request["award_id"].toInt(), request)) {
    return {{"awards", take(game, id, *step, request)}};
  }
  Answer claim = nullptr;
  eachPart(id, [&](const RunningActivity& part) {
    if (part.claim) claim = part.claim;
  });
  if (!claim) throw Refusal{notPossible};
  return claim(request, player, game);
}

// The veteran has all events at once, again and again.
VETERAN(all_events, Level) { player.set("has_all_events", true); }

// "given event 1304": it begins today, and in so many days with a second number. Afterwards the
// player follows the calendar in it.
PREPARATION(event) {
  const std::string id = words[0].text();
  player.edit("opened_events").set(id, dayOf(game.now()) + words[1].integer());
  player.edit("activities").remove(id);
}

}  // namespace server
