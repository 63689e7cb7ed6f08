#pragma once

#include "base/registered.h"
#include "server/crowd.h"
#include "server/world.h"

// While an activity runs, prizes that others have won in it are announced to the region now and
// then. The sentence is the activity's row of the table announce:
//
//   const Registered<PrizeAnnouncer> cellar{
//       {.activity = Activities::SPShop, .prize = [](const Crowd::Deed& luck) -> Value {
//          return {{"table_id", goods[luck.number(0, 2)]}};
//        }}};
namespace server {
using vyn::Registered;

struct PrizeAnnouncer {
  int activity;
  // The fields of the news besides player_name and region. Nothing: it isn't announced.
  Value (*prize)(const Crowd::Deed& luck);
  double perHour = 4;
};

// Also for what the player has won.
void announcePrize(World& world, int activity, const Value& person, Value prize);

}  // namespace server
