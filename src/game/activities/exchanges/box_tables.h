#pragma once

#include "base/data/config_table.h"

namespace vyn {

// Three boxes that purchases open, each a number of times.
struct ActivityAliceBoxTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> cost{this, "cost"};
  Column<int> gift{this, "gift"};
  Column<int> limitTimes{this, "limit_times"};
  explicit ActivityAliceBoxTable(const std::string& file = "activity_alice_box") { parse(file); }
};
TABLE(ActivityAliceBoxTable, activityAliceBox)
struct ActivityAliceBox2Table : ActivityAliceBoxTable {
  ActivityAliceBox2Table() : ActivityAliceBoxTable("activity_alice_box2") {}
};
TABLE(ActivityAliceBox2Table, activityAliceBox2)

}  // namespace vyn
