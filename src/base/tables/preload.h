#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What windows and activities show besides their layouts: the folders of these files.
struct PreloadWindowTable : ConfigTable {
  Column<std::vector<std::string>> path{this, "path"};
  // The key is a window's name or an activity's id.
  PreloadWindowTable() { parseNamed("preload_window", "win_name"); }
};

// Effects that belong to a figure but lie elsewhere: their paths without the ending.
struct PreloadSkeletonsTable : ConfigTable {
  Column<std::vector<std::string>> path{this, "path"};
  // The key is the name of the figure's folder.
  PreloadSkeletonsTable() { parseNamed("preload_skeletons", "hero_name"); }
};

TABLE(PreloadWindowTable, preloadWindow)
TABLE(PreloadSkeletonsTable, preloadSkeletons)

}  // namespace vyn
