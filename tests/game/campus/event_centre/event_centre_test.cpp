#include "game/campus/event_centre/event_centre.h"

#include "base/tables/item.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/BookType.h"
#include "names/mid.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using CentreType = EventCentreBuildingType;

TEST(CentreRules, SpeedingUpGetsCheaperByTheHour) {
  const std::pair<int, int> prices[] = {{0, 1},        {72, 1},       {73, 2},       {14'400, 200},
                                        {14'401, 201}, {43'200, 400}, {43'201, 401}, {86'400, 500}};
  for (auto [seconds, price] : prices) EXPECT_EQ(centreSpeedUpPrice(seconds), price) << seconds;
}

TEST(CentreRules, AStrongTeamSeldomMeetsTheEnemy) {
  constexpr int64_t target = 10'000;
  const std::pair<MissionTeamPower, int> rates[] = {
      {{target, true}, 20},
      {{target, false}, 69},
      {{target - 900, false}, 79},
      {{target + 9000, false}, 60},
      {{0, true}, 50},
      {{target, false, {target, target - 1, target - 2000, target - 6001}}, 59},
      {{target, false, {target + 60'000}}, -35}};
  for (const auto& [team, rate] : rates) EXPECT_EQ(missionEnemyRate(team, target), rate);
}

class CentreTest : public VeteranTest {
 protected:
  static EventCentre& centre() { return model<EventCentre>(); }
  static int64_t owned(int item) { return itemCount(item); }
  static int64_t power() { return selfPlayer().getHeroIgnoreAwaken(10001001)->getZhandouli(); }
};

TEST_F(CentreTest, AnUpgradeThatEndsAtHomeIsAskedAboutOnceAndStrengthensTheHeroes) {
  walkTo("bookshelf.rising");
  const int64_t before = power();
  play("go_home, sleep 1h, wait 5");
  const size_t requests = asked(mid::GET_BUILDING_LIST).size();
  EXPECT_TRUE(centre().getRedPointInfo().red);
  const int64_t after = power();
  EXPECT_GT(after, before);
  play("wait 60");
  EXPECT_EQ(asked(mid::GET_BUILDING_LIST).size(), requests);

  restart();
  play("home event_centre, bookshelf_btn, until building_levelup");
  EXPECT_EQ(power(), after);
  EXPECT_FALSE(centre().getRedPointInfo().red);
}

TEST_F(CentreTest, CancellingGivesEverythingBack) {
  walkTo("bookshelf.rising");
  EXPECT_LT(selfPlayer().magicDust, 20'000);
  play("cancel_btn, @OK, until recycle_award");
  EXPECT_EQ(selfPlayer().magicDust, 20'000);
  EXPECT_EQ(selfPlayer().magicExp, 5000);
  EXPECT_TRUE(isShown("bookshelf/lv_up_flag"));
}

TEST_F(CentreTest, AQuestionAboutWorkClosesWhenTheWorkHasEnded) {
  const char* questions[][2] = {{"bookshelf.rising", "cancel_btn"},
                                {"bookshelf.rising", "speed_up_btn"},
                                {"junk_chest.studying", "study_stop_btn"},
                                {"junk_chest.studying", "study_speed_btn"},
                                {"production_table.working", "stop_btn"}};
  for (const auto& [walk, button] : questions) {
    resetAll();
    walkTo(walk);
    play(format("%s, wait 2", button));
    EXPECT_TRUE(isOpen("common_alert")) << button;
    play("sleep 5h, wait 2");
    EXPECT_FALSE(isOpen("common_alert")) << button;
  }
}

TEST_F(CentreTest, TwoWindowsOfTheBoardRaiseItOnce) {
  walkTo("board_main_window");
  play("lv_up_flag, upgrade_btn, offered[1]/container, sleep 3h, wait 5");
  EXPECT_EQ(centre().building(CentreType::BOARD).lev, 3);
  EXPECT_EQ(text("board_task_info_window/lv_num"), "LV3");
  EXPECT_FALSE(centre().getRedPointInfo().red);
}

TEST_F(CentreTest, AnUnconfirmedAwardLogIsCreditedOnce) {
  constexpr int cocoa = 50001002;
  play("given mission_away 1, sleep 3h");
  const int64_t before = owned(cocoa);
  play("home event_centre");
  for (int visit = 0; visit < 2; ++visit) {
    play("refuse CONFIRM_NEW_AWARD_LOG, board_btn, until board_task_bonus_window, close, close");
    EXPECT_EQ(owned(cocoa), before + 6);
  }
  restart();
  play("home event_centre, board_btn, until board_task_bonus_window");
  EXPECT_EQ(owned(cocoa), before + 6);
}

TEST_F(CentreTest, AMissionThatEndsWhileTheLogIsOpenIsShownToo) {
  play("given mission_away 1, given mission_away 2, given mission_away 3");
  play("sleep 100m, home event_centre, board_btn");
  EXPECT_EQ(text("bonus_list[1]/task_name"), "The lost hay cart");
  play("sleep 1h, wait 3");
  EXPECT_EQ(text("bonus_list[1]/task_name"), "The lost hay cart");
  EXPECT_EQ(text("bonus_list[2]/task_name"), "Oil for the lamps");
  play("board_task_bonus_window/close, wait 1, sleep 2h, wait 3");
  EXPECT_EQ(text("bonus_list[1]/task_name"), "A kite in the clouds");
}

TEST_F(CentreTest, ATeamThatComesBackCanBeSentAtOnce) {
  for (const bool isWon : {true, false}) {
    resetAll();
    for (size_t hero = 0; hero < 2 && !isWon; ++hero) {
      player().edit("heros").edit(hero).set("lev", 1).set("star", 1).set("color", 1);
    }
    play("given mission_away 8, home event_centre, board_btn, offered[1]/container, leader");
    EXPECT_FALSE(node("hero_list[13]"));
    play("sleep 9h, wait 3");
    EXPECT_EQ(isOpen("board_task_bonus_window"), isWon);
    EXPECT_TRUE(node("hero_list[13]")) << isWon;
  }
}

TEST_F(CentreTest, AMissionsFightIsShownAgainAndLeadsBackToTheBoard) {
  walkTo("board_main_window.finished");
  play("finished[1]/battle_button, fight_out, wait 2, btn_return, until board_main_window");
  EXPECT_TRUE(isOpen("event_centre"));
}

TEST_F(CentreTest, MembersMoveUpAndBusyHeroesStayAway) {
  walkTo("board_task_info_window.choosing");
  play("hero_list[4]/container, hero_list[5]/container");
  const std::string third = text("member3_name");
  play("member2");
  EXPECT_EQ(text("member2_name"), third);
  EXPECT_EQ(text("others_title"), "Members 2/5");
  play("hero_select_close, check_box, send_button, offered[1]/container");
  EXPECT_EQ(selfPlayer().usedPartners.size(), 3u);
  EXPECT_EQ(centre().getBusyPartners(), selfPlayer().usedPartners);
}

TEST_F(CentreTest, TheDeskWorksWhileThePlayerIsAwayAndFasterWithGlue) {
  walkTo("production_table.working");
  const int64_t before = owned(50001002);
  play("glue_btn, ok, wait 1");
  EXPECT_NEAR(centre().getRedPointInfo().seconds, 1200, 20);
  play("sleep 20m, wait 3, take_btn, wait 1");
  EXPECT_EQ(owned(50001002), before + 5);
}

// Holds whether or not the books were loaded before, and whichever reply reports the end first.
TEST_F(CentreTest, AStudyThatEndsRaisesItsHeroOnce) {
  constexpr int skill = 1, hero = 10001001;
  const auto level = [] {
    return selfPlayer().getHeroIgnoreAwaken(hero)->skillBook()[std::to_string(skill)].toInt();
  };
  for (const bool hasSeenBooks : {false, true}) {
    resetAll();
    play(format("given book_skill %d 1, given items 50119001 1, home event_centre", skill));
    const auto load = [this](void (EventCentre::*question)(Done)) {
      (centre().*question)({});
      play("wait 0.2");
    };
    if (hasSeenBooks) load(&EventCentre::getCabinetInfo);
    centre().learnSkill(skill, {});
    play("wait 0.2");
    world().player.edit("cabinet_info").set("need_time", 0);
    load(hasSeenBooks ? &EventCentre::getCabinetInfo : &EventCentre::getBuildingList);
    EXPECT_EQ(level(), 2) << hasSeenBooks;
    load(&EventCentre::getBuildingList);
    load(&EventCentre::getCabinetInfo);
    restart();
    play("wait 3");
    EXPECT_EQ(level(), 2) << hasSeenBooks;
  }
}

TEST_F(CentreTest, AStudyRaisesItsHeroAndAFinishedBookChangesShelves) {
  play("given book_skill 1 2, given items 50119001 1, home event_centre, storage_btn");
  const int64_t before = power();
  play("skills[1]/learn_btn, sleep 3h, until junk_chest_finish_book");
  EXPECT_GT(power(), before);
  EXPECT_EQ(centre().booksOf(BookType::OVER), std::vector{50119001});
}

TEST_F(CentreTest, BooksAreShelvedByWhatTheBagHolds) {
  play(
      "given items 50119001 0, given items 50119002 0, given items 50119003 0, "
      "given items 50119004 1, given items 50119011 10, given items 50119012 9, "
      "given items 50119013 0, home event_centre, storage_btn");
  EXPECT_EQ(centre().booksOf(BookType::WORKING), (std::vector{50119004, 50119001}));
  EXPECT_EQ(centre().booksOf(BookType::PIECE), std::vector{50119002});
  EXPECT_EQ(centre().booksOf(BookType::UNCOLLECTED), std::vector{50119003});
  EXPECT_EQ(centre().booksOf(BookType::CREATS), std::vector{50162003});
}

TEST_F(CentreTest, RecyclingUsesUpTheWorkOfTheDay) {
  walkTo("recycle");
  play("scraps[1]/make_btn, max, ok, until recycle_award, ok");
  EXPECT_EQ(text("recycle/energy"), "Labour left today: 0/100");
  EXPECT_GE(selfPlayer().magicLiquid, 20'350);
}

TEST_F(CentreTest, TheWorkLeftTodayIsShownOnlyIfTheServerSendsIt) {
  walkTo("event_centre");
  openWindow("recycle", {{"recycleInfo", Value::record()}});
  play("wait 0.5");
  EXPECT_EQ(text("recycle/energy"), "");
  play("scraps[1]/make_btn, max, ok, until recycle_award, ok");
  EXPECT_EQ(text("recycle/energy"), "");
}

// Also with the best luck of the highest level.
TEST_F(CentreTest, WhatWasMadeIsWorthLessAsScrap) {
  const EventCentreResolveTable& scraps = *tables::eventCentreResolveTable;
  const EventCentreRecycleTable& levels = *tables::eventCentreRecycleTable;
  const int luck = levels.critUp(levels.ids().back());
  for (int item : tables::eventCentreRecipeTable->ids()) {
    for (const CentreAmount& cost : makingCost(item)) {
      if (!scraps.has(item) || cost.money->resource != scraps.resource(item)) continue;
      const int made = tables::eventCentreRecipeTable->count(item);
      EXPECT_LT(made * scraps.amount(item) * (100 + luck), 100 * cost.count)
          << tables::item->name(item);
    }
  }
}

TEST_F(CentreTest, APairIsChangedSixtyTimes) {
  player().edit("conversions").set("24", 59);
  walkTo("recycle_award");
  play("ok, exchange_btn");
  EXPECT_EQ(text("dialog_txt"), "No more of that today.");
  EXPECT_EQ(asked(mid::ADMIN_CONVERSION).size(), 1u);
  play("item1, item35");
  EXPECT_EQ(text("dialog_txt"), "I'll take that at level 5.");
}

TEST_F(CentreTest, ANewDayReachesWindowsThatWereLeftOpen) {
  walkTo("recycle");
  play("scraps[1]/make_btn, max, ok, until recycle_award, ok, sleep 1d, wait 3");
  EXPECT_EQ(text("recycle/energy"), "Labour left today: 100/100");
  walkTo("recycle_award");
  play("ok, sleep 1d, wait 3");
  EXPECT_EQ(text("conversion_tip"), "Left today: 60/60");
  walkTo("board_main_window");
  const size_t loads = asked(mid::GET_NOTICE_BOARD_INFO).size();
  play("sleep 1d, wait 3");
  EXPECT_EQ(asked(mid::GET_NOTICE_BOARD_INFO).size(), loads + 1);
}

TEST_F(CentreTest, CrystalsAndBooksArePutTogetherWhereTheyAreNeeded) {
  play(
      "given items 50162001 0, given items 50162002 22, given items 50119001 0, given items "
      "50119011 10");
  walkTo("board_task_info_window");
  play("check_box, @OK, fragment_make/make_button, wait 1");
  play("magic_stone, fragment_make/make_button, wait 1");
  EXPECT_EQ(text("magic_stone_num"), "2/1");
  play("go_home, home event_centre, storage_btn");
  ASSERT_EQ(centre().booksOf(BookType::WORKING).at(0), 50119001);
  play(
      "compose_btn, fragment_make/make_button, wait 1, skills[1]/learn_btn, wait 1, go_home, sleep "
      "1h, wait 3");
  const int64_t before = power();
  restart();
  play("wait 3");
  EXPECT_TRUE(centre().getRedPointInfo().red);
  EXPECT_EQ(power(), before);
  play("home event_centre, storage_btn, until junk_chest_skill_up_ok");
}

}  // namespace
}  // namespace vyn
