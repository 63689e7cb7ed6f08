#pragma once

#include "base/tables/misc.h"
#include "game/state/backpack/inscription_tables.h"
#include "game/ui/bars/eco_sidebar.h"

namespace vyn {

// What inscriptions are made of, for a bar at the top.
inline std::vector<EcoSlot> inscriptionMaterials() {
  std::vector<EcoSlot> slots{{.type = tables::misc->speacialItemID}};
  for (int id : {21, 20, 19}) slots.push_back({.money = inscriptionMoney(id)});
  return slots;
}

}  // namespace vyn
