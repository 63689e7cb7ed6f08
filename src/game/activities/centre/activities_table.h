#pragma once

#include "base/data/config_table.h"

namespace vyn {

// How activities are shown, and to whom.
struct ActivitiesTable : ConfigTable {
  Column<int> levelReq{this, "level_req"};  // the player's level from which on it is open
  ActivitiesTable() { parse("activity"); }
};

TABLE(ActivitiesTable, activities)

}  // namespace vyn
