#pragma once

#include "base/tables/misc.h"
#include "game/state/player/self_player.h"
#include "game/ui/bars/eco_sidebar.h"
#include "names/EconomicType.h"

namespace vyn {

// What pages of the fair show at the top: its coins, tickets for the ring, and crystals.
inline std::vector<EcoSlot> fairMoney() {
  return {{.money = "brannoc_coin"},
          {tables::misc->brannocMatchTicket},
          {.type = EconomicType::CRYSTAL, .hasAddButton = true}};
}

}  // namespace vyn
