#pragma once

namespace vyn {

// To which level so many points enchant an item.
int enchantingLevelOf(int itemID, int points);

}  // namespace vyn
