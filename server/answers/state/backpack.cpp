#include "base/tables/item.h"
#include "names/mid.h"
#include "server/belongings.h"

namespace server {
using vyn::mid;

// Sweep tickets, skill books, a drink, and some pieces of a hero to look forward to.
STARTS_WITH("items") {
  Value player;
  grant(player, {{50001013, 20}, {50091002, 10}, {50099001, 5}, {50020005, 8}});
  return player["items"];
}
STARTS_WITH("backpack_sort") { return 0; }

ANSWER(mid::LOAD_BACKPACK) {
  return {{"list", player["items"]},
          {"spirit_list", Value::list()},
          {"sort_type", player["backpack_sort"]}};
}

ANSWER(mid::BACKPACK_SORT_TYPE) {
  player.set("backpack_sort", request["sort_type"].integer());
  return Value::record();
}

ANSWER(mid::SELL_ITEM) {
  const int item = request["item_id"].toInt();
  const int64_t count = request["item_num"].integer();
  takeItem(player, item, count);
  earn(player, "mana", vyn::tables::item->priceMana(item) * count);
  return Value::record();
}

}  // namespace server
