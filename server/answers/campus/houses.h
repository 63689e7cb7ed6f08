#pragma once

#include "server/world.h"

// The houses that this server keeps: the player's under "houses", and what the player has left in
// those of others under "visited_houses". Besides what clients are sent of it, a house has its
// `record`, its `partner_ids`, its `praises` and its `comments`, the newest first.
namespace server {

// Those of another player are made up, and changes to them are kept. No id, or the player's own,
// means the player's houses.
Value& housesOf(Value& player, const Value& hostID);
// The one that a request names by `house_id` and `host_id`. Both refuse when there is none.
Value& houseOf(Value& player, const Value& request);
Value& ownHouse(Value& player, const Value& houseID);

// It comes with a dresser, unless it is a lounge.
Value newHouse(int64_t id, int tableID, int floor, int pos);
// A cosy record for a room of at least twelve cells a side, in one of two tastes.
Value furnishedRecord(int taste, bool hasDresser);
// Lets this many made-up players praise it and write on its board.
void addVisitors(Value& house, int count, int64_t now);
// One more neighbour leaves a heart and a line.
void visitorCalls(Value& house, int number, int64_t now);
void putInFront(Value& list, const Value& entry);

// As clients are sent it.
Value houseInfo(const Value& player, const Value& house);
Value houseList(const Value& player, const Value& houses);

}  // namespace server
