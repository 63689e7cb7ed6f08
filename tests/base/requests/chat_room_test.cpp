#include "base/requests/chat_room.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/models/events.h"
#include "base/program.h"
#include "base/requests/backend.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "names/event.h"
#include "names/mid.h"
#include "tests/fakes/fake_prompts.h"
#include "tests/fakes/fake_server.h"
#include "tests/fakes/folder.h"
#include "tests/fakes/frames.h"
#include "tests/fakes/real_server.h"

namespace vyn {
namespace {
using testing::ElementsAre;

class ChatRoomTest : public testing::Test {
 protected:
  void SetUp() override {
    server.on(mid::LOAD_CHAT_ROOM_INFO, Value([](const Value& params) {
                return Value{{"host", "chat"}, {"port", "90"}, {"room_id", params["room_id"]}};
              }));
    for (int name : {event::CHAT_SESSION_OPENED, event::CHAT_SESSION_CLOSED,
                     event::LEAGUE_CHAT_SESSION_OPENED, event::LEAGUE_CHAT_SESSION_CLOSED,
                     event::LEAGUE_CHAT_ROOM_MESSAGE, event::GM_BROADCAST}) {
      listen(name, *owner, [this](const Event& event) { heard.push_back(event.name); });
    }
  }
  void TearDown() override { endRun(); }

  FakeSocket& socket() { return *sockets.back(); }
  int openSockets() {
    return static_cast<int>(
        std::ranges::count_if(sockets, [](auto& socket) { return !socket->isClosed(); }));
  }
  // The connection comes up and the server lets the player in.
  void letIn() {
    socket().accept();
    socket().push(mid::CHAT_ROOM_ENTERED, {});
  }
  void enterGuild(int room) {
    guildRoom().enter(room);
    server.answer();
    letIn();
  }
  void pass(double seconds) {
    scheduler().advance(seconds);
    server.answer();
  }

  Ref<Node> owner = make<Node>();
  std::vector<int> heard;
  std::vector<Ref<FakeSocket>>& sockets = FakeSocket::install();
  FakeServer server;
};

TEST_F(ChatRoomTest, LogsInAndTurnsMessagesIntoEvents) {
  guildRoom().enter();  // which one?
  EXPECT_TRUE(server.mids().empty());

  enterGuild(12);
  EXPECT_EQ(socket().address, "chat:90");
  EXPECT_EQ(socket().sent.at(0).first, mid::TCP_LOGIN);
  EXPECT_EQ(socket().sent.at(0).second["room_id"].integer(), 12);
  socket().push(mid::CHAT_MESSAGE, {{"message", "hi"}});
  socket().push(mid::GM_BROADCAST, {});
  socket().push(mid::SUMMON_HERO, {});  // means nothing here
  EXPECT_THAT(heard, ElementsAre(event::LEAGUE_CHAT_SESSION_OPENED, event::LEAGUE_CHAT_ROOM_MESSAGE,
                                 event::GM_BROADCAST));

  backend().request(mid::SEND_CHAT_MESSAGE, {{"channel", 2}, {"message", "hello"}});
  backend().request(mid::SEND_CHAT_MESSAGE, {{"channel", 1}, {"message", "lost"}});
  backend().request(mid::SEND_CHAT_MESSAGE, {{"message", "lost"}});
  EXPECT_EQ(socket().sent.size(), 2u);
  EXPECT_EQ(socket().sent.back().second["message"].text(), "hello");
  pass(599);
  EXPECT_EQ(socket().sent.size(), 2u);
  pass(601);
  EXPECT_EQ(socket().sent.back().first, mid::SOCKET_HEARTBEAT);
}

TEST_F(ChatRoomTest, RequestsCausedByAPushFailSilently) {
  FakePrompts& player = FakePrompts::install();
  listen(event::GM_BROADCAST, *owner, [](const Event&) { backend().request(mid::LOAD_ARENA); });
  server.on(mid::LOAD_ARENA, HttpReply{});
  enterGuild(12);
  socket().push(mid::GM_BROADCAST, {});
  server.answer();
  EXPECT_EQ(player.text(), "");
}

TEST_F(ChatRoomTest, ALineForOneGuildIsNotSentToTheNext) {
  enterGuild(5);
  socket().close();
  guildRoom().send(mid::SEND_CHAT_MESSAGE, {{"message", "our plan"}});
  enterGuild(6);
  ASSERT_EQ(socket().sent.size(), 1u);
  EXPECT_EQ(socket().sent[0].first, mid::TCP_LOGIN);
}

TEST_F(ChatRoomTest, ALineWaitsForTheRoomButNotForHours) {
  enterGuild(12);
  socket().close();
  guildRoom().send(mid::SEND_CHAT_MESSAGE, {{"message", "who helps with the boss?"}});
  clock().miss(3600);  // the app sleeps
  guildRoom().send(mid::SEND_CHAT_MESSAGE, {{"message", "good morning"}});
  pass(5);
  letIn();
  ASSERT_EQ(socket().sent.size(), 2u);
  EXPECT_EQ(socket().sent[1].second["message"].text(), "good morning");
}

TEST_F(ChatRoomTest, ComesBackAfterTheServerRestarted) {
  enterGuild(12);
  server.on(mid::LOAD_CHAT_ROOM_INFO, HttpReply{});
  socket().close();
  EXPECT_EQ(heard.back(), event::LEAGUE_CHAT_SESSION_CLOSED);
  for (int second = 0; second < 20; ++second) pass(1);
  EXPECT_EQ(server.mids().size(), 5u);  // one every 5 seconds
  EXPECT_EQ(openSockets(), 0);

  server.on(mid::LOAD_CHAT_ROOM_INFO, {{"host", "chat"}, {"port", 91}, {"room_id", 12}});
  pass(5);
  letIn();
  EXPECT_EQ(socket().address, "chat:91");
  EXPECT_EQ(heard.back(), event::LEAGUE_CHAT_SESSION_OPENED);
  pass(1000);
  EXPECT_EQ(openSockets(), 1);
}

TEST_F(ChatRoomTest, HasOneConnectionHoweverOftenItIsEntered) {
  guildRoom().enter(12);
  guildRoom().enter(13);
  server.answer();
  EXPECT_EQ(sockets.size(), 1u);
  letIn();
  EXPECT_EQ(socket().sent.at(0).second["room_id"].integer(), 13);

  guildRoom().enter();  // under a new name
  EXPECT_EQ(openSockets(), 0);
  pass(1);
  guildRoom().enter();  // can't wait
  server.answer();
  letIn();
  for (int second = 0; second < 20; ++second) pass(1);
  EXPECT_EQ(openSockets(), 1);
  EXPECT_EQ(sockets.size(), 2u);
}

TEST_F(ChatRoomTest, GivesUpALoginThatGetsNoAnswer) {
  worldRoom().enter(3);
  server.answer();
  socket().accept();
  pass(14);
  EXPECT_EQ(openSockets(), 1);
  pass(1);
  EXPECT_THAT(heard, ElementsAre(event::CHAT_SESSION_CLOSED));
  pass(5);
  EXPECT_EQ(openSockets(), 1);
}

TEST_F(ChatRoomTest, StaysClosedUntilItIsEnteredByItsId) {
  worldRoom().enter(3);
  server.answer();
  letIn();
  worldRoom().close();
  pass(10);
  worldRoom().enter();
  pass(10);
  EXPECT_EQ(server.mids().size(), 1u);
  worldRoom().enter(3);
  EXPECT_EQ(server.mids().size(), 2u);
}

// The same against the real server, over the machine's own network.
class ChatWireTest : public testing::Test {
 protected:
  ChatWireTest() {
    files().setSearchFolders({contentFolder()});
    server.start();
    program().serverUrl = server.address() + "/api";
    bool isIn = false;
    backend().request(mid::RETRIEVE_TOKEN, {{"sid", "ann"}, {"region", 1}},
                      [&](int code, const Value&, const Value&) { isIn = code == error::OK; });
    EXPECT_TRUE(play([&] { return isIn; }));
    // The server's other players talk as well.
    const Value self = server.world().player["player_id"];
    listen(event::CHAT_ROOM_MESSAGE, *owner, [this, self](const Event& event) {
      if (event.params()["player_id"] == self) heard.push_back(event.params()["message"].text());
    });
  }
  ~ChatWireTest() override { endRun(); }

