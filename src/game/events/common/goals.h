#pragma once

#include "game/activities/centre/activity.h"

namespace vyn {

// What an event gives for the player's progress in it. The goals are listed in event_goal.tsv in
// the event's folder, and this adds them to its page:
//
//   const Registered<Activity> regatta{withGoals({.id = Activities::DragonBoat, ...})};
Activity withGoals(Activity page);

struct EventGoalTable : ConfigTable {
  Column<int> activity{this, "activity"};
  Column<std::string> name{this, "name"};
  Column<std::string> place{this, "place"};  // in the details: a number, or a list that grows
  Column<int> target{this, "target"}, gift{this, "gift"};
  Index<int> ofActivity{&activity};
  EventGoalTable() { parse("event_goal"); }
};
TABLE(EventGoalTable, eventGoal)

}  // namespace vyn
