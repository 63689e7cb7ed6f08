#include "game/guild/members/self_guild.h"

#include "names/event.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

class SelfGuildTest : public PlayedGame {
 protected:
  SelfGuildTest() {
    listen(event::ROOMID_UPDATE, *owner,
           [this](const Event& event) { rooms.push_back(event.params()["roomID"].toInt()); });
  }
  // Returns the code that the caller received.
  int result(void (SelfGuild::*request)(Done)) {
    int code = -1;
    (guild.*request)({*owner, [&](int result, const Value&) { code = result; }});
    passTime(0.1);
    return code;
  }

  SelfGuild& guild = model<SelfGuild>();
  std::vector<int> rooms;
};

TEST_F(SelfGuildTest, TheChatIsNotifiedOfEachGuildOnce) {
  world.player.set("lev", 15).set("guild_id", 3001);
  logIn();
  EXPECT_EQ(guild.guild_name, "Lamplighters");
  EXPECT_EQ(result(&SelfGuild::loadTeam), error::OK);
  EXPECT_EQ(result(&SelfGuild::loadSelfGuild), error::OK);
  EXPECT_EQ(guild.members.size(), guild.member_nums);
  EXPECT_EQ(rooms, std::vector({3001}));

  EXPECT_EQ(result(&SelfGuild::quitTeam), error::OK);
  EXPECT_EQ(guild.guild_id, 0);
  EXPECT_EQ(result(&SelfGuild::loadTeam), error::OK);
  EXPECT_EQ(rooms, std::vector({3001}));
  world.player.set("guild_id", 3002);
  result(&SelfGuild::loadTeam);
  EXPECT_EQ(rooms, std::vector({3001, 3002}));
}

TEST_F(SelfGuildTest, NobodyIsAskedBeforeGuildsHaveOpened) {
  logIn();
  EXPECT_EQ(result(&SelfGuild::loadSelfGuild), -1);
}

}  // namespace
}  // namespace vyn
