#pragma once

#include "base/data/bands.h"
#include "base/data/config_table.h"

namespace vyn {

// Where kites fly, which is what each of them asks.
struct ActivityKiteQuestionTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::string> image{this, "image"};
  Column<double> scale{this, "scale", 1};
  ActivityKiteQuestionTable() { parse("activity_kite_location"); }
};
TABLE(ActivityKiteQuestionTable, activityKiteQuestion)

// The gifts for days on which the player came, and for kites sent. Rows count from 1.
struct ActivityKiteLoginTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  ActivityKiteLoginTable() { parse("activity_kite_login"); }
};
TABLE(ActivityKiteLoginTable, activityKiteLogin)

struct ActivityKiteSetTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> sent{this, "sent"};
  Column<int> gift{this, "gift"};
  ActivityKiteSetTable() { parse("activity_kite_set"); }
};
TABLE(ActivityKiteSetTable, activityKiteSet)

// The prizes of the kite king, and of the ranks below. A row covers the ranks behind the row before
// it.
struct ActivityKiteKingTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> range{this, "range"};
  Column<int> gift{this, "gift"};
  Bands bands{&range};
  ActivityKiteKingTable() { parse("activity_kite_king"); }
};
TABLE(ActivityKiteKingTable, activityKiteKing)

}  // namespace vyn
