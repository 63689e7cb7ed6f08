#include "dev/chat_commands.h"

#include "tests/fixtures/server_alone.h"

namespace server {
namespace {

TEST_F(ServerAlone, EachOfTheDevelopersCommandsHasAnAnswer) {
  world.player.set("takes_commands", true);
  for (int command : vyn::tables::gmCommand->ids()) {
    EXPECT_FALSE(world.replyForLogin(command).isNothing())
        << vyn::tables::gmCommand->words(command).front();
  }
}

TEST_F(ServerAlone, CommandsChangeWhatTheirEventsKeep) {
  world.player.set("takes_commands", true);
  const auto stars = [this] {
    return world.player["activities"]["1389"]["details"]["lucky_star"].integer();
  };
  const int64_t before = stars();
  ask(36953, {{"mid", 36953}, {"act_id", 1389}, {"delta", 5}});
  EXPECT_EQ(stars(), before + 5);
  const Value refused = tryTo(36977, {{"mid", 36977}});
  EXPECT_NE(refused["error_msg"].text(), "") << "it says why not";
}

}  // namespace
}  // namespace server
