#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/tables/window.h"
#include "engine/core/fence.h"
#include "engine/files/files.h"
#include "tests/fakes/folder.h"

namespace vyn {
namespace {
using testing::ElementsAre;
using testing::IsEmpty;

class TablesTest : public testing::Test {
 protected:
  TablesTest() { engine::files().setSearchFolders({folder_}); }
  ~TablesTest() override { engine::endRun(); }
  void write(const std::string& name, const std::string& text) {
    ASSERT_TRUE(engine::writeFile(folder_ + "tables/" + name + ".tsv", text));
  }
  std::string folder_ = engine::freshTestFolder();
};

TEST_F(TablesTest, MiscConvertsEachKeyInItsOwnWay) {
  write("misc",
        "key\tvalue\tparse\n"
        "design_width\t1280\t\n"
        "social_friend_max_number\t50\t\n"
        "min_resolution_ratio\t15000\t\n"
        "treasure_glue_param\t25000\t\n"
        "auto_battle_open_level\t10\t\n"
        "guide_qianghua_partner\t12:3\t\n"
        "magic_shop_items\t1,2|3\t\n"
        "valentine_present_item\t1,10|2,20\t\n"
        "guild_avatar\t\t\n"
        "beach_dandao\t\t\n"
        "activity_chocolate_fruit_mask\t1,2\t\n"
        "guide_location\t1|2\t4\n"
        "contact_us\ta|b\t3\n"
        "spirit_auto_time\t30\t2\n"
        "a_word\thello\t\n"
        "odd\t1\t5\n");
  EXPECT_EQ(tables::misc->designWidth, 1280);
  EXPECT_EQ(tables::misc->maxFriendNum, 50);
  EXPECT_EQ(tables::misc->designHeight, 0);
  EXPECT_EQ(tables::misc->minimumResolutionRatio, 1.5);
  EXPECT_EQ(tables::misc->treasureGlueParam, 0.25);
  EXPECT_EQ(tables::misc->autoBattleOpenLevel, 3);
  EXPECT_EQ(tables::misc->guideQiangHuaPartner, 12);
  EXPECT_THAT(tables::misc->magicShopItems, ElementsAre(ElementsAre(1, 2), ElementsAre(3)));
  EXPECT_THAT(tables::misc->valentinePresentItems2, ElementsAre(10, 20));
  EXPECT_THAT(tables::misc->teamIcons, ElementsAre(""));
  EXPECT_THAT(tables::misc->beachDandao, IsEmpty());
  EXPECT_THAT(tables::misc->activityChocolateFruitMask, ElementsAre(1, 2));
  EXPECT_EQ(tables::misc->getValue("guide_location"), engine::Value::list({1, 2}));
  EXPECT_EQ(tables::misc->getValue("contact_us"), engine::Value::list({"a", "b"}));
  EXPECT_EQ(tables::misc->getValue("spirit_auto_time"), 30);
  EXPECT_EQ(tables::misc->getValue("a_word"), "hello");
  for (const char* none : {"odd", "design_width", "auto_battle_open_level", "unknown"}) {
    EXPECT_TRUE(tables::misc->getValue(none).isNothing()) << none;
  }
}

TEST_F(TablesTest, WindowsAnswerForNamesWithoutARow) {
  write("window_kind", "kind\n");
  write("window.arena",
        "win_name\tclass\ttype\toff_x\toff_y\topen_animation\tshow_background\tcan_"
        "touch\texcept\tdependency\n"
        "arena\tArenaWindow\t1\t-5\t2.5\t1,3\t0\t1\ta||b\t\n"
        "arena_rank\tArenaRankWindow\t2\t0\t0\t\t2\t0\t\tarena\n"
        "arena_rule\tArenaRuleWindow\t2\t0\t0\t\t\t\t\tarena\n");
  const WindowTable& windows = *tables::window;
  EXPECT_EQ(windows.className("arena"), "ArenaWindow");
  EXPECT_EQ(windows.offset("arena"), (engine::Point{-5, 2.5}));
  EXPECT_THAT(windows.openAnimations("arena"), ElementsAre(1, 3));
  EXPECT_THAT(windows.exceptNames("arena"), ElementsAre("a", "", "b"));
  EXPECT_THAT(windows.childWindowNames("arena"), ElementsAre("arena_rank", "arena_rule"));
  EXPECT_FALSE(windows.showBackground("arena"));
  EXPECT_FALSE(windows.canTouch("arena"));
  for (const char* name : {"arena_rank", "arena_rule", "nowhere"}) {
    EXPECT_TRUE(windows.showBackground(name)) << name;
    EXPECT_TRUE(windows.canTouch(name)) << name;
    EXPECT_THAT(windows.openAnimations(name), IsEmpty()) << name;
    EXPECT_THAT(windows.childWindowNames(name), IsEmpty()) << name;
  }
  EXPECT_TRUE(windows.hasWindow("arena_rule"));
  EXPECT_FALSE(windows.hasWindow("nowhere"));
}

TEST_F(TablesTest, TextsComeWithTheirValues) {
  write("translation.a", "name\ttranslation\nCOST\t%s costs|%d gems\nPLAIN\t100% sure::yes\n");
  write("message", "id\tcontent\n5\told\n5\tnew\n");
  EXPECT_EQ(tr("COST", "A hat", 5), "A hat costs\n5 gems");
  EXPECT_EQ(tr("PLAIN"), "100% sure\nyes");
  EXPECT_EQ(tr("UNKNOWN", 5), "");
  EXPECT_EQ(tables::message->getContent(5), "new");
  EXPECT_EQ(tables::message->getContent(6), "");
}

TEST_F(TablesTest, ATextMayHaveOneTranslationOnly) {
  write("translation.a", "name\ttranslation\nOK\tOkay\n");
  write("translation.b", "name\ttranslation\nOK\tFine\n");
  std::string reported;
  engine::onError([&](const std::string& sentence, auto&) { reported = sentence; });
  EXPECT_EQ(tr("OK"), "Okay");
  engine::onError({});
  EXPECT_EQ(reported, "Duplicate translation for key: OK");
}

}  // namespace
}  // namespace vyn
