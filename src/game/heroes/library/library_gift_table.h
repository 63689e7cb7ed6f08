#pragma once

#include <optional>

#include "base/data/config_table.h"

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
      if (std::ranges::count(getitemsByType(type), item) > 0) return type;
    }
    return {};
  }
};
TABLE(LibraryGiftTable, libraryGift)

}  // namespace vyn
