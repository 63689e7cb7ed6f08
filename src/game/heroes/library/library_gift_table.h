#pragma once

#include <optional>

#include "base/data/config_table.h"
#include "base/data/lists.h"

namespace vyn {

// The kinds of presents. Each hero likes one kind, and dislikes another.
struct LibraryGiftTable : ConfigTable {
  Column<std::vector<int>> getitemsByType{this, "item"};
  LibraryGiftTable() { parse("library_gift", "type"); }

  std::vector<int> getAllItems() const {
    std::vector<int> items;
    for (int type : ids()) std::ranges::copy(getitemsByType(type), std::back_inserter(items));
    return items;
  }
  std::optional<int> getItemLikeType(int item) const {
    for (int type : ids()) {
      if (isInTable(getitemsByType(type), item)) return type;
    }
    return {};
  }
};
TABLE(LibraryGiftTable, libraryGift)

}  // namespace vyn
