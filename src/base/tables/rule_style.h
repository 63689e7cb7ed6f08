#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The looks of windows that explain rules (RuleStyle).
struct RuleStyleTable : ConfigTable {
  Column<std::string> desc{this, "desc"};
  Column<std::string> titleColor{this, "title_color"}, textColor{this, "text_color"};  // "#44454d"
  Column<std::string> res{this, "res"};  // the background
  // Its part that may be stretched, from the top left: x, y, width and height.
  Column<std::vector<int>> capInsets{this, "capInsets"};
  Column<std::string> ribbon{this, "ribbon"};  // lies behind the title
  RuleStyleTable() { parse("rule_style"); }
};

TABLE(RuleStyleTable, ruleStyle)

}  // namespace vyn
