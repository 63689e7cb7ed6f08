#include "game/shops/market/magic_shop.h"

#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "names/Activities.h"
#include "names/FunctionID.h"
#include "names/ItemType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/shops/shop.h"
#include "server/belongings.h"
#include "server/deeds.h"

namespace server {
using vyn::mid;

namespace {

// While the conjurer is here, all goods cost as little as they ever do.
const Registered<ServedActivity> conjurer{{.id = vyn::Activities::MagicShop}};

// An old scroll brings some pieces of one of the slot's heroes.
Value scrollOf(int slot) {
  constexpr int oldScroll = 6, pieces = 5;
  const std::vector<int>& heroes = vyn::tables::magicSummonList->getHeroId(slot);
  return {{"table_id", oldScroll},
          {"hero_id", vyn::nth(engine::dice().draw(heroes, 1), 1)},
          {"num", pieces}};
}

// A hero that the player lacks, or else a scroll.
Value drawMagicSlot(World& world, int slot) {
  const Value& player = world.player;
  constexpr int scrollPrice = 200, pricePerStar = 600;
  std::vector<int> heroes = vyn::tables::magicSummonList->getHeroId(slot);
  std::erase_if(heroes, [&](int hero) { return ownsHero(player, hero); });
  const int hero = vyn::nth(engine::dice().draw(heroes, 1), 1);
  const int star = vyn::tables::hero->initialStar(hero);

  std::vector<double> shares = vyn::tables::misc->magicShopDiscount;
  shares.push_back(100);
  if (isActivityOpen(world, vyn::Activities::MagicShop)) shares = {std::ranges::min(shares)};
  const auto percent = static_cast<int>(engine::dice().drawOne(shares));
  return {{"table_id", slot},
          {"item_type", hero ? vyn::ItemType::HERO : vyn::ItemType::SCROLL},
          {"item", hero ? Value{{"table_id", hero}, {"star", star}, {"lev", 1}, {"exp", 0}}
                        : scrollOf(slot)},
          {"price", (hero ? star * pricePerStar : scrollPrice) * percent / 100},
          {"discount", 100 - percent},
          {"is_bought", 0}};
}

void fillMagicShop(World& world) {
  Value& player = world.player;
  Value slots = Value::list();
  const int open = static_cast<int>(vyn::tables::misc->magicShopNormal.size()) +
                   player["magic_unlocked"].toInt();
  for (int slot = 1; slot <= open; ++slot) slots.add(drawMagicSlot(world, slot));
  player.set("magic_slots", slots);
}

Value tellMagicShop(const Value& player, int64_t now) {
  return {{"items", player["magic_slots"]}, {"left_time", startOfDay(dayOf(now) + 1) - now}};
}

}  // namespace

DAILY_RESET("magic_slots") { return Value::list(); }

ANSWER(mid::LOAD_MAGIC_SHOP) {
  requireOpen(player, vyn::FunctionID::ID_SHOP);
  if (player["magic_slots"].empty()) fillMagicShop(world);
  return tellMagicShop(player, world.now());
}

ANSWER(mid::SHOP_MAGIC_REFRESH) {
  requireOpen(player, vyn::FunctionID::ID_SHOP);
  pay(player, "crystal", vyn::tables::misc->magicShopRefreshCrystal);
  fillMagicShop(world);
  return tellMagicShop(player, world.now());
}

ANSWER(mid::SHOP_MAGIC_BUY) {
  const int pos = request["pos"].toInt();
  const Value slot = player["magic_slots"][pos - 1];
  if (!slot) throw Refusal{goodsHaveChanged};
  const int id = slot["item"]["table_id"].toInt();
  const bool isHero = slot["item_type"].toInt() == vyn::ItemType::HERO;
  if (slot["is_bought"].integer() == 1 || (isHero && ownsHero(player, id))) throw Refusal{soldOut};
  pay(player, "crystal", slot["price"].integer());
  player.edit("magic_slots").edit(static_cast<size_t>(pos - 1)).set("is_bought", 1);
  countDeed(player, {.name = deed::bought, .id = id});
  if (isHero) return {{"pos", pos}, {"partner_id", grantHero(player, id)["partner_id"]}};
  earn(player.edit("scrolls"), std::to_string(id).c_str(), 1);
  const int pieces = vyn::tables::hero->stoneID(slot["item"]["hero_id"].toInt());
  grant(player, {{pieces, slot["item"]["num"].integer()}});
  return {{"pos", pos}};
}

ANSWER(mid::SHOP_MAGIC_UNLOCK) {
  const size_t open = player["magic_slots"].size();
  const std::vector<int>& cost = vyn::MagicShop::unlockCost(open);
  if (open == 0 || cost.size() != 2) throw Refusal{notPossible};
  takeItem(player, cost[0], cost[1]);
  earn(player, "magic_unlocked", 1);
  const Value slot = drawMagicSlot(world, static_cast<int>(open) + 1);
  player.edit("magic_slots").add(slot);
  return {{"item", slot}};
}

}  // namespace server
