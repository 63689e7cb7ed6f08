#include "game/heroes/growth/drinks.h"

#include "base/tables/item.h"
#include "base/text/format.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/player_table.h"
#include "game/state/player/self_player.h"

namespace vyn {

Value Drinks::costs() const {
  Value list = Value::list();
  for (const Value& drink : items) {
    list.add({{"table_id", drink["item_id"]}, {"item_num", drink["item_num"]}});
  }
  return list;
}

Drinks drinksToReach(const Unit& unit, int level, const std::vector<int>& kinds) {
  Drinks drinks;
  const int64_t wanted = unit.totalExp(level - 1) - unit.getExp() + 1;
  for (int item : kinds) {
    const int64_t each = tables::item->exp(item);
    if (each <= 0 || drinks.exp >= wanted) continue;
    const int64_t count = std::min(itemCount(item), (wanted - drinks.exp + each - 1) / each);
    if (count == 0) continue;
    drinks.items.add({{"item_id", item}, {"item_num", count}});
    drinks.exp += count * each;
  }
  return drinks;
}

int ownLevelCap() { return tables::player->heroMaxLev(selfPlayer().lev); }

std::string expText(const Unit& unit) {
  return format("%'d / %'d", unit.getExp() - unit.totalExp(unit.getLevel() - 1), unit.getAddExp());
}

}  // namespace vyn
