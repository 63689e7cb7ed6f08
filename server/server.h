#pragma once

#include "engine/network/message_socket.h"
#include "server/chat_session.h"
#include "server/sockets.h"

namespace server {

// The game behind two ports of this machine: one for web requests, one for chat.
class Server {
 public:
  // A port of 0 takes a free one. The ports decide the addresses in the settings.
  Server(int webPort, int chatPort, World::Settings settings);

  const std::string& address() const { return world_.settings().address; }
  World& world() { return world_; }
  // Answers the requests that have come in, after waiting at most `seconds` for one. Nothing
  // happens between two steps.
  void step(double seconds);

 private:
  // What the server remembers of a chat connection.
  struct ChatClient {
    engine::MessageReader reader;
    ChatSession session;
  };

  World::Settings opened(int webPort, int chatPort, World::Settings settings);
  void answerWeb(Peer& peer);
  void answerChat(Peer& peer);
  void deliverPushed();

  Sockets sockets_;
  World world_;
};

}  // namespace server
