#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/campus/dormitory/dorm_tables.h"
#include "names/ConsumeItemType.h"
#include "names/ItemType.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

// Sweep tickets, skill books, bottles of energy, and some pieces of a hero to look forward to.
INITIAL_VALUE("items") {
  Value player;
  grant(player, {{50001013, 20}, {50091002, 10}, {50099001, 5}, {50020005, 8}});
  return player["items"];
}
INITIAL_VALUE("spirits") { return Value::list(); }
INITIAL_VALUE("backpack_sort") { return 0; }

// Some of everything that can be stacked, except the best equipment: that is left to be crafted.
VETERAN(bag, Belongings) {
  const vyn::ItemTable& items = *vyn::tables::item;
  constexpr int bestQuality = 6;
  for (int item : items.ids()) {
    const bool isToBeMade = items.type(item) == vyn::ItemType::EQUIPMENT &&
                            items.quality(item) == bestQuality && !items.compose(item).empty();
    if (!items.liesInBag(item) || items.stack(item) <= 1 || isToBeMade) continue;
    const int64_t room = items.stack(item) - itemCount(player, item);
    grant(player, {{item, std::min<int64_t>(room / 2, 60)}});
  }
}

// The bag records since when each item is there. New items are at its end.
static const Registered<AfterAnswer> arrivals{{[](Value& player, World& world) {
  const Value items = player["items"];
  for (size_t i = items.size(); i-- > 0 && !items[i].has("time");) {
    player.edit("items").edit(i).set("time", world.now());
  }
}}};

ANSWER(mid::LOAD_BACKPACK) {
  return {{"list", player["items"]},
          {"spirit_list", player["spirits"]},
          {"sort_type", player["backpack_sort"]}};
}

ANSWER(mid::BACKPACK_SORT_TYPE) {
  player.set("backpack_sort", request["sort_type"].integer());
  return Value::record();
}

// Takes {item_id, item_num} from the bag.
static Gift takeAmount(Value& player, const Value& amount) {
  const Gift taken{amount["item_id"].toInt(), amount["item_num"].integer()};
  if (taken.count < 1) throw Refusal{notPossible};
  takeItem(player, taken.item, taken.count);
  return taken;
}

static void sell(Value& player, const Value& amount) {
  const auto [item, count] = takeAmount(player, amount);
  const vyn::ItemTable& items = *vyn::tables::item;
  if (items.mana(item) != 0) return earn(player, "mana", items.mana(item) * count);
  earn(player, "crystal", items.crystal(item) * count);
}

ANSWER(mid::SELL_ITEM) {
  sell(player, request);
  return Value::record();
}

ANSWER(mid::SELL_ITEMS) {
  for (const Value& amount : request["items"]) sell(player, amount);
  return Value::record();
}

ANSWER(mid::USE_MAGIC_ITEMS) {
  const vyn::ItemTable& items = *vyn::tables::item;
  for (const Value& amount : request["items"]) {
    const auto [item, count] = takeAmount(player, amount);
    if (items.magicEnergy(item) + items.magicDust(item) + items.magicLiquid(item) == 0) {
      throw Refusal{notPossible};
    }
    earn(player, "magic_energy", items.magicEnergy(item) * count);
    earn(player, "magic_dust", items.magicDust(item) * count);
    earn(player, "magic_liquid", items.magicLiquid(item) * count);
  }
  return Value::record();
}

ANSWER(mid::COMPOSE_ITEM) {
  const vyn::ItemTable& items = *vyn::tables::item;
  const int item = request["item_id"].toInt();
  const int64_t count = request["item_num"].toInt(1);
  if (count < 1 || vyn::nth(items.compose(item), 1) == 0) throw Refusal{notPossible};
  requireRoom(player, {{item, count}});
  for (const Gift& material : giftsOf(items.compose(item), items.composeNum(item))) {
    takeItem(player, material.item, material.count * count);
  }
  pay(player, "mana", items.composeMana(item) * count);
  // Furniture also takes glue, and is made after a drawing, which stays.
  if (const int drawing = vyn::tables::dormFurnitureItem->paper(item)) {
    if (itemCount(player, drawing) == 0) throw Refusal{notEnough};
    pay(player, "glue", items.glue(item) * count);
  }
  grant(player, {{item, count}});
  return Value::record();
}

ANSWER(mid::OPEN_ACT_ITEM) {
  const int item = request["item_id"].toInt();
  if (vyn::tables::item->subType(item) != vyn::ConsumeItemType::OPEN_ACTIVITY) {
    throw Refusal{notPossible};
  }
  takeItem(player, item, 1);
  const int gift = vyn::tables::misc->getValue("act_item_gift").toInt();
  return {{"extra_drops_", grantGift(player, gift)}};
}

// Nobody here has runes.
ANSWER(mid::SELL_RUNES) { throw Refusal{notEnough}; }
ANSWER(mid::POWERUP_RUNE) { throw Refusal{notEnough}; }

}  // namespace server
