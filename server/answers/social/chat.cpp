#include "names/mid.h"
#include "server/game.h"

namespace server {
using vyn::mid;

// Everybody in the room hears it, and so does who said it.
ANSWER(mid::SEND_CHAT_MESSAGE) {
  Value line{{"message", request["message"]}, {"type", request["type"]}};
  for (const char* field : {"player_id", "player_name", "avatar_id", "avatar_frame_id", "lev"}) {
    line.set(field, player[field]);
  }
  game.push(request["room_id"].toInt(), mid::CHAT_MESSAGE, line);
  return {};
}

}  // namespace server
