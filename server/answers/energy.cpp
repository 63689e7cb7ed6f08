#include "game/player/energy.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "names/mid.h"
#include "server/belongings.h"

namespace server {
using vyn::mid;

ANSWER(mid::ADD_ENERGY) {
  const int64_t bought = player["buy_energy_times"].integer();
  if (bought >= vyn::tables::vip->numEnergy(player["vip"].integer())) throw Refusal{notPossible};
  pay(player, "crystal", vyn::tables::refreshCost->buyEnergyCost(bought + 1));
  earn(player, "energy", vyn::energyPerPurchase);
  player.set("buy_energy_times", bought + 1);
  return {{"buy_energy_times", bought + 1}};
}

}  // namespace server
