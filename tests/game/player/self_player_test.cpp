#include "game/player/self_player.h"

#include <gmock/gmock.h>

#include "game/player/player_table.h"
#include "names/FunctionID.h"
#include "tests/helpers/played_game.h"

namespace vyn {
namespace {
using testing::ElementsAre;

class SelfPlayerTest : public PlayedGame {
 protected:
  // What the server does to the player comes with the reply to any question.
  void change(const std::function<void(Value& player)>& deed) {
    deed(server.player);
    ask(mid::FUNCTION_CLICK);
  }
};

TEST_F(SelfPlayerTest, TheLoginFillsThePlayer) {
  logIn();
  SelfPlayer& player = selfPlayer();
  EXPECT_TRUE(player.hasLogin());
  EXPECT_EQ(player.playerID, 330'001);
  EXPECT_EQ(player.uid, "ann");
  EXPECT_EQ(player.mana, 20'000);
  EXPECT_EQ(player.isComment, 0);
}

TEST_F(SelfPlayerTest, ExperienceRaisesTheLevelAndOpensFunctions) {
  logIn();
  SelfPlayer& player = selfPlayer();
  EXPECT_FALSE(player.isFuncOpen(FunctionID::ID_GUILD));
  std::vector<int64_t> levels;
  listen(event::PLAYER_LEVEL_UP, *owner,
         [&](const Event& event) { levels.push_back(event.params()["lev"].integer()); });
  change([](Value& player) { server::gainExp(player, tables::player->totalExp(14)); });
  EXPECT_THAT(levels, ElementsAre(15));
  EXPECT_EQ(player.lev, 15);
  EXPECT_EQ(player.energy, server.player["energy"].integer());
  EXPECT_TRUE(player.isFuncOpen(FunctionID::ID_GUILD));
}

TEST_F(SelfPlayerTest, EnergyComesBackWhileTimePasses) {
  server.player.set("energy", 10);
  logIn();
  SelfPlayer& player = selfPlayer();
  EXPECT_EQ(player.getTotalEnergyCoolTime(), 50 * 360);
  passTime(359);
  EXPECT_EQ(player.getEnergy(), 10);
  EXPECT_EQ(player.getNextEnergyCoolTime().next, "00:00:01");
  passTime(361);
  EXPECT_EQ(player.getEnergy(), 12);
  // What came back isn't counted twice when a reply tells the server's number.
  passTime(360);
  ask(mid::FUNCTION_CLICK);
  EXPECT_EQ(player.getEnergy(), 13);
  change([](Value& player) { server::earn(player, "energy", 100); });
  passTime(3600);
  EXPECT_EQ(player.getEnergy(), 113);
  EXPECT_EQ(player.getNextEnergyIncrTime(), 0);
}

}  // namespace
}  // namespace vyn
