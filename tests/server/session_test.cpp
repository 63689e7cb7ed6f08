#include <gtest/gtest.h>

#include "base/models/events.h"
#include "base/program.h"
#include "base/requests/ask.h"
#include "base/requests/chat_room.h"
#include "base/tables/translation.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/social/chat/message_manager.h"
#include "names/event.h"
#include "names/mid.h"
#include "server/people.h"
#include "tests/fakes/fake_prompts.h"
#include "tests/fakes/folder.h"
#include "tests/fakes/frames.h"
#include "tests/fakes/real_server.h"

namespace vyn {
namespace {

// The client and the server over real connections.
class SessionTest : public testing::Test {
 protected:
  SessionTest() {
    files().setSearchFolders({engine::contentFolder()});
    server.start();
    program().serverUrl = server.address() + "/api";
    Ask(*owner, mid::RETRIEVE_TOKEN, {{"sid", "ann"}, {"region", 3}}).then({*owner, [this] {
                                                                              loggedIn = true;
                                                                            }});
    EXPECT_TRUE(playUntil([this] { return loggedIn; }));
  }
  ~SessionTest() override { endRun(); }

  bool playUntil(const std::function<bool()>& happened) {
    return engine::playUntil(
        happened, [this] { server.step(); }, 0.05);
  }

  int64_t serverNow = 1'800'000'000;
  RealServer server{{.folder = freshTestFolder(), .now = [this] { return serverNow; }}};
  Ref<Object> owner = make<Object>();
  bool loggedIn = false;
};

TEST_F(SessionTest, ChatComesBackWhenTheServerDoes) {
  int opened = 0;
  bool closed = false;
  listen(event::CHAT_SESSION_OPENED, *owner, [&](const Event&) { ++opened; });
  listen(event::CHAT_SESSION_CLOSED, *owner, [&](const Event&) { closed = true; });
  worldRoom().enter(3);
  worldRoom().enter(3);
  EXPECT_TRUE(playUntil([&] { return opened == 1; }));

  server.stop();
  EXPECT_TRUE(playUntil([&] { return closed; }));
  server.start();
  EXPECT_TRUE(playUntil([&] { return opened == 2; }));
}

TEST_F(SessionTest, TalkGoesOnAcrossARestartOfTheServer) {
  MessageManager& chat = model<MessageManager>();
  const auto hasHeard = [&](int channel, const std::string& words) {
    return playUntil([&] {
      return std::ranges::any_of(chat.linesOf(channel), [&](const Ref<ChatLine>& line) {
        return line->summary().find(words) != std::string::npos;
      });
    });
  };
  chat.enterChatRoom(3);
  chat.say(chat.WORLD_CHANNEL, "Before");
  EXPECT_TRUE(hasHeard(chat.WORLD_CHANNEL, "Before"));
  const Value other = server::otherPlayer(2, 1);
  chat.sayPrivately(other["player_id"].integer(), "Are you there?");
  EXPECT_TRUE(hasHeard(chat.PERSONAL_CHANNEL, "Are you there?"));

  server.stop();
  EXPECT_TRUE(hasHeard(chat.WORLD_CHANNEL, tr("CHAT_ROOM_STOPPED")));
  chat.say(chat.WORLD_CHANNEL, "Meanwhile");
  serverNow += 10;  // the answer falls due while nobody can hear it
  server.start();
  EXPECT_TRUE(hasHeard(chat.WORLD_CHANNEL, "Meanwhile"));
  EXPECT_TRUE(hasHeard(chat.PERSONAL_CHANNEL, other["player_name"].text()));
}

TEST_F(SessionTest, ARequestSurvivesAServerThatWasAway) {
  FakePrompts& player = FakePrompts::install();
  server.stop();
  bool answered = false;
  Ask(*owner, mid::LOAD_PLAYER_INFO).then({*owner, [&] { answered = true; }});
  EXPECT_TRUE(playUntil([&] { return !player.text().empty(); }));
  EXPECT_FALSE(answered);
  server.start();
  player.pressRight();
  EXPECT_TRUE(playUntil([&] { return answered; }));
}

}  // namespace
}  // namespace vyn
