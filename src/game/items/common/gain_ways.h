#pragma once

#include <vector>

#include "base/widgets/cell_list.h"

namespace vyn {

// Where an item is found: its stages, and then the other ways. A tap on one leads there. The stages
// of an activity's item lead to their mode as a whole.
std::vector<Ref<Node>> makeGainWays(int itemID, bool isActivityItem = false);
// Shows them in a list, in place of its contents.
void showGainWays(CellList& list, int itemID, bool isActivityItem = false);

}  // namespace vyn
