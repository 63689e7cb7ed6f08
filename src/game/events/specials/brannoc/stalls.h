#pragma once

#include "game/events/specials/brannoc/fair_tables.h"

// What client and server have to agree on at the stalls of the fairground.
namespace vyn {

constexpr int fairCoin = -31;  // its row of the asset table
constexpr int piecesInPortrait = 5;

// With each portrait of a certain hero, the player finds more coins at the fair.
int64_t fairCoins(const Value& details, int64_t coins);

// Where the ids of each stall's steps begin.
namespace stall {
enum { Stars = 100, Ostrel = 200, Brannocsp = 300, Goods = 400 };
}

// A raffle's board. What was drawn is gone, and when nothing is left the board is filled again.
inline const BrannocBoardTable& raffleBoard(bool isForPatrons) {
  if (isForPatrons) return *tables::activityBrannocVipRaffle;
  return *tables::activityBrannocRaffle;
}
// In coins, for one draw or five; 0 for the free one of the day.
int rafflePrice(const Value& details, bool isForPatrons, int times);

}  // namespace vyn
