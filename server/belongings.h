#pragma once

#include "server/world.h"

// Giving to the player and taking, for use in answers. The client is told of money and levels with
// every reply, so an answer needn't do it. It takes spent items out of its bag by itself; what it
// gets has to be in the answer:
//
//   ANSWER(mid::OPEN_CHEST) {
//     takeItem(player, chestKey, 1);
//     return {{"items", grant(player, {{50001013, 5}})}};
//   }
namespace server {

// What the client says for these stands in content/tables/base/message.tsv.
constexpr int notEnough = 20'001, notPossible = 20'002, bagIsFull = 20'004;

// For requests that name a player_id: this server has only one player.
void requireOwnID(const Value& request, const Value& player);

// Money goes by its name on the wire: "mana" is gold, then "crystal", "energy", "arena_coin" and so
// on. Paying refuses what the player doesn't have.
void pay(Value& player, const char* money, int64_t price);
// The same for what may come back: it doesn't count as spent.
void deposit(Value& player, const char* money, int64_t price);
void earn(Value& player, const char* money, int64_t amount);

// May raise the player's level, which brings energy and opens new parts of the game.
void gainExp(Value& player, int64_t exp);
// May raise the VIP level.
void gainVipExp(Value& player, int64_t exp);
// Crystals were bought for real money: they bring as much VIP experience.
void charge(Value& player, int64_t paid);
// The parts of the game (FunctionID) that the player's levels and stages open.
std::vector<int> openFunctions(const Value& player);

// -- Items

int64_t itemCount(const Value& player, int item);
// Refuses what the player doesn't have.
void takeItem(Value& player, int item, int64_t count);
// Gives items, and returns them as the client expects rewards in a reply. What a full stack has no
// room for comes by mail.
struct Gift {
  int item;
  int64_t count;
};
// Items and their counts, as two columns of a table have them, as far as both are given.
std::vector<Gift> giftsOf(const std::vector<int>& ids, const std::vector<int>& counts);
Value grant(Value& player, const std::vector<Gift>& gifts);
// Refuses to sell what the bag has no room for. When one part of a pack fits, the others come by
// mail.
void requireRoom(const Value& player, const std::vector<Gift>& goods);
// One reward, be it an item, a hero, or below 0 money of the asset table.
Value grantReward(Value& player, const Gift& gift);
// The contents of a row of the gift table, `times` times over.
std::vector<Gift> goodsOfGift(int gift, int64_t times = 1);
// What this player gets for opening a row of the gift table `times` times: each time a draw of each
// of its boxes, and from its VIP level on the extra guild coins.
std::vector<Gift> unwrapGift(const Value& player, int gift, int64_t times = 1);
// Gives that, and the row's VIP experience.
Value grantGift(Value& player, int gift, int64_t times = 1);

// -- Heroes

// The record of a hero, to read and to change. Refuses for one that the player doesn't have.
Value& heroOf(Value& player, const Value& partnerID);
bool ownsHero(const Value& player, int tableID);  // awoken or not
// A new hero, or pieces for one that the player has already: a reward like the others.
Value grantHero(Value& player, int tableID);

}  // namespace server