  bool play(const std::function<bool()>& happened) {
    return playUntil(
        happened, [this] { server.step(); }, 0.05);
  }
  void playFor(double seconds) {
    const double end = clock().seconds() + seconds;
    EXPECT_TRUE(play([end] { return clock().seconds() >= end; }));
  }
  static void say(const std::string& line) {
    backend().request(mid::SEND_CHAT_MESSAGE, {{"channel", 0}, {"message", line}});
  }

  RealServer server{{.folder = freshTestFolder()}};
  Ref<Object> owner = make<Object>();
  std::vector<std::string> heard;
};

TEST_F(ChatWireTest, NothingIsLostWhileTheServerRestarts) {
  worldRoom().enter(1);
  say("while it dials");
  ASSERT_TRUE(play([&] { return heard.size() == 1; }));
  bool isLost = false;
  listen(event::CHAT_SESSION_CLOSED, *owner, [&](const Event&) { isLost = true; });
  server.stop();
  ASSERT_TRUE(play([&] { return isLost; }));
  say("while it is away");
  playFor(20);
  server.start();
  ASSERT_TRUE(play([&] { return heard.size() == 2; }));
  say("when it is back");
  ASSERT_TRUE(play([&] { return heard.size() >= 3; }));
  playFor(20);
  EXPECT_THAT(heard, ElementsAre("while it dials", "while it is away", "when it is back"));
}

TEST_F(ChatWireTest, EveryLineIsHeardOnceHoweverOftenTheRoomIsEntered) {
  std::vector<std::string> said;
  const auto isAllHeard = [&] { return heard.size() >= said.size(); };
  bool isInside = false;
  listen(event::CHAT_SESSION_OPENED, *owner, [&](const Event&) { isInside = true; });
  listen(event::CHAT_SESSION_CLOSED, *owner, [&](const Event&) { isInside = false; });
  for (int i = 0; i < 8; ++i) {
    worldRoom().enter(1);
    if (i % 2) reenterChatRooms();
    said.push_back(std::to_string(i));
    say(said.back());
    playFor(i);  // at each stage of its way back in
    // Leaving drops what is still on the wire.
    ASSERT_TRUE(play([&] { return !isInside || isAllHeard(); }));
  }
  ASSERT_TRUE(play(isAllHeard));
  playFor(20);
  EXPECT_EQ(heard, said);
}

}  // namespace
}  // namespace vyn
