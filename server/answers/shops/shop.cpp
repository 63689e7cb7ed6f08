#include "server/answers/shops/shop.h"

#include <set>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/shop.h"
#include "engine/core/random.h"
#include "game/shops/shop/shop.h"
#include "game/shops/shop/shop_money.h"
#include "game/shops/shop/stock_tables.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

void payInShop(Value& player, int money, int64_t price, int stone) {
  const std::string& field = vyn::tables::shopMoney->field(money);
  if (!field.empty()) return pay(player, field.c_str(), price);
  const int64_t starCoins = itemCount(player, vyn::tables::misc->spaceShopItem);
  takeItem(player, vyn::ShopMoney{money, stone}.itemFor(price, starCoins), price);
}

void requireOpen(const Value& player, int function) {
  if (!isInTable(openFunctions(player), function)) throw Refusal{shopIsClosed};
}

namespace {

// -- Who may enter

enum class Access { Closed, Visit, Open };

int64_t visitOf(const Value& player, int shop) {
  return player["shop_visits"][std::to_string(shop)].integer();
}

// A wandering trader stays for an hour a day, from when the player first looks in.
Access accessTo(int shop, const Value& player, int64_t now) {
  const vyn::ShopRuleTable& rules = *vyn::tables::shopRule;
  if (!rules.has(shop) || !vyn::tables::shopGoods->has(shop)) return Access::Closed;
  for (const ShopGate& gate : Registered<ShopGate>::all()) {
    if (gate.shopType == shop && !gate.isOpen(player, now)) return Access::Closed;
  }
  if (vyn::tables::shop->isTeamShop(shop) == 1 && player["guild_id"].integer() == 0) {
    return Access::Closed;
  }
  const std::vector<int> open = openFunctions(player);
  if (rules.function(shop) == 0 || isInTable(open, rules.function(shop))) {
    return Access::Open;
  }
  const int64_t came = visitOf(player, shop);
  const bool isThere = came == 0 || now < came + vyn::TMP_SHOP_LAST_TIME;
  return isThere && isInTable(open, rules.visitFunction(shop)) ? Access::Visit : Access::Closed;
}

// -- The shelves

template <class T>
T anyOf(const std::vector<T>& choice) {
  return vyn::nth(choice, engine::dice().whole(1, std::max(static_cast<int>(choice.size()), 1)));
}

Value drawGoods(int shop, int level) {
  const vyn::ShopGoodsTable& table = *vyn::tables::shopGoods;
  const std::vector<int> slots = table.slot.all(shop), levels = table.level.all(shop);
  std::map<int, std::vector<size_t>> rowsOfSlot;
  for (size_t row = 0; row < slots.size(); ++row) {
    if (level >= levels[row]) rowsOfSlot[slots[row]].push_back(row);
  }

  Value items = Value::list();
  for (const auto& [slot, rows] : rowsOfSlot) {
    const size_t row = anyOf(rows);
    const int discount = anyOf(table.discount.all(shop)[row]);
    Value goods{{"index", slot},
                {"item_id", anyOf(table.items.all(shop)[row])},
                {"item_num", table.num.all(shop)[row]},
                {"sell_price", int64_t{table.price.all(shop)[row]} * (100 - discount) / 100},
                {"sell_type", table.money.all(shop)[row]},
                {"discount", discount},
                {"buy_times", 0},
                {"isbuy", 0}};
    if (const int stone = table.stone.all(shop)[row]) goods.set("stone_id", stone);
    items.add(goods);
  }
  return items;
}

Value& stockOf(Value& player, int shop) { return player.edit("shops").edit(std::to_string(shop)); }

void restock(Value& player, int shop, int64_t now) {
  Value stock{{"items", drawGoods(shop, player["lev"].toInt())}, {"since", now}};
  if (const int hero = anyOf(vyn::tables::shopRule->hotHeroes(shop))) {
    stock.set("hot_hero", hero).set("cost_stone", vyn::tables::shopRule->parcelPrice(shop));
    stock.set("is_awarded", 0);
  }
  stockOf(player, shop) = stock;
}

bool isOutOfDate(const Value& stock, int shop, int64_t now) {
  return vyn::Shop::isOutOfDate(shop, stock["since"].integer(), now);
}

Value tellStock(Value& player, int shop, int64_t now) {
  Value told = stockOf(player, shop);
  const bool isVisit = accessTo(shop, player, now) == Access::Visit;
  told.remove("since");
  told.set("shop_type", shop).set("is_open", 1).set("count_down", isVisit ? 1 : 0);
  told.set("open_time", isVisit ? visitOf(player, shop) : 0);
  return told.set("refresh_times", player["shop_refreshes"][std::to_string(shop)].integer());
}

int openShopOf(const Value& request, const Value& player, int64_t now) {
  const int shop = request["shop_type"].toInt();
  if (accessTo(shop, player, now) == Access::Closed) throw Refusal{shopIsClosed};
  return shop;
}

// The goods that the player is looking at: nobody buys what has replaced them.
Value& shownStock(Value& player, int shop, int64_t now) {
  if (isOutOfDate(stockOf(player, shop), shop, now)) throw Refusal{goodsHaveChanged};
  return stockOf(player, shop);
}

// Takes the price, and returns the slot as it is afterwards.
Value sellSlot(Value& player, int shop, int index, int times, int64_t now) {
  Value& shelves = shownStock(player, shop, now).edit("items");
  size_t place = 0;
  while (place < shelves.size() && shelves[place]["index"].toInt() != index) ++place;
  if (place == shelves.size() || times < 1 || times > vyn::ShopItemRecord::maxAtOnce)
    throw Refusal{notPossible};

  const int limit = vyn::nth(vyn::tables::shop->limitTimes(shop), index);
  const int64_t bought = shelves[place]["buy_times"].integer() + times;
  if (limit > 0 && bought > limit) throw Refusal{soldOut};
  const Value goods =
      shelves.edit(place).set("buy_times", bought).set("isbuy", bought == limit ? 1 : 0);

  payInShop(player, goods["sell_type"].toInt(), goods["sell_price"].integer() * times,
            goods["stone_id"].toInt());
  countDeed(player, {deed::bought, shop, goods["item_id"].integer(), times});
  return goods;
}

Gift soldOf(const Value& goods, int times) {
  return {goods["item_id"].toInt(), goods["item_num"].integer() * times};
}

void handOver(Value& player, const std::vector<Gift>& sold) {
  requireRoom(player, sold);
  for (const Gift& gift : sold) grantReward(player, gift);
}

Value sellParcel(Value& player, int shop, int64_t now) {
  constexpr int pieces = 10;
  Value& shown = shownStock(player, shop, now);
  if (!shown.has("hot_hero") || shown["is_awarded"].integer() == 1) throw Refusal{soldOut};
  const Value stock = shown.set("is_awarded", 1);
  takeItem(player, vyn::tables::misc->spaceShopItem, stock["cost_stone"].integer());

  std::vector<Gift> gifts{{vyn::tables::hero->stoneID(stock["hot_hero"].toInt()), pieces}};
  for (const Value& goods : engine::dice().draw(stock["items"].items(), 2)) {
    gifts.push_back({goods["item_id"].toInt(), 1});
  }
  grant(player, gifts);
  countDeed(player, {deed::bought, shop, gifts.front().item});
  Value items = Value::list();
  for (const Gift& gift : gifts) items.add({{"item_id", gift.item}, {"item_num", gift.count}});
  return {{"items", items}};
}

}  // namespace

