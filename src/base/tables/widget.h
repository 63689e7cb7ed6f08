#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The parts that many windows share, such as bars along their edges.
struct WidgetTable : ConfigTable {
  Column<std::string> className{this, "class"};
  Column<std::string> resource{this, "res"};  // the layout; empty for none

  WidgetTable() { parseNamed("widget", "name"); }
  bool hasWidget(std::string_view name) const { return !className(name).empty(); }
  // Whether the widget takes the touches that fall on it.
  bool canTouch(std::string_view name) const { return touch_(name) == 0; }

 private:
  Column<int> touch_{this, "can_touch"};
};

TABLE(WidgetTable, widget)

}  // namespace vyn
