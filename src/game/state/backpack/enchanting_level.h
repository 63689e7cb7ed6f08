#pragma once

namespace vyn {

// The level to which this number of points enchants an item.
int enchantingLevelOf(int itemID, int points);

}  // namespace vyn
