#include "game/heroes/growth/exp_potions.h"

#include "base/tables/item.h"
#include "base/text/format.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/player_table.h"
#include "game/state/player/self_player.h"

namespace vyn {

Value ExpPotions::costs() const {
  Value list = Value::list();
  for (const Value& potion : items) {
    list.add({{"table_id", potion["item_id"]}, {"item_num", potion["item_num"]}});
  }
  return list;
}

ExpPotions expPotionsToReach(const Unit& unit, int level, const std::vector<int>& kinds) {
  ExpPotions potions;
  const int64_t wanted = unit.totalExp(level - 1) - unit.getExp() + 1;
  for (int item : kinds) {
    const int64_t each = tables::item->exp(item);
    if (each <= 0 || potions.exp >= wanted) continue;
    const int64_t count = std::min(itemCount(item), (wanted - potions.exp + each - 1) / each);
    if (count == 0) continue;
    potions.items.add({{"item_id", item}, {"item_num", count}});
    potions.exp += count * each;
  }
  return potions;
}

int ownLevelCap() { return tables::player->heroMaxLev(selfPlayer().lev); }

std::string expText(const Unit& unit) {
  return format("%'d / %'d", unit.getExp() - unit.totalExp(unit.getLevel() - 1), unit.getAddExp());
}

}  // namespace vyn
