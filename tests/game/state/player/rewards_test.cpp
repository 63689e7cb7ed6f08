#include <gmock/gmock.h>

#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {
using testing::ElementsAre;

constexpr int ticket = 50001013, wren = 10001001, juno = 10001013;

class RewardsTest : public PlayedGame {
 protected:
  RewardsTest() {
    // Stand-ins for the windows that show rewards.
    const std::string folder = freshTestFolder();
    std::vector<std::string> folders = files().searchFolders();
    folders.insert(folders.begin(), folder);
    files().setSearchFolders(folders);
    writeFile(folder + "tables/test/extra/window.test.tsv",
              "win_name\tclass\tres\tkind\nalert_award\tBaseWindow\twindows/small\n"
              "summon_hero\tBaseWindow\twindows/small\n");
    writeFile(folder + "windows/small.layout", "node background size 400,300\n");
    logIn();
  }
  void close(std::string_view window) {
    closeWindow(window);
    passTime(0.5);
  }
  Done tell(const char* what) {
    return {*owner, [this, what] { diary.push_back(what); }};
  }
  // The awards of the open list.
  static Value shown() { return WindowManager::get().getWindowHistory().back().params["awards"]; }

  std::vector<std::string> diary;
};

TEST_F(RewardsTest, AreCreditedAtOnceAndShownOneListAfterTheOther) {
  Backpack& bag = selfPlayer().getBackpack();
  const int64_t before = bag.getItemNumByID(ticket);
  selfPlayer().handleRewards(
      Value::list({{{"table_id", ticket}, {"item_num", 2}}, {{"table_id", wren}, {"item_num", 0}}}),
      tell("first"));
  selfPlayer().handleRewards(Value::list({{{"item_id", ticket}, {"item_num", "5"}}}),
                             tell("second"));
  selfPlayer().handleRewards({}, tell("nothing"));
  EXPECT_EQ(bag.getItemNumByID(ticket), before + 7);
  EXPECT_EQ(shown().size(), 1u);
  EXPECT_TRUE(diary.empty());
  close("alert_award");
  EXPECT_THAT(diary, ElementsAre("first"));
  EXPECT_TRUE(isOpen("alert_award"));
  EXPECT_EQ(shown()[0]["table_id"], Value(ticket));
  close("alert_award");
  EXPECT_THAT(diary, ElementsAre("first", "second", "nothing"));
}

TEST_F(RewardsTest, AHeroIsPresentedBeforeTheList) {
  Value hero = server::grantHero(world.player, juno);
  Value pieces = server::grantHero(world.player, wren);
  selfPlayer().handleRewards(Value::list({hero, pieces}), tell("done"));
  EXPECT_TRUE(isOpen("summon_hero"));
  EXPECT_FALSE(isOpen("alert_award"));
  Ref<Hero> added = selfPlayer().getHeroByTableID(juno);
  ASSERT_TRUE(added);
  EXPECT_TRUE(selfPlayer().isNewHero(added->getHeroID()));
  EXPECT_EQ(selfPlayer().getHeroByTableID(wren)->getSuiPian(), 10);
  close("summon_hero");
  EXPECT_EQ(shown().size(), 2u);
  EXPECT_EQ(shown()[0]["item_num"], Value(1));
  // A change of scene closes the window, and the callback is still called.
  WindowManager::get().leaveScene();
  passTime(0.1);
  EXPECT_THAT(diary, ElementsAre("done"));
}

}  // namespace
}  // namespace vyn
