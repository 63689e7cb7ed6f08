#include "server/answers/activities/running.h"

#include <set>

#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/media.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/mail.h"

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

std::vector<ActivityCount> countsOf(int activity) {
  std::vector<ActivityCount> all;
  for (const Activity* row : Activity::rowsOf(activity)) {
    std::ranges::copy(row->counts, std::back_inserter(all));
    if (row->countsOfTable) std::ranges::copy(row->countsOfTable(), std::back_inserter(all));
  }
  return all;
}

// -- What the steps are judged by

int64_t amountOf(const Value& player, int id) {
  if (id < 0) return player[vyn::tables::asset->backendName(id)].integer();
  if (!vyn::tables::hero->has(id)) return itemCount(player, id);
  return std::ranges::any_of(player["heros"], [id](const Value& hero) {
    return vyn::getOriginHeroId(hero["table_id"].toInt()) == vyn::getOriginHeroId(id);
  });
}

vyn::AwardSteps stepsOf(const Value& record, const Value& player, int64_t now) {
  return vyn::awardStepsOf({.record = record,
                            .lev = player["lev"].toInt(),
                            .vip = player["vip"].toInt(),
                            .charge = player["charge"].integer(),
                            .now = now,
                            .owned = [&player](int id) { return amountOf(player, id); }});
}

// -- Rounds

bool isRoundOver(const RunningActivity& activity, const Value& round, int64_t now) {
  return activity.days >= 0 &&
         dayOf(now) >= round["first_day"].integer() + activity.pause + activity.days;
}

Value& detailsOf(Value& player, int activity) {
  return player.edit("activities").edit(std::to_string(activity)).edit("details");
}

bool isPaused(const Value& round) { return round["is_paused"] == Value(true); }

Value recordOf(const RunningActivity& activity, const Value& round) {
  const int64_t firstDay = round["first_day"].integer() + activity.pause;
  return {{"table_id", activity.id},
          {"is_open", int{!isPaused(round)}},
          {"days", activity.days},
          {"start_time", startOfDay(firstDay)},
          {"end_time", activity.days < 0 ? 0 : startOfDay(firstDay + activity.days)},
          {"details", round["details"]}};
}

void setNoneTaken(Value& details, const AwardStep& step) {
  if (step.counter.empty()) return;
  const size_t dot = step.counter.rfind('.');
  const std::string holder = step.counter.substr(0, dot);
  if (dot != std::string::npos && !vyn::fieldAt(details, holder))
    vyn::setField(details, holder, "");
  vyn::setField(details, step.counter, 0);
}

// Also for steps that have come into the game since the round began.
void countNewSteps(const RunningActivity& activity, Value& round, Game& game) {
  for (const AwardStep& step : stepsOf(recordOf(activity, round), game.player, game.now())) {
    if (!step.taken) setNoneTaken(round.edit("details"), step);
  }
}

Value newRound(const RunningActivity& activity, const Value& player, Game& game) {
  Value details = activity.begin ? activity.begin(player, game) : Value::record();
  for (const Activity* row : Activity::rowsOf(activity.id)) {
    for (const auto& [field, value] : row->details.fields()) details.set(field, value);
  }
  for (const ActivityCount& count : countsOf(activity.id)) {
    const bool isOfDays = count.deed == deed::came || count.deed == deed::daysPassed;
    vyn::setField(details, count.place, int{isOfDays});
  }
  Value round{{"first_day", dayOf(game.now())}, {"details", details}};
  countNewSteps(activity, round, game);
  return round;
}

// What was reached and not taken. Daily gifts lapse with their day.
void mailWhatIsLeft(const RunningActivity& activity, const Value& round, Value& player) {
  const Value record = recordOf(activity, round);
  for (const AwardStep& step : stepsOf(record, player, record["end_time"].integer() - 1)) {
    if (step.state() != AwardStep::Ready || !step.isFree() || step.isDaily) continue;
    Mail mail{.title = vyn::tables::activities->name(activity.id),
              .content = "It is over. You had earned this: " + step.text};
    for (int picked = 0; picked < std::min<int>(step.picks, std::ssize(step.gifts)); ++picked) {
      for (const Gift& part : unwrapGift(player, step.gifts[picked])) mail.add(part);
    }
    sendMail(player, mail);
  }
}

