#pragma once

#include "base/data/config_table.h"

namespace vyn {

// Extra things that a player can buy, each a limited number of times a day. The rows are of
// DailyConsumeType.
struct DailyConsumeTable : ConfigTable {
  Column<std::string> getName{this, "name"};
  Column<int> getCost{this, "cost"};  // in crystals
  Column<int> getNum{this, "num"};    // times a day
  Column<int> getValue{this, "value"};
  DailyConsumeTable() { parse("daily_consume"); }
};

TABLE(DailyConsumeTable, dailyConsume)

}  // namespace vyn
