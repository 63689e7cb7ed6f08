#include "game/modes/memories/memories_of_school.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/MazeType.h"
#include "names/mid.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class MemoriesTest : public VeteranTest {
 protected:
  static constexpr int smallKey = 50093012, bigKey = 50093011, mazeBox = 50093013;
  static int64_t owned(int item) { return itemCount(item); }
  static MemoriesOfSchool& maze() { return model<MemoriesOfSchool>(); }
  void enter() { play("home memories, heroines[1]/enter, until memories_of_school"); }
  void win(const std::string& grid) {
    play(grid + ", until battle_select_team, list_layer[1], button_battle, wait 1, fight_out win");
    play("see_awards, until battle_win, wait 1.5, btn_return, until memories_of_school");
  }
};

TEST_F(MemoriesTest, AFightLeavesAKeyAndWoundsThatOutlastARestart) {
  enter();
  const int64_t keys = owned(smallKey);
  win("grid_3");
  EXPECT_EQ(owned(smallKey), keys + 1);
  EXPECT_EQ(maze().kindAt(3), MazeType::EMPTY);
  const Value status = maze().getHeroStatus();
  EXPECT_EQ(player()["memories"]["walk"]["wounds"].size(), 1u);

  restart();
  enter();
  EXPECT_EQ(maze().getHeroStatus(), status);
  play("grid_1, wait 1, grid_15, wait 1, grid_16, wait 1, see_awards");
  EXPECT_EQ(maze().kindAt(16), MazeType::SMALL_BOX_OPEN);
  EXPECT_EQ(owned(smallKey), keys);
}

TEST_F(MemoriesTest, ALostFightLeavesTheMonstersAndTheFallenAreRevivedForCrystals) {
  enter();
  play("grid_3, until battle_select_team, list_layer[1], button_battle, wait 1, fight_out lose");
  play("until battle_lose, wait 1.5, btn_return, until memories_of_school");
  EXPECT_EQ(maze().kindAt(3), mazeMonster);
  const int64_t crystals = selfPlayer().crystal;
  play("fallen[1]/face, common_alert/@OK, wait 1");
  EXPECT_EQ(selfPlayer().crystal, crystals - 20);
  EXPECT_TRUE(player()["memories"]["walk"]["wounds"].empty());
  play("grid_3, until battle_select_team, button_battle, wait 1, fight_out win, until battle_win");
  EXPECT_EQ(maze().kindAt(3), MazeType::EMPTY);
}

TEST_F(MemoriesTest, AWaveThatHasFallenStaysBehindWhenThePlayerLeavesBeforeTheNext) {
  enter();
  play("grid_3, until battle_select_team, list_layer[1], button_battle, fight_until cleared");
  play("btn_pause, btn_exit, until battle_lose, wait 1.5, btn_return, until memories_of_school");
  play("grid_3, until battle_select_team, button_battle, until battle_top");
  EXPECT_EQ(text("txt_guanqia"), "2 / 2");

  // The last monsters and the heroes fall together.
  const Value lost{{"grid_pos", 3}, {"round", 2}, {"enemies_status", {{"80004030", {{"hp", 0}}}}}};
  EXPECT_EQ(errorCodeOf(mid::MEMORIES_OF_SCHOOL_FIGHT_MONSTER, lost), 0);
  EXPECT_EQ(player()["memories"]["walk"]["enemies"]["3"]["round"], Value(2));
}

TEST_F(MemoriesTest, TheServerFightsARivalWhoLeavesAGreatKey) {
  play("given remembering 1 25");
  enter();
  const int64_t keys = owned(bigKey);
  play("grid_26, until battle_select_team, list_layer[1], button_battle, until battle_win 200");
  play("see_awards, wait 1.5, btn_return, until memories_of_school");
  EXPECT_EQ(owned(bigKey), keys + 1);
  EXPECT_EQ(maze().kindAt(26), MazeType::EMPTY);
}

TEST_F(MemoriesTest, AGuardianOpensTheNextFloor) {
  play("given remembering 1 48");
  enter();
  win("grid_49");
  play("onward, wait 1");
  EXPECT_EQ(maze().floor(), 2);
  EXPECT_TRUE(isShown("guarded"));
}

TEST_F(MemoriesTest, TheLastGuardianBringsTheFinalAward) {
  play("given remembering 3 41");
  enter();
  const int64_t boxes = owned(mazeBox);
  win("grid_48");
  play("onward, see_awards");
  EXPECT_EQ(owned(mazeBox), boxes + 1);
  EXPECT_EQ(text("heroines[1]/best"), "Best: 3 of 3 years");
  EXPECT_FALSE(isOpen("memories_of_school"));
}

}  // namespace
}  // namespace vyn
