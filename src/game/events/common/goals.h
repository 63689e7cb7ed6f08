#pragma once

#include "game/activities/centre/activity.h"

namespace vyn {

// What an event gives for how far the player has come in it. The goals stand in a file
// event_goal.tsv of its folder, and this puts them on its page:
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
