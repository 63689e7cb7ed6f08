#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What the player reads while a fight is loading. The ids run from 1 without gaps.
struct LoadingTipTable : ConfigTable {
  Column<std::string> tip{this, "tips"};
  LoadingTipTable() { parse("loading_tips"); }
  int tipNum() const { return static_cast<int>(size()); }
};
TABLE(LoadingTipTable, loadingTip)

}  // namespace vyn
