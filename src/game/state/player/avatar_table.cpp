#include "game/state/player/avatar_table.h"

namespace vyn {

AvatarTable::AvatarTable() {
  constexpr int forAll = 1, ofHero = 2, ofAwakened = 3, ofSuperHero = 13;
  parse("avatar");
  for (int id : ids()) {
    if (avatar_type_(id) == Frame) avatar_frame.push_back(id);
    if (avatar_type_(id) != Face) continue;
    if (type_(id) == forAll) {
      base_avatar.push_back(id);
    } else if (type_(id) == ofHero || type_(id) == ofSuperHero) {
      hero_avatar[partner_id_(id)] = id;
    } else if (type_(id) == ofAwakened) {
      awaken_avatar[partner_id_(id)] = id;
    } else {
      specil_avatar.push_back(id);
    }
  }
}

int AvatarTable::rowOfIcon(int icon) const {
  const std::vector<int>& rows = byIcon_(icon);
  auto face = std::ranges::find_if(rows, [this](int row) { return avatar_type_(row) == Face; });
  return face == rows.end() ? icon : *face;
}

}  // namespace vyn
