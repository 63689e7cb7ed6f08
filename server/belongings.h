#pragma once

#include "server/game.h"

// Giving to the player and taking, for those who answer. The client hears of every change with the
// reply, without a word from the answer.
namespace server {

// What the client says for these stands in content/tables/message.tsv.
constexpr int notEnough = 20'001, notPossible = 20'002;

// Money goes by its name on the wire: "mana" is gold, then "crystal", "energy", "arena_coin" and so
// on. Paying refuses what the player doesn't have.
void pay(Value& player, const char* money, int64_t price);
void earn(Value& player, const char* money, int64_t amount);

// May raise the player's level, which brings energy and opens new parts of the game.
void gainExp(Value& player, int64_t exp);
// Crystals were bought for real money: they raise the VIP level.
void charge(Value& player, int64_t paid);

}  // namespace server
