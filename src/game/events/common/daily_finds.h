#pragma once

#include "game/activities/centre/activity.h"
#include "game/tasks/missions/goal_columns.h"

namespace vyn {

// What a day's deeds bring for an event: the things that its games take. They stand in a file
// event_find.tsv of its folder, and this puts them on its page:
//
//   const Registered<Activity> regatta{withDailyFinds({.id = Activities::DragonBoat, ...})};
Activity withDailyFinds(Activity page);

struct EventFindTable : ConfigTable {
  Column<int> activity{this, "activity"};
  Column<std::string> name{this, "name"};
  GoalColumns goal{this};
  Column<int> num{this, "num"};  // of that deed, each day
  Column<int> itemID{this, "item_id"}, itemNum{this, "item_num", 1};
  Index<int> ofActivity{&activity};
  EventFindTable() { parse("event_find"); }
};
TABLE(EventFindTable, eventFind)

}  // namespace vyn
