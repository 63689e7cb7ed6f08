#include "engine/network/message_socket.h"

#include <gtest/gtest.h>

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "names/mid.h"
#include "tests/fakes/frames.h"
#include "tests/fakes/real_server.h"

namespace engine {
namespace {
using vyn::mid;

class TCPSocketTest : public testing::Test {
 protected:
  TCPSocketTest() { files().setSearchFolders({contentFolder()}); }
  ~TCPSocketTest() override {
    socket = nullptr;
    endRun();
  }

  void dial(int port) {
    news.clear();
    socket = makeTCPSocket("127.0.0.1", port);
    socket->setConnectHandler([this](TCPSocket&) { news += "up "; });
    socket->setDisconnectHandler([this](TCPSocket&) { news += "down "; });
    socket->setMessageHandler([this](TCPSocket&, int id, const Value& message) {
      news += std::to_string(id) + toJson(message) + " ";
    });
    socket->connect();
    EXPECT_EQ(news, "") << "a handler was called inside connect()";
  }
  void expect(const std::string& expected, RealServer& server) {
    playUntil([&] { return news == expected; }, [&] { server.step(); });
    EXPECT_EQ(news, expected);
  }

  Ref<TCPSocket> socket;
  std::string news;
};

TEST_F(TCPSocketTest, TalksToAServerThatComesAndGoes) {
  RealServer server;
  server.start();
  const int port = server.chatPort();
  Value login{{"token", server.world().newToken()}, {"room_id", 7}};
  dial(port);
  expect("up ", server);
  socket->sendMessage(mid::TCP_LOGIN, login);
  expect("up 32769{\"last_news\":0,\"room_id\":7} ", server);
  server.stop();
  expect("up 32769{\"last_news\":0,\"room_id\":7} down ", server);

  dial(port);
  expect("down ", server);

  server.start();
  dial(port);
  expect("up ", server);
  socket->sendMessage(mid::TCP_LOGIN, {{"token", "another"}, {"room_id", 7}});
  expect("up down ", server);

  dial(port);
  expect("up ", server);
  socket->sendMessage(mid::TCP_LOGIN, login.set("token", server.world().newToken()));
  socket->sendMessage(mid::SEND_CHAT_MESSAGE, Value::list({"no record"}));
  expect("up 32769{\"last_news\":0,\"room_id\":7} down ", server);
}

TEST_F(TCPSocketTest, MayBeClosedAndForgottenInItsHandlers) {
  server::Sockets sockets;
  int port = sockets.listen(0, [](server::Peer& peer) { peer.out += std::exchange(peer.in, {}); });
  auto step = [&] { sockets.step(0.001); };
  dial(port);
  socket->setConnectHandler([](TCPSocket& self) {
    for (int i = 1; i <= 3; ++i) self.sendMessage(i, {});
  });
  socket->setMessageHandler([this](TCPSocket& self, int id, const Value&) {
    news += std::to_string(id) + " ";
    if (id < 2) return;
    self.close();
    news += "closed ";
    self.close();
    socket = nullptr;
  });
  EXPECT_TRUE(playUntil([&] { return !socket; }, step));
  for (int i = 0; i < 5; ++i) director().advance(0), step();
  EXPECT_EQ(news, "1 2 down closed ");
}

TEST_F(TCPSocketTest, CarriesLongMessagesWhole) {
  server::Sockets sockets;
  int port = sockets.listen(0, [](server::Peer& peer) { peer.out += std::exchange(peer.in, {}); });
  Value message{{"text", std::string(maxMessageSize - 100, 'x')}};
  size_t arrived = 0;
  dial(port);
  socket->setConnectHandler([&](TCPSocket& self) {
    for (int i = 0; i < 4; ++i) self.sendMessage(5, message);
  });
  socket->setMessageHandler(
      [&](TCPSocket&, int id, const Value& came) { arrived += id == 5 && came == message; });
  EXPECT_TRUE(playUntil([&] { return arrived == 4; }, [&] { sockets.step(0.001); }));
  // A peer that announces a longer message doesn't speak this protocol.
  for (server::Peer& peer : sockets.peers()) peer.out = "HTTP/1.1 400 Bad Request\r\n\r\n";
  EXPECT_TRUE(playUntil([&] { return news == "down "; }, [&] { sockets.step(0.001); }));
}

}  // namespace
}  // namespace engine
