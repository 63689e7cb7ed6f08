#include "game/shops/market/market_tables.h"
#include "names/FunctionID.h"
#include "names/mid.h"
#include "server/answers/shops/shop.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

namespace {

// An entry as the client gets it; purchases whose days are over no longer count.
Value marketEntry(const Value& player, int id, int64_t now) {
  const Value& entry = player["market"][std::to_string(id)];
  const bool isOver = entry.has("expire_time") && entry["expire_time"].integer() <= now;
  return !entry || isOver ? Value{{"table_id", id}} : entry;
}

}  // namespace

VETERAN(glory, Features) { player.set("glory", 2000); }

ANSWER(mid::LOAD_MARKET) {
  Value list = Value::list();
  for (int id : vyn::tables::market->ids()) list.add(marketEntry(player, id, world.now()));
  return {{"list", list}};
}

ANSWER(mid::MARKET_BUY) {
  requireOpen(player, vyn::FunctionID::ID_SHOP);
  const vyn::MarketTable& table = *vyn::tables::market;
  const int id = request["table_id"].toInt();
  if (!table.has(id)) throw Refusal{notPossible};
  Value entry = marketEntry(player, id, world.now());
  if (table.limit(id) > 0 && entry["num"].integer() >= table.limit(id)) throw Refusal{soldOut};
  requireRoom(player, {{table.item(id), table.num(id)}});
  payInShop(player, table.money(id), table.price(id));
  grant(player, {{table.item(id), table.num(id)}});
  countDeed(player, {.name = deed::bought, .id = table.item(id)});

  entry.set("num", entry["num"].integer() + 1).set("created_time", world.now());
  if (table.days(id) > 0 && !entry.has("expire_time")) {
    entry.set("expire_time", startOfDay(dayOf(world.now()) + table.days(id)));
  }
  player.edit("market").set(std::to_string(id), entry);
  return entry;
}

}  // namespace server
