#pragma once

#include "game/activities/centre/activity.h"
#include "game/tasks/missions/goal_columns.h"

namespace vyn {

// The items for an event's games that the player earns with daily actions. They are listed in
// event_find.tsv in the event's folder, and this adds them to its page:
//
//   const Registered<Activity> regatta{withDailyFinds({.id = Activities::DragonBoat, ...})};
Activity withDailyFinds(Activity page);

struct EventFindTable : ConfigTable {
  Column<int> activity{this, "activity"};
  Column<std::string> name{this, "name"};
  GoalColumns goal{this};
  Column<int> num{this, "num"};  // how often the action is needed each day
  Column<int> itemID{this, "item_id"}, itemNum{this, "item_num", 1};
  Index<int> ofActivity{&activity};
  EventFindTable() { parse("event_find"); }
};
TABLE(EventFindTable, eventFind)

}  // namespace vyn