DAILY_RESET("shop_refreshes") { return Value::record(); }
DAILY_RESET("shop_visits") { return Value::record(); }

VETERAN(star_coins, Features) { grant(player, {{vyn::tables::misc->spaceShopItem, 200}}); }

ANSWER(mid::LOAD_SHOP_LIST) {
  std::set<int> open;
  for (int shop : vyn::tables::shopRule->ids()) {
    const bool isListed = vyn::tables::shop->isAlone(shop) == 0;
    if (isListed && accessTo(shop, player, world.now()) != Access::Closed) open.insert(shop);
  }
  return {{"list", std::vector<int>(open.begin(), open.end())}};
}

ANSWER(mid::LOAD_SHOP) {
  const int shop = request["shop_type"].toInt();
  const Access access = accessTo(shop, player, world.now());
  if (access == Access::Closed) return {{"shop_type", shop}, {"is_open", 0}};
  if (access == Access::Visit && visitOf(player, shop) == 0) {
    player.edit("shop_visits").set(std::to_string(shop), world.now());
  }
  if (isOutOfDate(stockOf(player, shop), shop, world.now())) restock(player, shop, world.now());
  return tellStock(player, shop, world.now());
}

ANSWER(mid::REFRESH_SHOP) {
  const int shop = openShopOf(request, player, world.now());
  const int time = player["shop_refreshes"][std::to_string(shop)].toInt() + 1;
  const int price = vyn::tables::refreshCost->shopRefreshCost(time, shop).value_or(0);
  if (price == 0) throw Refusal{notPossible};
  payInShop(player, vyn::tables::shop->refreshType(shop), price);
  player.edit("shop_refreshes").set(std::to_string(shop), time);
  restock(player, shop, world.now());
  return tellStock(player, shop, world.now());
}

ANSWER(mid::BUY_SHOP) {
  const int shop = openShopOf(request, player, world.now());
  const int times = request["num"].toInt(1);
  const Value goods = sellSlot(player, shop, request["index"].toInt(), times, world.now());
  handOver(player, {soldOf(goods, times)});
  return {{"shop_type", shop},
          {"index", goods["index"]},
          {"buy_times", goods["buy_times"]},
          {"isbuy", goods["isbuy"]}};
}

ANSWER(mid::BUY_SHOP_MULTI) {
  const int shop = openShopOf(request, player, world.now());
  Value reply{{"shop_type", shop}, {"list", request["list"]}};
  int64_t price = 0;
  std::vector<Gift> sold;
  for (size_t place = 0; place < request["list"].size(); ++place) {
    const int times = request["nums"][place].toInt(1);
    const Value goods = sellSlot(player, shop, request["list"][place].toInt(), times, world.now());
    reply.edit("buy_times").add(goods["buy_times"]);
    reply.edit("isbuy").add(goods["isbuy"]);
    price += goods["sell_price"].integer() * times;
    sold.push_back(soldOf(goods, times));
  }
  handOver(player, sold);
  if (request["price"].integer(price) != price) throw Refusal{goodsHaveChanged};
  return reply;
}

ANSWER(mid::BUY_EXCLUSIVE_SHOP) {
  if (request.has("skin")) return sellSkin(request, player, world);
  return sellParcel(player, openShopOf(request, player, world.now()), world.now());
}

// Ends today's visit of a trader.
ANSWER(mid::CLOSE_SHOP) {
  const int shop = request["shop_type"].toInt();
  if (vyn::tables::shopRule->visitFunction(shop) != 0) {
    player.edit("shop_visits").set(std::to_string(shop), world.now() - vyn::TMP_SHOP_LAST_TIME);
  }
  return Value::record();
}

}  // namespace server
