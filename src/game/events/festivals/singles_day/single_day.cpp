#include "game/events/festivals/singles_day/single_day.h"

#include "base/names/state_names.h"
#include "base/storage/small_records.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "game/activities/centre/activity.h"
#include "game/events/festivals/singles_day/single_day_tables.h"
#include "game/state/player/self_player.h"

namespace vyn {

MODEL(SingleDay)

namespace letters {

int lettersOn(int day) { return static_cast<int>(tables::activitySingle->mission(day).size()); }

std::vector<int> tasksOf(int day, int letter) {
  std::vector<int> tasks;
  for (const std::string& task :
       splitText(nth(tables::activitySingle->mission(day), letter), '#')) {
    if (const int id = Value(task).toInt(); id != 0) tasks.push_back(id);
  }
  return tasks;
}

std::string placeOf(const char* side, int day, int letter) {
  return format("%s_daily_infos.%d.missions.%d", side, day, letter);
}

int needed(int task) { return nth(tables::activitySingleMission->req(task), 1); }

bool isDone(const Value& share) {
  const int task = share["task_id"].toInt();
  return task != 0 && share["count"].integer() >= needed(task);
}

bool isDoneByBoth(const Value& details, int day, int letter) {
  return isDone(fieldAt(details, placeOf("self", day, letter))) &&
         isDone(fieldAt(details, placeOf("fellow", day, letter)));
}

int doneByBoth(const Value& details, int day) {
  int done = 0;
  for (int letter = 1; letter <= lettersOn(day); ++letter) {
    done += isDoneByBoth(details, day, letter) ? 1 : 0;
  }
  return done;
}

int privity(const Value& details) {
  const ActivitySingleTable& table = *tables::activitySingle;
  int sum = 0;
  for (int day = 1; day <= table.days(); ++day) {
    for (int letter = 1; letter <= lettersOn(day); ++letter) {
      if (isDoneByBoth(details, day, letter)) sum += nth(table.privity(day), letter);
    }
  }
  return sum;
}

}  // namespace letters

static constexpr std::string_view lastRound = "last_fellow_round";

SingleDay::Remembered SingleDay::remembered() const {
  const StateVariable& states = db::record<StateVariable>();
  const int64_t player = selfPlayer().playerID;
  return {states.getState(player, lastRound).integer(),
          states.getState(player, state::LAST_FELLOW_ID).integer(),
          states.getState(player, state::LAST_FELLOW_NAME).text(),
          states.getState(player, state::REMOVE_APPLY_STATE).toInt()};
}

// The name of a companion who has left stays.
void SingleDay::refreshStateInfo() const {
  StateVariable& states = db::record<StateVariable>();
  const int64_t player = selfPlayer().playerID;
  states.setState(player, state::LAST_FELLOW_ID, std::to_string(fellowID()));
  if (fellow()) states.setState(player, state::LAST_FELLOW_NAME, fellow()["player_name"].text());
  states.setState(player, state::REMOVE_APPLY_STATE, std::to_string(removeApply()));
  states.setState(player, lastRound, std::to_string(period().start));
}

namespace {

AwardSteps giftsOfDays(const ActivityFacts& facts) {
  const ActivitySingleTable& table = *tables::activitySingle;
  const Value& details = facts.record["details"];
  AwardSteps steps;
  for (int day = 1; day <= table.days(); ++day) {
    const std::string place = format("self_daily_infos.%d.award_status", day);
    const int award = fieldAt(details, place).toInt(), all = letters::lettersOn(day);
    steps.push_back(
        {.id = day,
         .text = tr("SINGLE_DAY_GIFT_OF", day),
         .gifts = {table.gift(day)},
         .progress = award == letters::Ready ? all : letters::doneByBoth(details, day),
         .target = all,
         .taken = award == letters::Taken ? 1 : 0,
         .afterwards = [place](Value& changed) { setField(changed, place, letters::Taken); }});
  }
  return steps;
}

bool hasNewApply(const ActivityFacts& facts) {
  return facts["self_base_info"]["has_new_apply"].toInt() != 0;
}

const Registered<Activity> twoByTwo{
    {.id = Activities::SingleDay,
     .steps = giftsOfDays,
     .entries = {{.text = "SINGLE_DAY_GO", .feature = "single_day", .hasNews = hasNewApply}},
     .status = [](const Value& details) {
       const Value& fellow = details["fellow_base_info"];
       return fellow ? tr("SINGLE_DAY_STATUS", fellow["player_name"], letters::privity(details))
                     : tr("SINGLE_DAY_STATUS_ALONE");
     }}};

}  // namespace
}  // namespace vyn
