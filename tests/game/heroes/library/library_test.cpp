#include "game/heroes/library/library.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "game/heroes/library/library_rules.h"
#include "game/state/attributes/album.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/AttributeType.h"
#include "server/deeds.h"
#include "server/growth.h"
#include "tests/fakes/custom_tables.h"
#include "tests/fixtures/ticker.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {
using testing::ElementsAre;

class LibraryTest : public VeteranTest {
 protected:
  static Ref<Hero> wren() { return selfPlayer().getHeroIgnoreAwaken(10001001); }
  static Library& library() { return model<Library>(); }
  static int64_t held(int item) { return itemCount(item); }

  // The reply, or nothing for a refusal.
  Value send(void (Library::*request)(const Value&, Done), Value params) {
    Value answer;
    params.set("partner_id", wren()->getHeroID());
    (library().*request)(params, {library(), [&answer](int code, const Value& reply) {
                                    if (code == error::OK) answer = reply;
                                  }});
    settle();
    return answer;
  }
};

TEST_F(LibraryTest, PresentsAreAnsweredAndLetTheHeroGrow) {
  play("given favor 11001001 28");
  walkTo("hero_gift_box");
  const int64_t power = wren()->getZhandouli();
  play("scroll[3]/container, use_btn, wait 2");  // the fish that she likes
  EXPECT_EQ(wren()->getFavorDegree(), 28 + 3 + 2);
  EXPECT_EQ(text("hero_talk_wnd/text"), "My favourite! I'll eat it on the roof.");
  EXPECT_EQ(text("library_hero_favor/favor_level"), "Friendly");
  EXPECT_GT(wren()->getZhandouli(), power);
  EXPECT_EQ(library().infoOf(*wren())["partner_dialogs"].size(), 2u) << "a new talk has opened";

  play("skip, scroll[7]/container");
  EXPECT_FALSE(isOpen("common_alert")) << "the ring can't be given yet";
  const int64_t grown = wren()->getZhandouli();
  restart();
  EXPECT_EQ(wren()->getZhandouli(), grown);
}

TEST_F(LibraryTest, ATalkBringsTheFavourOfItsAnswerOnce) {
  play("given favor 11001001 0");
  walkTo("favor_wnd");
  EXPECT_TRUE(isShown("favor_wnd/red_point"));
  play("visit_btn");
  for (int time = 0; time < 2; ++time) {
    play(
        "scroll[1]/dialog_btn, wait 2, hero_talk_wnd/container, wait 1, answers[2]/answer, wait 2");
    play("hero_talk_wnd/container");
    EXPECT_FALSE(isOpen("hero_talk_wnd"));
    EXPECT_EQ(wren()->getFavorDegree(), 2);
  }
  EXPECT_EQ(asked(mid::READ_DIALOG).size(), 1u);
  play("hero_dialog/return_btn");
  EXPECT_FALSE(isShown("favor_wnd/red_point"));
  EXPECT_EQ(text("favor_degree_txt"), "Favour: 2/100");
  EXPECT_FALSE(isOpen("library_hero_favor"));
}

TEST_F(LibraryTest, TheRingMarriesAndBringsTheFrame) {
  walkTo("get_married.risen");
  play("get_married/background");
  EXPECT_FALSE(isShown("hero_talk_wnd/skip"));
  play("wedding_out, wait 1");
  EXPECT_EQ(text("alert_award/text"), "Two rings X 1");
  play("see_awards");
  EXPECT_TRUE(isShown("favor_wnd/heart_married"));
  EXPECT_EQ(held(marriageFrame), 1);
  play("send_btn");
  EXPECT_EQ(asked(mid::ADD_FAVOR).size(), 1u);
  restart();
  EXPECT_EQ(wren()->getFavorLev(), 6);
}

TEST_F(LibraryTest, WhatIsClaimedInTheAlbumAddsToAllHeroes) {
  walkTo("tujian_hero.sets");
  play("@LIBRARY_TAB_PAGES, album[1]/claim");
  for (int run = 0; run < 2; ++run, restart()) {
    EXPECT_EQ(model<Album>().albumAttr(AttributeType::HP), 100);
    EXPECT_EQ(model<Album>().albumAttr(AttributeType::AD), 15);
  }
  // The server must compute it without the client's models: it may run in a process of its own.
  const int64_t power = wren()->getZhandouli();
  model<Album>().albumSpecialCollect.clear();
  model<Album>().calculateWhiteAlbumAttr();
  EXPECT_LT(wren()->getZhandouli(), power);
  EXPECT_EQ(server::loadHero(player(), wren()->getHeroID())->getZhandouli(), power);
  model<Album>().getAlbumAttrInfo();
}

TEST_F(LibraryTest, ABoughtBackgroundStaysWhereItWasHung) {
  walkTo("library_bg.bought");
  play("backgrounds[2]/home");
  restart();
  EXPECT_EQ(library().bgRoom, 3);
  EXPECT_EQ(library().bgMain, 2);
  EXPECT_TRUE(library().bgInfo[2].isUnlock);
  EXPECT_FALSE(library().bgInfo[3].isUnlock);
}

