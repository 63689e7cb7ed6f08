#include "game/shops/energy/energy.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "names/ConsumeItemType.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/deeds.h"

namespace server {
using vyn::mid;

ANSWER(mid::ADD_ENERGY) {
  const int64_t bought = player["buy_energy_times"].integer();
  const int allowed = vyn::energyPurchasesADay(player["vip"].integer(),
                                               player["privilege_left_card_day"].integer());
  if (bought >= allowed) throw Refusal{notPossible};
  pay(player, "crystal", vyn::tables::refreshCost->buyEnergyCost(bought + 1));
  earn(player, "energy", vyn::energyPerPurchase);
  player.set("buy_energy_times", bought + 1);
  countDeed(player, {deed::energyBought});
  return {{"buy_energy_times", bought + 1}};
}

// Takes bottles of this kind from the bag, for what they bring.
static Value drink(const Value& request, Value& player, int kind, const char* brings,
                   const vyn::Column<int>& each) {
  const int item = request["item_id"].toInt();
  const int64_t count = request["item_num"].integer();
  if (vyn::tables::item->subType(item) != kind) throw Refusal{notPossible};
  takeItem(player, item, count);
  earn(player, brings, count * each(item));
  return Value::record();
}

ANSWER(mid::USE_ENERGY_ITEM) {
  if (player["energy"].number() > vyn::tables::misc->energyMaxLimit) throw Refusal{notPossible};
  return drink(request, player, vyn::ConsumeItemType::ENERGY_ITEM, "energy",
               vyn::tables::item->energy);
}

ANSWER(mid::USE_SKILL_POINT_ITEM) {
  return drink(request, player, vyn::ConsumeItemType::SKILL_POINT, "skill_point",
               vyn::tables::item->itemNum);
}

}  // namespace server
