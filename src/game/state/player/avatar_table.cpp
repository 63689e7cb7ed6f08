#include "game/state/player/avatar_table.h"

namespace vyn {

int AvatarTable::rowOfIcon(int icon) const {
  const std::vector<int>& rows = byIcon_(icon);
  auto face = std::ranges::find_if(rows, [this](int row) { return avatar_type_(row) == 1; });
  return face == rows.end() ? icon : *face;
}

}  // namespace vyn