// The round that runs now: its first day and its details.
Value& roundOf(const RunningActivity& activity, Game& game) {
  const std::string key = std::to_string(activity.id);
  const Value last = game.player["activities"][key];
  if (!last || isRoundOver(activity, last, game.now())) {
    if (last) {
      mailWhatIsLeft(activity, last, game.player);
      if (activity.end) activity.end(last["details"], game.player);
    }
    const Value round = newRound(activity, game.player, game);
    game.player.edit("activities").set(key, round);
  }
  Value& round = game.player.edit("activities").edit(key);
  if (activity.pause > 0) {
    round.set("is_paused", dayOf(game.now()) < round["first_day"].integer() + activity.pause);
  }
  return round;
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

void beginDay(const RunningActivity& activity, Game& game) {
  Value round = roundOf(activity, game);
  countNewSteps(activity, round, game);
  Value& details = round.edit("details");
  for (const ActivityCount& count : countsOf(activity.id)) {
    if (count.isDaily) vyn::setField(details, count.place, 0);
  }
  for (const AwardStep& step : stepsOf(recordOf(activity, round), game.player, game.now())) {
    if (step.isDaily) setNoneTaken(details, step);
  }
  if (activity.newDay) activity.newDay(details, game.player, game);
  detailsOf(game.player, activity.id) = details;
}

void turnActivities(Value& player, Game& game, int64_t passed) {
  for (int id : runningIds()) {
    if (!player["activities"].has(std::to_string(id))) continue;
    const RunningActivity activity = runningActivity(id);
    const Value& round = roundOf(activity, game);
    if (round["first_day"].integer() + activity.pause >= dayOf(game.now())) continue;
    beginDay(activity, game);
    countDeedFor(player, id, {.name = deed::came});
    countDeedFor(player, id, {.name = deed::daysPassed, .count = passed});
  }
}
const Registered<AtNewDay> activityDays{{turnActivities}};

// The client replaces its records by these.
const ToldWithReplies changedRecords{
    "activities_", [](const Value& known, Game& game) {
      Value changed;
      for (const auto& [id, round] : Value(game.player["activities"]).fields()) {
        if (round != known["activities"][id])
          changed.set(id, activityRecord(game, Value(id).toInt()));
      }
      return changed;
    }};

// -- Steps

// Which of a step's gifts the player picks, from 0.
std::vector<size_t> picksOf(const AwardStep& step, const Value& choice) {
  std::vector<size_t> picks;
  auto pick = [&](const Value& position) {
    const int64_t place = position.integer() - 1;
    const bool isTwice = std::ranges::count(picks, static_cast<size_t>(place)) > 0;
    if (place < 0 || place >= std::ssize(step.gifts) || isTwice) throw Refusal{notPossible};
    picks.push_back(static_cast<size_t>(place));
  };
  if (!step.isChoice()) {
    for (size_t i = 0; i < step.gifts.size(); ++i) picks.push_back(i);
    return picks;
  }
  const Value& chosen = choice["choice_ids"];
  if (chosen.isList()) {
    for (const Value& position : chosen) pick(position);
  } else {
    pick(choice["sub_award_id"]);
  }
  if (std::ssize(picks) != step.picks) throw Refusal{notPossible};
  return picks;
}

std::optional<AwardStep> findStep(Game& game, int activity, int id, const Value& choice) {
  for (AwardStep& step : stepsOf(activityRecord(game, activity), game.player, game.now())) {
    if (step.id == id && (step.sub == 0 || choice["sub_award_id"] == Value(step.sub))) return step;
  }
  return std::nullopt;
}

Value take(Game& game, int activity, const AwardStep& step, const Value& choice) {
  if (step.state() != AwardStep::Ready) throw Refusal{notPossible};
  const std::vector<size_t> picks = picksOf(step, choice);
  for (const vyn::Reward& part : step.cost) {
    if (part.id > 0) {
      takeItem(game.player, part.id, part.count);
    } else {
      pay(game.player, vyn::tables::asset->backendName(part.id).c_str(), part.count);
    }
  }
  Value& details = activityDetails(game, activity);
  if (!step.counter.empty()) vyn::addToField(details, step.counter, 1);
  if (step.afterwards) step.afterwards(details);
  Value awards = Value::list();
  for (size_t picked : picks) {
    for (const Value& award : grantGift(game.player, step.gifts[picked])) awards.add(award);
  }
  return awards;
}

}  // namespace

Value activityRecord(Game& game, int id) {
  const RunningActivity activity = runningActivity(id);
  Value record = recordOf(activity, roundOf(activity, game));
  if (activity.tell) activity.tell(record.edit("details"), game.player, game);
  if (activity.isOpen && !activity.isOpen(record["details"], game.player)) record.set("is_open", 0);
  return record;
}

bool isActivityOpen(Game& game, int activity) {
  return runningIds().contains(activity) &&
         activityRecord(game, activity)["is_open"].integer() == 1;
}

Value& activityDetails(Game& game, int activity) {
  if (activityRecord(game, activity)["is_open"].integer() != 1 ||
      game.player["lev"].integer() < vyn::tables::activities->levelReq(activity)) {
    throw Refusal{notPossible};
  }
  return detailsOf(game.player, activity);
}

void countForActivity(Value& player, int activity, std::string_view place, int64_t count) {
  const Value& round = player["activities"][std::to_string(activity)];
  if (round && !isPaused(round)) vyn::addToField(detailsOf(player, activity), place, count);
}

Value takeStep(Game& game, int activity, int step, const Value& choice) {
  const std::optional<AwardStep> found = findStep(game, activity, step, choice);
  if (!found) throw Refusal{notPossible};
  return take(game, activity, *found, choice);
}

ANSWER(mid::ACTIVITIES) {
  Value list = Value::list();
  for (int id : runningIds()) list.add(activityRecord(game, id));
  return {{"list", list}};
}

// Screens ask whether an activity runs, so one that doesn't is no reason to refuse.
ANSWER(mid::LOAD_SINGLE_ACTIVITY) {
  const int id = request["activity_id"].toInt();
  return runningIds().contains(id) ? activityRecord(game, id) : Value::record();
}

ANSWER(mid::GET_ACTIVITY_REWARD) {
  const int id = request["activity_id"].toInt();
  activityDetails(game, id);
  if (const auto step = findStep(game, id, request["award_id"].toInt(), request)) {
    return {{"awards", take(game, id, *step, request)}};
  }
  const Answer claim = runningActivity(id).claim;
  if (!claim) throw Refusal{notPossible};
  return claim(request, player, game);
}

}  // namespace server
