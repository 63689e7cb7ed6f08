#pragma once

#include "game/campus/dormitory/room/furniture_key.h"

namespace vyn {

// A piece of furniture with all that stands on it.
struct FurniturePile {
  FurnitureAttrs attrs;
  int serial = 0;  // stays with the piece wherever it is moved
  std::vector<FurniturePile> load = {};

  FurnitureKey key() const { return getKeyByAttrs(attrs); }
  // Puts it on another piece, or with an empty key on its panel, and renames what it carries.
  void replaceParent(FurnitureKey parent) {
    attrs.parent_key = std::move(parent);
    for (FurniturePile& carried : load) carried.replaceParent(key());
  }
  // The piece itself first.
  template <class Visit>
  void forEach(Visit&& visit) const {
    visit(*this);
    for (const FurniturePile& carried : load) carried.forEach(visit);
  }
};

}  // namespace vyn
