#pragma once

#include "server/world.h"

// A feature's shop needs no code here: a row in shop_config, its goods in shop_goods, and for a new
// kind of money a row in shop_money.
namespace server {

// For a shop that asks for more than its `function`:
//
//   static const Registered<ShopGate> league{{ShopType::CHAMPIONS, isInLeague}};
struct ShopGate {
  int shopType;
  bool (*isOpen)(const Value& player, int64_t now);
};

// Their texts are in content/tables/shops/shop/message.tsv.
constexpr int goodsHaveChanged = 73'701, soldOut = 73'702, shopIsClosed = 73'703;

// `money` is a row of shop_money. If that is a hero's pieces, `stone` is their item.
void payInShop(Value& player, int money, int64_t price, int stone = 0);

// Refuses while the part of the game (FunctionID) isn't open to the player.
void requireOpen(const Value& player, int function);
// The answer to BUY_EXCLUSIVE_SHOP for an offer of the skin mall.
Value sellSkin(const Value& request, Value& player, World& world);

}  // namespace server
