#include "game/ui/icons/player_icon.h"

#include "base/registered.h"
#include "engine/scene/input.h"
#include "game/ui/icons/level_badge.h"
#include "game/ui/icons/spirit_icon.h"
#include "game/ui/speech/chat_bubble.h"
#include "tests/game/ui/icons/icon_test.h"

namespace vyn {
namespace {

using PlayerIconTest = IconTest;

TEST_F(PlayerIconTest, LoopsOfTheConquerSchool) {
  struct {
    int level, loop, shown;
  } cases[] = {{15, 3, 2}, {15, 1, 1}, {15, 6, 5}, {14, 3, 3}, {10, 0, 1}, {10, 99, 5}, {0, 0, 0}};
  for (auto [level, loop, shown] : cases) EXPECT_EQ(getLoopBy(level, loop), shown) << level;
}

TEST_F(PlayerIconTest, ABadgeIsShownForTheLevelThatCounts) {
  struct {
    PlayerAvatar avatar;
    std::string shown;
  } cases[] = {{{.avatarId = 10001001, .level = 12}, ""},
               {{.level = 12, .showLevel = true}, "12"},
               {{.showLevel = true}, ""},
               {{.level = 12, .conquerLev = 3, .conquerLoopID = 2}, "3"}};
  for (const auto& [avatar, shown] : cases) {
    const Ref<Node> icon = slot();
    setPlayerAvatar(*icon, avatar);
    const auto& badge = icon->childByName("avatar")->find("level_container")->children();
    EXPECT_EQ(badge.empty() ? "" : badge.back().as<Label>()->text(), shown);
  }
}

TEST_F(PlayerIconTest, AConquerBadgeReplacesTheOneBefore) {
  const Ref<Node> row = slot(), levelBg = slot(20, 20);
  const Ref<Label> number = make<Label>("7");
  row->addChild(levelBg);
  row->addChild(number);
  setConquerLev(number, levelBg, {.conquerLev = 0});
  EXPECT_TRUE(levelBg->visible());
  for (int level : {12, 13}) setConquerLev(number, levelBg, {.conquerLev = level, .loopID = 1});
  EXPECT_FALSE(levelBg->visible());
  EXPECT_EQ(number->text(), "13");
  EXPECT_EQ(row->children().size(), 3u);
}

TEST_F(PlayerIconTest, ATapOpensThePlayersCardAndADragDoesnt) {
  std::vector<int64_t> asked;
  size_t opened = 0;
  const Registered<PlayerCards> cards{{.mayOpen = [&] { return opened < 2; },
                                       .load =
                                           [&](const Value& request, const Done& done) {
                                             EXPECT_FALSE(request["isRobot"]);
                                             asked.push_back(request["to_player_id"].integer());
                                             done();
                                           },
                                       .opened = [&] { ++opened; }}};
  const Ref<Node> icon = slot();
  director().runningScene()->addChild(icon);
  setPlayerAvatar(*icon, {.playerInfo = {{"player_id", 1225007}}});
  auto touch = [this](float way) {
    WindowManager::get().closeAllWindows();  // the card covers the face
    passTime(1);
    input().touchBegan(1, {40, 40});
    input().touchMoved(1, {40 + way, 40});
    input().touchEnded(1, {40 + way, 40});
  };
  touch(6);
  EXPECT_TRUE(asked.empty());
  touch(5);
  EXPECT_EQ(asked, (std::vector<int64_t>{1225007}));
  EXPECT_EQ(opened, 1u);
  touch(0);
  EXPECT_FALSE(isOpen("toast"));
  touch(0);  // from the second card on, no other
  EXPECT_TRUE(isOpen("toast"));
  EXPECT_EQ(asked.size(), 2u);
}

TEST_F(PlayerIconTest, TitlesReturnTheirDisplayedSize) {
  const Ref<Node> place = slot(300, 32);
  EXPECT_FALSE(setPlayerTitle(*place, 0));
  EXPECT_TRUE(place->children().empty());
  EXPECT_EQ(setPlayerTitle(*place, 1), (Size{110, 32}));
  EXPECT_TRUE(place->childByName("node"));
}

TEST_F(PlayerIconTest, ARoundFaceNeedsItsFile) {
  const Ref<Node> icon = slot();
  EXPECT_FALSE(setCircleClip(*icon, "images/avatars/nobody.png"));
  EXPECT_TRUE(icon->children().empty());
  EXPECT_TRUE(setCircleClip(*icon, "images/avatars/10001001.png"));
}

TEST_F(PlayerIconTest, ARowReadsEveryFormOfAPlayersRecord) {
  const Ref<Node> row = slot();
  for (const char* name : {"lev_txt", "name_txt", "region_txt"})
    row->add(make<Label>()).setName(name);
  for (const char* name : {"conquer_lev", "level_bg"}) row->add(make<Sprite>()).setName(name);
  auto text = [&](const char* name) { return row->find(name).as<Label>()->text(); };
  setPlayerInfoContainer(*row, {{"name", "Ann"}, {"lev", 30}}, {.region = "region_txt"});
  EXPECT_EQ(text("name_txt") + text("lev_txt"), "Ann30");
  EXPECT_EQ(text("region_txt"), "");  // not in the record
  EXPECT_FALSE(row->find("conquer_lev")->visible());
  setPlayerInfoContainer(
      *row, {{"player_name", "Bo"}, {"lev", 30}, {"player_info", {{"conquer_lev", 3}}}});
  EXPECT_EQ(text("name_txt") + text("lev_txt"), "Bo3");
  EXPECT_FALSE(row->find("level_bg")->visible());
}

TEST_F(PlayerIconTest, BubblesSurroundTheText) {
  const Ref<Node> words = slot(100, 40);
  setBubble(*words, 0);
  EXPECT_TRUE(words->children().empty());
  setBubble(*words, 10001);
  EXPECT_EQ(words->children().front()->contentSize(), (Size{174, 89}));
}

TEST_F(PlayerIconTest, ASpiritPieceReplacesTheOneBefore) {
  const Ref<Node> icon = slot(96, 96);
  setHunqiBorder(*icon, {.tableID = 50061001});
  const size_t plain = icon->childByName("spirit")->children().size();
  setHunqiBorder(*icon, {.item = {{"table_id", 50061001}, {"lev", 3}, {"is_lock", 1}}});
  EXPECT_EQ(icon->children().size(), 1u);
  EXPECT_EQ(icon->childByName("spirit")->children().size(), plain + 2);
}

}  // namespace
}  // namespace vyn
