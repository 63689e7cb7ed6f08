#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/event_model.h"
#include "game/activities/missions/mission_tables.h"
#include "game/home/restore.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// Good Deeds Count: missions bring points, and points buy gifts.
namespace vyn {
namespace {

// -- The activity. Its details hold mission_ids, and at the same places mission_nums.

Value pointsLeft(const Value& details) {
  if (!details.has("mission_nums")) return {};
  int64_t points = -details["points_spent"].integer();
  int64_t place = 0;
  for (int mission : details["mission_ids"].integers()) {
    const bool isDone = entryAt(details["mission_nums"], ++place).number() >=
                        tables::activityMission->taskNum(mission);
    if (isDone) points += tables::activityMission->point(mission);
  }
  return points;
}

std::vector<ActivityCount> deedsThatCount() {
  const ActivityMissionTable& table = *tables::activityMission;
  std::vector<ActivityCount> counts;
  for (int id : table.ids()) {
    counts.push_back({.place = "mission_nums." + std::to_string(counts.size() + 1),
                      .deed = table.goal.deed(id),
                      .kind = table.goal.kind(id),
                      .id = table.goal.id(id),
                      .max = table.taskNum(id)});
  }
  return counts;
}

AwardSteps whatPointsBuy(const ActivityFacts& facts) {
  const ActivityPointTable& table = *tables::activityPoint;
  AwardSteps steps;
  for (int id : table.ids()) {
    const int begin = table.beginDay(id);
    const bool isOpen = facts.today() >= begin;
    steps.push_back({.id = id,
                     .text = isOpen ? table.name(id) : tr("POINT_FROM_DAY", table.name(id), begin),
                     .gifts = {table.gift(id)},
                     .progress = pointsLeft(facts.record["details"]),
                     .target = table.point(id),
                     .isOpen = isOpen,
                     .limit = table.exchangeLimit(id),
                     .counter = "exchange_times." + std::to_string(id),
                     .afterwards = [price = table.point(id)](Value& details) {
                       addToField(details, "points_spent", price);
                     }});
  }
  return steps;
}

const Registered<Activity> goodDeeds{
    {.id = Activities::PointExchange,
     .details = {{"mission_nums", Value::list()},
                 {"exchange_times", Value::list()},
                 {"points_spent", 0}},
     .counts = {{"day_count", deed::daysPassed}},
     .countsOfTable = deedsThatCount,
     .steps = whatPointsBuy,
     .hasRedMark = [](const ActivityFacts&) { return false; },  // players may be saving up
     .entries = {{.text = "POINT_WAYS", .feature = "get_point_window"}},
     .status =
         [](const Value& details) { return statusText("ACTIVITY_POINTS", pointsLeft(details)); }}};

// -- "get_point_window": the missions, and the ways to them

struct MissionPlace {
  const char* feature;
  Value params = {};
};
const MissionPlace* placeOf(int mission) {
  static const std::map<int, MissionPlace> places{
      {2, {"map_window", {{"chapter_type", 1}}}}, {3, {"arena"}}, {4, {"march"}}, {5, {"mission"}}};
  const auto place = places.find(tables::activityMission->goId(mission));
  return place == places.end() ? nullptr : &place->second;
}

std::vector<Claim> waysToPoints() {
  const ActivityMissionTable& table = *tables::activityMission;
  const Value& details = activityList().details(Activities::PointExchange);
  std::vector<Claim> rows;
  for (int mission : details["mission_ids"].integers()) {
    const Value& count = entryAt(details["mission_nums"], std::ssize(rows) + 1);
    const int target = table.taskNum(mission);
    rows.push_back(
        {.id = mission,
         .text = format("%s (%s/%d)", table.name(mission), count.text(), target),
         .progress = -1,
         .isClaimed = count.number() >= target,
         .rewards = {{.count = table.point(mission), .picture = "images/activities/points.png"}}});
  }
  return rows;
}

void goToMission(const Claim& row) {
  const MissionPlace* place = placeOf(row.id);
  if (!place) return;
  activityList().setActivityCount(activityList().positionOf(Activities::PointExchange));
  openFeature(place->feature, place->params);
}

void openWaysToPoints() {
  openClaims(activityList(),
             {.title = "POINT_WAYS", .follows = &activityList(), .window = "get_point_window"},
             {.rows = waysToPoints,
              .claimed = "POINT_DONE",
              .go = goToMission,
              .decorate = [](LayoutHost& cell, const Claim& row) {
                showRewards(*cell.node("rewards"), row.rewards,
                            {.align = 0, .countsBeside = true, .hasTips = false});
                cell.setShown({{"claim", row.isClaimed || placeOf(row.id)}});
              }});
}

const Registered<Feature> pointWays{
    {.name = "get_point_window", .open = [](const Value&, const Value&) { openWaysToPoints(); }}};
// Opened before the list is loaded, so that the windows that were above it reopen above it.
const Registered<ReopenAfterBattle> pointWaysAfterBattle{
    {.names = {"get_point_window"},
     .order = 13,
     .fits =
         [](const SuspendedWindow&) {
           return EventModel::phaseOf(Activities::PointExchange) == EventModel::Phase::Playing;
         },
     .open =
         [](const SuspendedWindow&, const Value&) {
           openWaysToPoints();
           activityList().loadActivities();
         }}};

}  // namespace
}  // namespace vyn
