#include <gtest/gtest.h>

#include "base/models/events.h"
#include "base/program.h"
#include "engine/network/real_network.h"
#include "game/social/chat/message_manager.h"
#include "game/social/friends/social_system.h"
#include "game/social/mail/mailbox.h"
#include "game/state/player/self_player.h"
#include "names/event.h"
#include "server/veteran.h"
#include "tests/fakes/folder.h"
#include "tests/fakes/frames.h"
#include "tests/fakes/real_server.h"
#include "walks/compare_belongings.h"
#include "walks/walk.h"
#include "walks/words.h"

namespace vyn {
namespace {

// The real web, which counts the questions that wait for their replies.
class WatchedHttp : public Http {
 public:
  explicit WatchedHttp(int& underWay) : underWay_(underWay) {}

  void send(HttpRequest request, Object& owner, Done done) override {
    ++underWay_;
    real_->send(std::move(request), *keeper_,
                [this, tie = Tie(owner), done = std::move(done)](const HttpReply& reply) {
                  --underWay_;
                  if (const Ref<Object> alive = tie.owner()) done(reply);
                });
  }

 private:
  int& underWay_;
  const Ref<Object> keeper_ = make<Object>();
  const std::unique_ptr<Http> real_ = engine::makeRealHttp();
};

// The veteran taps, and the server listens on two ports of this machine. The game's clock stands
// still while the network is waited for, so a busy machine runs into none of the game's time-outs.
class RealSocketsTest : public testing::Test, protected Playthrough {
 protected:
  RealSocketsTest() : Playthrough(Records::InFiles) {
    server::SaveFile(saves + "/player.json").save(world().player.set("chat_is_quiet", true));
    server.start();
    start();
    program().serverUrl = server.address() + "/api";
    setHttp(std::make_unique<WatchedHttp>(underWay));
    setSocketMaker(engine::makeRealSocket);
    for (int opened : {event::CHAT_SESSION_OPENED, event::SERVICE_CHAT_SESSION_OPENED}) {
      listen(opened, *owner, [this](const Event&) { ++openRooms; });
    }
    for (int closed : {event::CHAT_SESSION_CLOSED, event::SERVICE_CHAT_SESSION_CLOSED}) {
      listen(closed, *owner, [this](const Event&) { --openRooms; });
    }
  }

  // What falls due in these seconds does so while the server is away.
  void stopServerFor(int seconds) {
    server.stop();
    await([this] { return openRooms == 0; }, "the end of the chat");
    serverNow += seconds;
    server.start();
    live(6);
    await([this] { return openRooms == 2; }, "the chat's return");
  }

  void await(const std::function<bool()>& happened, const std::string& what) {
    if (!engine::playUntil(happened, [this] { server.step(); })) {
      throw Error("timed out waiting for " + what + "; on the screen: " + whereAmI());
    }
  }

  void live(int seconds) {
    constexpr int framesPerSecond = 10;
    for (int frame = 0; frame < seconds * framesPerSecond; ++frame) {
      director().advance(1.0 / framesPerSecond);
      await([this] { return underWay == 0; }, "a reply");
    }
  }

  void play(std::string_view steps) {
    for (const std::string& step : splitUnquoted(steps, ',')) {
      takeSteps(*this, std::span(&step, 1));
      live(1);
    }
  }

  void walkHome() {
    for (int turn = 0; turn < 20 && !isHome(); ++turn) {
      stepBack();
      live(1);
    }
  }

  static size_t linesWith(int channel, const std::string& words) {
    return std::ranges::count_if(model<MessageManager>().linesOf(channel), [&](const auto& line) {
      return line->summary().find(words) != std::string::npos;
    });
  }
  void hear(int channel, const std::string& words, size_t times = 1) {
    await([&] { return linesWith(channel, words) == times; }, words);
  }

  const std::string saves = freshTestFolder();
  int64_t serverNow = world().now();
  int underWay = 0, openRooms = 0;
  RealServer server{{.folder = saves, .now = [this] { return serverNow; }}};
  Ref<Object> owner = make<Object>();
};

TEST_F(RealSocketsTest, TheVeteranTalksMakesAFriendAndTakesAMailAcrossRestartsOfTheServer) {
  using Chat = MessageManager;
  const size_t askedInProcess = wire().exchanges.size();
  selfPlayer().readPicNotice = 1;
  tap("login/start");
  live(3);
  await([this] { return openRooms == 2; }, "the chat");
  walkHome();
  const std::string own = selfPlayer().playerName + ": ";

  play("chat_icon, type input_box Before, send_btn");
  hear(Chat::SERVICE_CHANNEL, own + "Before");
  const Chat::Lines& whispers = model<Chat>().linesOf(Chat::PERSONAL_CHANNEL);
  server::prepare(server.world(), "small_talk", Value::list());
  await([&] { return !whispers.empty(); }, "a whisper");
  const std::string firstWhisper = whispers.back()->summary();
  const std::string partner = firstWhisper.substr(0, firstWhisper.find(':'));
  play("tag_btn1, type input_box Gladly, send_btn");
  hear(Chat::PERSONAL_CHANNEL, own + "Gladly");
  const size_t whispered = linesWith(Chat::PERSONAL_CHANNEL, partner);

  walkHome();
  const int friends = model<SocialSystem>().getFriendsCount();
  play("home friends, add_friend_btn, scroll[1]/btn, send_btn");
  EXPECT_EQ(model<SocialSystem>().getFriendsCount(), friends);

  stopServerFor(30);
  hear(Chat::PERSONAL_CHANNEL, partner, whispered + 1);
  await([&] { return model<SocialSystem>().getFriendsCount() == friends + 1; }, "the new friend");

  walkHome();
  const int64_t crystals = selfPlayer().crystal;
  play("home mail, mails[1]/read, claim");
  EXPECT_EQ(selfPlayer().crystal, crystals + 200);
  walkHome();
  const int letters = model<Mailbox>().getTotal();

  stopServerFor(1);
  play("home mail");
  EXPECT_EQ(model<Mailbox>().getTotal(), letters);
  walkHome();
  play("chat_icon, tag_btn0, type input_box After, send_btn");
  hear(Chat::WORLD_CHANNEL, own + "After");

  EXPECT_EQ(model<SocialSystem>().getFriendsCount(), friends + 1);
  EXPECT_EQ(differencesBetween(belongingsOfClient(), belongingsOf(server.world().player)),
            std::vector<std::string>());
  EXPECT_EQ(takeProblems(), std::vector<std::string>());
  EXPECT_EQ(wire().exchanges.size(), askedInProcess);
}

}  // namespace
}  // namespace vyn
