#pragma once

#include "base/registered.h"
#include "base/tables/translation.h"
#include "game/activities/centre/award_step.h"
#include "game/state/player/deed_names.h"

// An activity, as client and server both know it. This one row is all that its page, its red mark
// and the server need:
//
//   const Registered<Activity> crystalWeek{
//       {.id = Activities::Charge,
//        .counts = {{"charge_count", deed::charged}},
//        .steps = stepsBy(tables::activityCharge, &ActivityChargeTable::recharge, "charge_count"),
//        .entries = {{.text = "ACTIVITY_GO_CHARGE", .feature = "vip_recharge"}},
//        .status = [](const Value& details) {
//          return statusText("ACTIVITY_CHARGED", details["charge_count"]);
//        }}};
//
// Rows with the same id add up. What only the server may know, such as a draw, is defined beside
// its other answers (server/answers/activities/activity_rounds.h).
namespace vyn {

// A number in the details that the server counts. A place in them is a path: "charge_count",
// "base_info.stars", "mission_list.3.count".
struct ActivityCount {
  std::string place;
  std::string_view deed;
  int64_t kind = 0, id = 0;  // counts only actions with these; 0: all
  bool isDaily = false;      // reset each day
  int64_t max = 0;           // it counts no further; 0: without end
  bool isMission = false;    // the place holds {count, is_complete, is_award}
  int onDay = 0;             // only on this day of the round, counted from 1
  int othersPerHour = 0;     // added for the region's other players
};

// A count for each row of a table of missions, which has a GoalColumns `goal`. They are in
// mission_list, and each is complete when it reaches its target.
template <class Table, class Targets>
std::vector<ActivityCount> missionsOf(const Table& table, const Targets& target,
                                      bool isDaily = false) {
  std::vector<ActivityCount> counts;
  for (int id : table.ids()) {
    counts.push_back({.place = "mission_list." + std::to_string(id),
                      .deed = table.goal.deed(id),
                      .kind = table.goal.kind(id),
                      .id = table.goal.id(id),
                      .isDaily = isDaily,
                      .max = target(id),
                      .isMission = true});
  }
  return counts;
}

// A button on the activity's page that leads to one of its windows. The feature is opened with
// table_id, count (the position in the list), activity (the record), details, and a callback that
// redraws the page.
struct ActivityEntry {
  std::string text;     // the key of its caption
  std::string feature;  // see openFeature(); also its name for guides and walks
  // Rules, prizes and rankings open before the start and after the end, too.
  bool isInfoOnly = false;
  Value params = {};  // additional ones
  std::function<bool(const Value& details)> isShown = {};
  // Whether something besides free steps is available there; those are found without it.
  std::function<bool(const ActivityFacts& facts)> hasNews = {};
};

// Whether something is available behind this button of the page. If so, the button has a red mark,
// and so have the activity in the list and the button at home.
bool isEntryMarked(const ActivityEntry& entry, const ActivityFacts& facts);

// A line of the page with these values, or none while the server hasn't sent one of them.
template <class... Values>
std::string statusText(const char* text, const Values&... values) {
  const bool isUnknown = (Value(values).isNothing() || ...);
  return isUnknown ? "" : tr(text, values...);
}

struct Activity {
  int id;
  // The initial details of a round, besides counts and steps, which start at 0. Steps are counted
  // in a string such as "0|0|1", unless there is a list or a record for them here.
  Value details = {};
  std::vector<ActivityCount> counts = {};
  std::function<std::vector<ActivityCount>()> countsOfTable = {};  // for the missions of a table

  // Read them through awardStepsOf(), which adds how often each was taken.
  std::function<AwardSteps(const ActivityFacts& facts)> steps = {};
  // Whether the page has a red mark. Without this, it has one while a free step can be taken. Asked
  // only for an activity that is open, shown and has details.
  std::function<bool(const ActivityFacts& facts)> hasRedMark = {};

  std::vector<ActivityEntry> entries = {};
  // A status line on the page: "Tickets: 3". Empty: none. See statusText().
  std::function<std::string(const Value& details)> status = {};
  // The successes of other players are announced at the top of the home screen, with the sentence
  // in the activity's row of the table announce and the `fields` of the push that it names. Only a
  // sentence that needs more needs this.
  std::function<std::string(const std::string& sentence, const Value& msg)> broadcast = {};

  static std::vector<const Activity*> rowsOf(int id);
};

}  // namespace vyn
