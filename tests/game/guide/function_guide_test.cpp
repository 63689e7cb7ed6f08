#include "game/guide/function_guide.h"

#include "base/tables/translation.h"
#include "base/windows/message_box.h"
#include "engine/device/host.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "engine/scene/input.h"
#include "game/guide/guide_tables.h"
#include "names/mid.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

class FunctionGuideTest : public PlayedGame {
 protected:
  FunctionGuideTest() { server.on(mid::GET_PLAYER_GROUP_BY_KEY, {{"group", "A"}}); }

  void comeAtLevel(int level) {
    world.player.set("lev", level);
    logIn();
    passTime(0.1);
  }
  void touch(Point point) {
    input().touchBegan(0, point);
    input().touchEnded(0, point);
    passTime(0.3);
  }
  bool isPlayed(int guide) { return world.player["guide_function_ids"].has(std::to_string(guide)); }
};

TEST_F(FunctionGuideTest, ExplainsEachWindowOnceWithFewWords) {
  for (int guide : tables::guideFunction->ids()) {
    const std::string& window = tables::guideFunction->windowName(guide);
    comeAtLevel(nth(tables::guideFunction->para(guide), 1));
    open(window);
    int steps = 0;
    for (; isOpen("guide_new") && steps < 4; ++steps) {
      EXPECT_TRUE(isShown("guide_new/speech")) << window;
      const Rect bubble = node("guide_new/tip_bg")->worldBounds();
      EXPECT_EQ(bubble, bubble.within({0, 0, 1280, 720})) << window;
      touch({5, 5});
    }
    EXPECT_TRUE(0 < steps && steps < 4) << window;
    EXPECT_TRUE(isPlayed(guide));
    EXPECT_TRUE(isOpen(window));
    closeWindow(window);
    passTime(0.5);
    open(window);
    EXPECT_FALSE(isOpen("guide_new")) << window;
    closeWindow(window);
    passTime(0.5);
  }
}

// The button at 300,200 in the settings leads to the player's page.
class OwnFunctionGuideTest : public FunctionGuideTest {
 protected:
  OwnFunctionGuideTest() {
    const std::string own = host().writableFolder() + "own/";
    files().setSearchFolders({own, contentFolder(), picturesFolder()});
    writeFile(own + "tables/guide/guide_function.tsv",
              "id\twindow_name\tstype\tpara\tguide_new_id\n"
              "1\tsettings\t1\t10|20\t1\n"
              "2\tsettings\t1\t15|30\t4\n"
              "3\tsettings\t2\t\t4\n"
              "4\tplayer_info\t1\t10|20\t3\n");
    writeFile(own + "tables/guide/guide_new.tsv",
              "id\ttype\tnext_id\treturn_id\tpage_name\tbtn_name\tis_tamsel\tdialogue_position\t"
              "dialogue_type\tpic_size\tpic_position\n"
              "1\t2\t2\t2\tsettings\t\t1\t800|400\t1\t50|50\t300|200\n"
              "2\t1\t3\t\tsettings\tplayer\t2\t800|400\t1\t50|50\t300|200\n"
              "3\t2\t\t\tplayer_info\t\t1\t800|400\t1\t50|50\t300|200\n"
              "4\t2\t\t\tsettings\t\t1\t800|400\t1\t50|50\t300|200\n");
  }
  int stepNow() {
    for (const auto& entry : WindowManager::get().getWindowHistory()) {
      if (entry.name == "guide_new") return entry.params["nowGuideID"].toInt();
    }
    return 0;
  }
  void openAnew(std::string_view window) {
    for (const char* name : {"settings", "player_info"}) closeWindow(name);
    passTime(0.5);
    open(window);
  }
};

TEST_F(OwnFunctionGuideTest, BeginsForThoseWhoNeedIt) {
  struct {
    int level;
    Value played;
    int left, step;
  } cases[] = {{9, {}, 0, 0},  {10, {}, 0, 1}, {20, {}, 0, 1},         {21, {}, 0, 4},
               {31, {}, 0, 0}, {12, {}, 2, 2}, {12, {{"1", 1}}, 0, 0}, {16, {{"1", 1}}, 0, 4},
               {12, {}, 3, 1}};  // 3 is a step on another page
  for (const auto& [level, played, left, step] : cases) {
    world.player.set("guide_function_ids", played);
    world.player.set("guide_return_id", left);
    comeAtLevel(level);
    openAnew("settings");
    EXPECT_EQ(stepNow(), step) << level << " " << left;
  }
}

TEST_F(OwnFunctionGuideTest, TheOtherGroupSeesNone) {
  server.on(mid::GET_PLAYER_GROUP_BY_KEY, {{"group", "B"}});
  comeAtLevel(10);
  open("settings");
  EXPECT_FALSE(isOpen("guide_new"));
}

TEST_F(OwnFunctionGuideTest, LeadsThroughAButtonToAnotherPage) {
  comeAtLevel(10);
  open("settings");
  touch({900, 600});
  EXPECT_EQ(stepNow(), 2);
  EXPECT_EQ(selfPlayer().reloadGuideID, 2);

  touch({900, 600});
  EXPECT_EQ(text("toast/message"), tr("GUIDE_TIPS"));
  sendGudieBtnClick("something_else");
  EXPECT_FALSE(isOpen("guide_new"));
  EXPECT_FALSE(isPlayed(1));

  openAnew("settings");
  EXPECT_EQ(stepNow(), 2);
  sendGudieBtnClick("player");
  open("player_info");
  EXPECT_EQ(stepNow(), 3);
  EXPECT_TRUE(isShown("guide_new/speech"));
  touch({900, 600});
  EXPECT_FALSE(isOpen("guide_new"));
  EXPECT_TRUE(isPlayed(1));
  EXPECT_EQ(selfPlayer().reloadGuideID, 0);
}

TEST_F(OwnFunctionGuideTest, CanBeSkipped) {
  world.player.set("guide_return_id", 2);
  comeAtLevel(10);
  open("settings");
  tap("guide_new/click_node");
  tap("common_alert1/left");
  passTime(0.1);
  EXPECT_EQ(stepNow(), 2);
  tap("guide_new/click_node");
  tap("common_alert1/right");
  EXPECT_FALSE(isOpen("guide_new"));
  EXPECT_TRUE(isPlayed(1));
}

TEST_F(OwnFunctionGuideTest, CanStillBeSkippedWhenItsPageHasClosedBehindTheQuestion) {
  world.player.set("guide_return_id", 2);
  comeAtLevel(10);
  open("settings");
  tap("guide_new/click_node");
  closeWindow("settings");
  passTime(0.5);
  tap("common_alert1/right");
  EXPECT_TRUE(isPlayed(1));
}

TEST_F(OwnFunctionGuideTest, WaitsForAlertsAndLeavesWithItsPage) {
  comeAtLevel(10);
  open("settings");
  notice("The connection is slow.");
  passTime(0.5);
  EXPECT_FALSE(isShown("guide_new/speech"));
  tap("common_alert/middle");
  passTime(0.1);
  EXPECT_TRUE(isShown("guide_new/speech"));
  closeWindow("settings");
  passTime(0.5);
  EXPECT_FALSE(isOpen("guide_new"));
}

}  // namespace
}  // namespace vyn
