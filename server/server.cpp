#include "server/server.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace server {

Server::Server(int webPort, int chatPort, World::Settings settings)
    : world_(opened(webPort, chatPort, std::move(settings))) {}

World::Settings Server::opened(int webPort, int chatPort, World::Settings settings) {
  int port = sockets_.listen(webPort, [this](Peer& peer) { answerWeb(peer); });
  settings.address = "http://127.0.0.1:" + std::to_string(port);
  settings.chatPort = sockets_.listen(chatPort, [this](Peer& peer) { answerChat(peer); });
  return settings;
}

void Server::step(double seconds) {
  sockets_.step(seconds);
  // The others wait while the player is away, or what they say would be lost.
  const bool isHeard = std::ranges::any_of(sockets_.peers(), [this](const Peer& peer) {
    const auto* client = std::any_cast<ChatClient>(&peer.memory);
    return client && client->session.receivesNotices(world_);
  });
  if (isHeard) world_.tick();
  deliverPushed();
}

void Server::answerWeb(Peer& peer) {
  try {
    while (std::optional<Request> request = takeRequest(peer.in)) {
      std::this_thread::sleep_for(std::chrono::duration<double>(world_.settings().replyDelay));
      peer.out += bytesOf(*request, world_.answer(*request));
      peer.closing = request->header("connection") == "close";
    }
  } catch (const std::exception& error) {
    peer.out += bytesOf({}, {400, error.what(), "text/plain"});
    peer.closing = true;
  }
  deliverPushed();
}

void Server::answerChat(Peer& peer) {
  if (!peer.memory.has_value()) peer.memory = ChatClient();
  auto& [reader, session] = std::any_cast<ChatClient&>(peer.memory);
  const auto reply = [&](int id, const Value& said) { peer.out += engine::packMessage(id, said); };
  reader.add(std::exchange(peer.in, {}));
  while (auto message = reader.next()) {
    std::optional<Value> value = message->value();
    if (!value || !session.hear(world_, message->id, *value, reply)) peer.closing = true;
  }
  if (reader.broken()) peer.closing = true;
  deliverPushed();
}

void Server::deliverPushed() {
  for (const World::Push& push : world_.takePushed()) {
    for (Peer& peer : sockets_.peers()) {
      auto* client = std::any_cast<ChatClient>(&peer.memory);
      if (client && client->session.room() == push.room)
        peer.out += engine::packMessage(push.mid, push.message);
    }
  }
}

}  // namespace server
