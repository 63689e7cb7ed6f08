#pragma once

#include "server/game.h"

// The adventures that are under way: the player's "adventures" has their info records by kind
// (AdventureEventType).
//
//   given adventure KIND SPECIAL_DATA [SECONDS]
namespace server {

// {table_id, special_data, end_time}. Refuses for a kind that isn't under way.
Value activeAdventure(const Game& game, int kind);
// The client hears of it a moment later, when it has shown what has ended it.
void finishAdventure(Game& game, int kind);

}  // namespace server
