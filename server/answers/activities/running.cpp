#include "server/answers/activities/running.h"

#include "base/text/text.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/award_rule.h"
#include "names/mid.h"
#include "server/belongings.h"

namespace server {
using vyn::mid;

namespace {

const RunningActivity& runningActivity(int64_t id) {
  const auto& all = Registered<RunningActivity>::all();
  const auto found = std::ranges::find(all, id, &RunningActivity::id);
  if (found == all.end()) throw Refusal{notPossible};
  return *found;
}

bool isRoundOver(const RunningActivity& activity, const Value& round, int64_t now) {
  return activity.days >= 0 &&
         dayOf(now) >= round["first_day"].integer() + activity.pause + activity.days;
}

bool isPaused(const Value& round) { return round["is_paused"] == Value(true); }

// The round that runs now: its first day and its details.
Value& roundOf(const RunningActivity& activity, Game& game) {
  const std::string key = std::to_string(activity.id);
  const Value& last = game.player["activities"][key];
  if (!last || isRoundOver(activity, last, game.now())) {
    if (last && activity.end) activity.end(Value(last["details"]), game.player);
    const Value details = activity.begin ? activity.begin(game.player, game) : Value::record();
    game.player.edit("activities")
        .set(key, {{"first_day", dayOf(game.now())}, {"details", details}});
  }
  Value& round = game.player.edit("activities").edit(key);
  if (activity.pause > 0) {
    round.set("is_paused", dayOf(game.now()) < round["first_day"].integer() + activity.pause);
  }
  return round;
}

void turnActivities(Value& player, Game& game, int64_t) {
  for (const RunningActivity& activity : Registered<RunningActivity>::all()) {
    if (!player["activities"].has(std::to_string(activity.id))) continue;
    Value& round = roundOf(activity, game);
    if (activity.newDay && round["first_day"].integer() + activity.pause < dayOf(game.now())) {
      activity.newDay(round.edit("details"), player, game);
    }
  }
}
const Registered<AtNewDay> activityDays{{turnActivities}};

void setTakenFlag(Value& details, int step, Game&) {
  if (!details.has("is_awards")) {
    details.set("is_awarded", 1);
    return;
  }
  std::vector<std::string> flags = vyn::split(details["is_awards"].text());
  flags.at(static_cast<size_t>(step - 1)) = "1";
  details.set("is_awards", vyn::joinText(flags, "|"));
}

}  // namespace

Value activityRecord(Game& game, int id) {
  const RunningActivity& activity = runningActivity(id);
  const Value round = roundOf(activity, game);
  const int64_t firstDay = round["first_day"].integer() + activity.pause;
  Value details = round["details"];
  if (activity.tell) activity.tell(details, game.player, game);
  const bool isOpen =
      !isPaused(round) && (!activity.isOpen || activity.isOpen(details, game.player));
  return {{"table_id", id},
          {"is_open", int{isOpen}},
          {"days", activity.days},
          {"start_time", startOfDay(firstDay)},
          {"end_time", activity.days < 0 ? 0 : startOfDay(firstDay + activity.days)},
          {"details", details}};
}

bool isActivityOpen(Game& game, int activity) {
  return std::ranges::count(Registered<RunningActivity>::all(), activity, &RunningActivity::id) &&
         activityRecord(game, activity)["is_open"].integer() == 1;
}

Value& activityDetails(Game& game, int activity) {
  if (activityRecord(game, activity)["is_open"].integer() != 1 ||
      game.player["lev"].integer() < vyn::tables::activities->levelReq(activity)) {
    throw Refusal{notPossible};
  }
  return roundOf(runningActivity(activity), game).edit("details");
}

void countForActivity(Value& player, int activity, const char* field, int64_t count) {
  const std::string key = std::to_string(activity);
  if (!player["activities"].has(key) || isPaused(player["activities"][key])) return;
  Value& details = player.edit("activities").edit(key).edit("details");
  details.set(field, details[field].integer() + count);
}

std::string noneTaken(size_t steps) { return vyn::joinText(std::vector<int>(steps), "|"); }

ANSWER(mid::ACTIVITIES) {
  Value list = Value::list();
  for (const RunningActivity& activity : Registered<RunningActivity>::all()) {
    list.add(activityRecord(game, activity.id));
  }
  return {{"list", list}};
}

// Screens ask whether an activity runs, so one that doesn't is no reason to refuse.
ANSWER(mid::LOAD_SINGLE_ACTIVITY) {
  const int id = request["activity_id"].toInt();
  const bool runs =
      std::ranges::count(Registered<RunningActivity>::all(), id, &RunningActivity::id);
  return runs ? activityRecord(game, id) : Value::record();
}

// The reply has the details as they are afterwards, beside the awards.
ANSWER(mid::GET_ACTIVITY_REWARD) {
  const RunningActivity& activity = runningActivity(request["activity_id"].integer());
  activityDetails(game, activity.id);
  if (activity.claim) return activity.claim(request, player, game);

  const std::vector<vyn::AwardStep> steps =
      vyn::awardStepsOf({.record = activityRecord(game, activity.id),
                         .lev = player["lev"].toInt(),
                         .vip = player["vip"].toInt(),
                         .charge = player["charge"].integer(),
                         .now = game.now()});
  const auto step = std::ranges::find(steps, request["award_id"].integer(), &vyn::AwardStep::id);
  if (step == steps.end() || step->state != vyn::AwardStep::Ready) throw Refusal{notPossible};

  const auto noteTaken = activity.noteTaken ? activity.noteTaken : setTakenFlag;
  noteTaken(activityDetails(game, activity.id), step->id, game);
  const Value awards = grantGift(player, step->gift);
  Value reply = activityRecord(game, activity.id)["details"];
  return reply.set("awards", awards);
}

}  // namespace server
