#include "game/home/reminders/message_push.h"

#include <gmock/gmock.h>

#include "base/requests/push.h"
#include "names/event.h"
#include "names/mid.h"
#include "tests/fakes/fake_host.h"
#include "tests/fixtures/played_game.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {
using testing::ElementsAre;
using testing::Pair;

class MessagePushTest : public PlayedGame {
 protected:
  MessagePushTest() { setHost(std::make_unique<RecordingHost>(freshTestFolder() + "device/")); }
  // In how many seconds each kind of notification is due.
  static std::map<int, double> waiting() {
    std::map<int, double> seconds;
    for (const auto& [kind, one] : static_cast<RecordingHost&>(host()).notifications) {
      seconds[kind] = one.seconds;
    }
    return seconds;
  }
};

TEST_F(MessagePushTest, RemindsOfWhatIsOnAndMissingOnlyWhileTheGameIsAway) {
  world.player.set("energy", 58).set("spirit_energy", 1);
  logIn();
  handlePush(Push::LoginPart, mid::HUNQI_START_GAME_GET_INFO,
             {{"auto_start_time", serverTime().getServerTime() - 100}, {"auto_times", 2}});
  model<MessagePush>().setState(12, 1);
  model<MessagePush>().setState(99, 1);
  sleep(0);
  dispatchEvent(event::APP_ENTER_BACKGROUND_EVENT);
  EXPECT_THAT(waiting(), ElementsAre(Pair(3, 720), Pair(12, 500)));
  dispatchEvent(event::APP_ENTER_FOREGROUND_EVENT);
  EXPECT_THAT(waiting(), ElementsAre());

  model<MessagePush>().setState(3, 0);
  sleep(0);
  logIn();
  EXPECT_EQ(model<MessagePush>().getState().at(3), 0);
  EXPECT_EQ(model<MessagePush>().getState().at(12), 1);
  EXPECT_EQ(model<MessagePush>().getState().size(), 12u);
}

TEST_F(VeteranTest, RemindersAreSwitchedInTheirWindow) {
  walkTo("reminders");
  play("kinds[1]/switch, kinds[5]/switch, refuse MESSAGE_PUSH_ADD, kinds[2]/switch");
  restart();
  EXPECT_EQ(model<MessagePush>().getState().at(6), 1);
  EXPECT_EQ(model<MessagePush>().getState().at(1), 0);
  EXPECT_EQ(model<MessagePush>().getState().at(3), 0);
}

}  // namespace
}  // namespace vyn
