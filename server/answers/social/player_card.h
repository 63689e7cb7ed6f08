#pragma once

#include "server/world.h"

namespace server {

// An arena adds the player's own results to a page of the card (PlayerCardButtonStyle): to HISTORY
// its "..._performance", a list of {rank, time}, and to BATTLE_RECORD its "..._records", a list of
// {enemy_name, is_win, time}.
struct OwnCardPage {
  int page;
  void (*add)(const Value& player, Value& reply);
};

}  // namespace server
