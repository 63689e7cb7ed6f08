#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What the reels can show together.
struct ActivityChocolateSlotTable : ConfigTable {
  Column<int> rate{this, "rate"};  // how often, relative to the others
  Column<int> giftId{this, "gift_id"};
  // A symbol for each reel: 1 apple, 2 orange, 3 maple leaf.
  Column<std::vector<int>> content{this, "content"};
  Column<bool> isRarest{this, "is_rarest"};  // a top prize
  ActivityChocolateSlotTable() { parse("activity_chocolate_slot"); }

  bool isTriple(int id) const {
    const std::vector<int>& symbols = content(id);
    return symbols.size() == 3 && symbols[0] == symbols[1] && symbols[1] == symbols[2];
  }
};
TABLE(ActivityChocolateSlotTable, activityChocolateSlot)

// The prizes as the rules list them. Where `show` has two symbols, the third may be any other.
struct ActivityChocolateSlotGiftTable : ConfigTable {
  Column<int> level{this, "level"};
  Column<std::vector<int>> show{this, "show"};
  Column<int> gift{this, "gift"};
  ActivityChocolateSlotGiftTable() { parse("activity_chocolate_slot_gift"); }
};
TABLE(ActivityChocolateSlotGiftTable, activityChocolateSlotGift)

}  // namespace vyn
