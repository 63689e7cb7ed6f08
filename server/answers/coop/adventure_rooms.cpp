#include "game/coop/adventure/adventure_tables.h"
#include "names/AdventureEventType.h"
#include "names/ChatTextType.h"
#include "names/mid.h"
#include "server/answers/coop/rooms.h"

// The requests that the rooms of both adventures share. Each registers its own RoomKind.
namespace server {
using vyn::mid;

namespace {

int adventureRoomType(const Value& request) {
  switch (request["table_id"].toInt()) {
    case vyn::AdventureEventType::ILLUSION:
      return vyn::ChatTextType::ADVENTURE_ILLUSION;
    case vyn::AdventureEventType::DEFENSE:
      return vyn::ChatTextType::ADVENTURE_DEFENSE;
  }
  throw Refusal{notPossible};
}

}  // namespace

ANSWER(mid::ADVENTURE_ILLUSION_JOIN_ROOM) {
  const int type = adventureRoomType(request);
  // Joining another room would close the player's own, with all that was won in it.
  if (type == vyn::ChatTextType::ADVENTURE_DEFENSE && Room::exists(player, type) &&
      Room(world, type).isOwn()) {
    throw Refusal{vyn::alreadyInAdventure};
  }
  return Room::join(world, type, request["room_id"]).reply();
}

ANSWER(mid::ADVENTURE_ILLUSION_EXIT_ROOM) {
  Room::leave(world, adventureRoomType(request));
  return Value::record();
}

ANSWER(mid::ADVENTURE_ILLUSION_INVITE_FRIEND) {
  Room(world, adventureRoomType(request)).invite(request["player_id"]);
  return Value::record();
}

ANSWER(mid::ADVENTURE_ILLUSION_KICK_MEMBER) {
  Room(world, adventureRoomType(request)).kick(request["player_id"]);
  return Value::record();
}

}  // namespace server