TEST_F(LibraryTest, AHerosMissionCountsActionsAndPaysOnce) {
  play("go_home");
  const Value mission{{"mission_id", 1}};
  EXPECT_FALSE(send(&Library::getMissionAward, mission));
  EXPECT_TRUE(send(&Library::acceptHeroMission, mission));
  server::countDeed(player(), {.name = server::deed::fightWon, .count = 3});
  send(&Library::getPartnerMission, {});
  play("wait 1");
  EXPECT_TRUE(library().isMissionRedPointShow(*wren()));
  EXPECT_FALSE(send(&Library::abandonMission, mission));
  EXPECT_EQ(send(&Library::getMissionAward, mission)["favor_degree"].toInt(), 87);
  EXPECT_FALSE(send(&Library::getMissionAward, mission));

  EXPECT_EQ(send(&Library::getActAward, {{"act_id", 1}})["favor_degree"].toInt(), 89);
  EXPECT_EQ(send(&Library::getPartnerAct, {})["partner_acts"][0]["is_award"].toInt(), 1);
  EXPECT_FALSE(send(&Library::getActAward, {{"act_id", 1}}));
  restart();
}

TEST_F(LibraryTest, MealsStoriesAndMemoriesAreKeptByTheServer) {
  play("go_home");
  EXPECT_FALSE(send(&Library::saveHeroFeed, {}));
  const Value meal = send(&Library::heroFeed, {{"cost_id", 2}})["new_attrs"];
  EXPECT_GE(meal[0].toInt(), 10);
  EXPECT_EQ(send(&Library::getFeedInfo, {})["new_attrs"], meal);
  send(&Library::saveHeroFeed, {});
  send(&Library::setBoardHero, {});

  EXPECT_TRUE(library().isSchoolStoryRedPointShow());
  for (int talk : {1001, 1002})
    EXPECT_TRUE(send(&Library::getSchoolStoryReward, {{"talk_id", talk}}));
  EXPECT_FALSE(send(&Library::getSchoolStoryReward, {{"talk_id", 2001}}))
      << "the player lacks the hero Pip";
  EXPECT_TRUE(library().isMemoryCollectRedPointShow());
  const Ticker ticker;
  for (int memory : {1, 2}) library().getMemoryCollectAward(memory);
  settle();
  EXPECT_TRUE(ticker.hasTold("has found the memory"));
  EXPECT_FALSE(library().isMemoryCollectRedPointShow());

  restart();
  EXPECT_EQ(wren()->getFeedAttrs(), meal);
  EXPECT_TRUE(wren()->isBoardHero());
  EXPECT_FALSE(library().isSchoolStoryRedPointShow());
  EXPECT_THAT(library().memoryCollectInfo, ElementsAre(1, 1, 0));
}

TEST_F(LibraryTest, PushedTalksKeepTheirOrderAndALowerFavourIsIgnored) {
  play("go_home");
  const int64_t id = wren()->getHeroID();
  auto talk = [](int number, int isRead) {
    return Value{{"dialog_id", number}, {"is_read", isRead}};
  };
  library().insertNewPartnerInfo({{"partner_dialogs", Value::list({talk(9, 1), talk(5, 1)})}}, id);
  library().freshSingleDialog(talk(7, 1), id);
  library().freshSingleDialog(talk(5, 0), id);
  EXPECT_EQ(library().infoOf(*wren())["partner_dialogs"],
            Value::list({talk(9, 1), talk(7, 1), talk(5, 0)}));
  library().freshSingleMission({{"partner_id", id}, {"favor", 3}});
  EXPECT_EQ(wren()->getFavorDegree(), 84);
}

TEST_F(LibraryTest, ALentBackgroundGoesBackWhenItsTimeIsOver) {
  const std::string folder = engine::freshTestFolder();
  const int64_t finish = world().now() + 3600;
  engine::writeFile(
      folder + "tables/library_background.lent.tsv",
      "id\tbackground\tlimit\tfinish_time\n7\timages/scene_bg.png\t2\t" + std::to_string(finish));
  std::vector<std::string> folders = engine::files().searchFolders();
  folders.insert(folders.begin(), folder);
  engine::files().setSearchFolders(folders);
  play("go_home, wait 1");
  ASSERT_EQ(library().bgMain, 7) << "a new season's picture is chosen automatically";
  play("sleep 2h, wait 2");
  EXPECT_EQ(library().bgMain, 1);
  EXPECT_EQ(player()["bg_main"].toInt(), 1);
}

using LibraryRules = CustomTables;

TEST_F(LibraryRules, StoriesAndMemoriesOpenByTheirConditions) {
  for (const char* empty : {"super_partner", "pet", "monster", "activity_partner"})
    write(empty, "id");
  write("partner", "id awaken_table_id\n1 11\n11 0");
  write("library_talk",
        "talk_id unlock unlock_hero unlock_param\n1 3|4 0|0 0|10\n2 4 0 11\n3 2 0 5\n4 2 0 4\n"
        "5 1 1 30\n6 1 1 31\n7 3 2 0\n8 9 0 99");
  write("library_cg", "id unlock unlock_type\n1 77|1|1|11|11 1|3|2|3|4");
  LibraryProgress progress;
  progress.lev = 10;
  progress.chapter = 5;
  progress.levelOfHero = [](int hero) { return hero == 11 ? 30 : 0; };
  progress.hasSkin = [](int item) { return item == 77; };
  std::vector<int> open;
  for (int talk = 1; talk <= 8; ++talk) {
    if (progress.opensTalk(talk)) open.push_back(talk);
  }
  EXPECT_THAT(open, ElementsAre(1, 4, 5, 8));
  EXPECT_THAT(progress.memoryConditions(1), ElementsAre(true, false, true, true, false));
}

}  // namespace
}  // namespace vyn
