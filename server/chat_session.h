#pragma once

#include "names/mid.h"
#include "server/world.h"

namespace server {

// One connection to a chat room, whatever carries it.
class ChatSession {
 public:
  int room() const { return room_; }  // none before its login
  // Notices, and what is written to the player alone, go to the room of the player's region.
  bool receivesNotices(const World& world) const {
    return room_ == world.player["region"].integer(-1);
  }

  // Returns whether the client may stay. `reply` goes to this client alone.
  bool hear(World& world, int id, const Value& message,
            const std::function<void(int id, const Value& message)>& reply) {
    if (id == vyn::mid::TCP_LOGIN) {
      if (!world.isToken(message["token"].text())) return false;
      room_ = message["room_id"].toInt();
      reply(vyn::mid::CHAT_ROOM_ENTERED,
            {{"room_id", room_}, {"last_news", world.lastPushNumber()}});
      return true;
    }
    if (room_ == 0 || !message.isRecord()) return false;
    if (id != vyn::mid::SOCKET_HEARTBEAT) world.ask(id, Value(message).set("room_id", room_));
    return true;
  }

 private:
  int room_ = 0;
};

}  // namespace server
