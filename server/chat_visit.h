#pragma once

#include "names/mid.h"
#include "server/game.h"

namespace server {

// One connection to a chat room, whatever carries it.
class ChatVisit {
 public:
  int room() const { return room_; }  // none before its login

  // Answers whether the visitor may stay. `reply` goes to this visitor alone.
  bool hear(Game& game, int id, const Value& message,
            const std::function<void(int id, const Value& message)>& reply) {
    if (id == vyn::mid::TCP_LOGIN) {
      if (!game.isToken(message["token"].text())) return false;
      room_ = message["room_id"].toInt();
      reply(vyn::mid::CHAT_ROOM_ENTERED, {{"room_id", room_}});
      return true;
    }
    if (room_ == 0) return false;
    if (id != vyn::mid::SOCKET_HEARTBEAT) game.ask(id, Value(message).set("room_id", room_));
    return true;
  }

 private:
  int room_ = 0;
};

}  // namespace server
