#include "game/battle/rules/battle_table.h"
#include "game/modes/conquer_school/conquer_school.h"
#include "game/modes/incubus/incubus_tables.h"
#include "game/modes/march/march.h"
#include "game/modes/march/march_enemies.h"
#include "game/modes/treasure/treasure.h"
#include "game/modes/treasure/treasure_points.h"
#include "game/modes/trials/trial_tables.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/story_data.h"
#include "game/state/progress/world_map.h"
#include "game/tasks/missions/mission_ids.h"
#include "game/tasks/missions/mission_link.h"
#include "names/ChallengeType.h"
#include "names/FunctionID.h"
#include "names/GuideStoryType.h"
#include "names/mid.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class SideModesTest : public VeteranTest {
 protected:
  void chooseThree() { play("list_layer[1], list_layer[2], list_layer[3]"); }
  void winAndReturnTo(const std::string& window) {
    play("button_battle");
    finishAndReturnTo(window);
  }
  void finishAndReturnTo(const std::string& window) {
    play("fight_out");
    if (isOpen("battle_award_items")) play("btn_ok");
    play("until battle_win, wait 1.5, btn_return, until " + window + ", wait 2");
  }
  void closeAwards() {
    ASSERT_TRUE(isOpen("alert_award"));
    closeWindow("alert_award");
    play("wait 3");
  }
};

TEST_F(SideModesTest, ATrialIsWonAndItsTriesComeBackWithTheDay) {
  walkTo("select_cloud_difficult");
  play("list[1]/enter, start");
  chooseThree();
  winAndReturnTo("cloud_city");
  EXPECT_EQ(model<WorldMap>().trialInfos[40].leftTimes, 1);
  play("sleep 3d");
  restart();
  EXPECT_EQ(model<WorldMap>().trialInfos[40].leftTimes, 2);
}

TEST_F(SideModesTest, TheDailyTasksOfTheHallAndItsWingsAreDoneThroughTheirLinks) {
  play("given trial_day 1, home task");
  for (int mission : {MissionIDs::DAILY::TIME_CAVE_COUNT, MissionIDs::DAILY::EXERCISE_COUNT,
                      MissionIDs::DAILY::TIMETRAVEL}) {
    const MissionLink link = MissionLink::of(mission);
    link.follow();
    play("wait 1, doors[1]/enter, list[1]/container, start");
    chooseThree();
    winAndReturnTo(link.feature.c_str());
    EXPECT_EQ(player()["daily_missions"][std::to_string(mission)]["count"], 1) << mission;
    play("go_home");
  }
}

TEST_F(SideModesTest, EveryChallengeIsFoughtByItsRule) {
  play("wait 1");
  for (size_t day = 0; day < tables::challenge->ids().size(); ++day) {
    play("sleep 1d");
    restart();
    play("home time_travel, doors[1]/enter, list[1]/container, start");
    const int id = model<WorldMap>().challengeInfos.begin()->first;
    const int rule = tables::battle->modeType(tables::challenge->challenges(id)[0]);
    SCOPED_TRACE(rule);
    const bool isAlone = rule == ChallengeType::OneHeroKillAll;
    if (day == 0 || isAlone) chooseThree();
    play("button_battle, until battle_top, wait 1");
    EXPECT_EQ(isShown("battle_top/challenge_kill"), rule == ChallengeType::KillSteal);
    EXPECT_EQ(isShown("battle_top/challenge_protect"), rule == ChallengeType::Protect);
    EXPECT_EQ(asked(mid::FIGHT).back()["formation"].text().find('|') == std::string::npos, isAlone);
    finishAndReturnTo("time_travel");
    EXPECT_EQ(model<WorldMap>().challengeInfos.begin()->second.leftTimes, 2);
  }
}

TEST_F(SideModesTest, MissingTheLastBlowShowsTheRuleAndNotTheAdviceToRaiseHeroes) {
  constexpr int lastBlow = 3;
  play("given trials_won 4, wait 1");
  do {
    play("sleep 1d");
    restart();
    play("home time_travel");
  } while (model<WorldMap>().challengeInfos.begin()->first != lastBlow);
  play("doors[1]/enter, list[5]/container, start");
  play("list_layer[12], list_layer[4], list_layer[5]");  // the weakest stands in front
  play("button_battle, fight_out, until battle_lose, wait 2");
  EXPECT_NE(text("txt_hint").find(tables::challenge->challengeTypedes(lastBlow)),
            std::string::npos);
  EXPECT_FALSE(isShown("option1"));
}

TEST_F(SideModesTest, ASweptMarchShowsItsGoldAsOneSum) {
  walkTo("march.far");
  const int64_t before = selfPlayer().mana;
  play("sweep, right, wait 3");
  EXPECT_TRUE(node(format("\"X %'d\"", selfPlayer().mana - before)));
}

TEST_F(SideModesTest, TheMarchKeepsItsWoundsUntilTheDayTurns) {
  walkTo("march");
  play("stage_1");
  chooseThree();
  winAndReturnTo("march");
  EXPECT_EQ(player()["daily_missions"]["10006"]["count"], 1);
  const Value wounds = model<March>().heroStatus;
  EXPECT_EQ(wounds.size(), 3u);
  EXPECT_EQ(wounds, player()["march"]["hero_status"]);
  play("box_1, wait 1");
  closeAwards();
  restart();
  EXPECT_EQ(model<March>().getCurrentStage(), 2);
  EXPECT_EQ(model<March>().heroStatus, wounds);
  play("sleep 1d, home march");
  EXPECT_EQ(model<March>().getCurrentStage(), 1);
  EXPECT_TRUE(model<March>().heroStatus.empty());
}

TEST_F(SideModesTest, ASweptMarchOpensItsGreatChestOnce) {
  walkTo("march");
  model<March>().sweep({});
  play("wait 1, extra_chest, chest_gain_wnd/background, open, wait 1");
  closeAwards();
  EXPECT_FALSE(isShown("march/extra_chest"));
}

TEST_F(SideModesTest, EveryHeroOfACachedEnemyTeamIsKept) {
  walkTo("march");
  MarchEnemies& cache = db::record<MarchEnemies>();
  EXPECT_TRUE(cache.getMarchEnemiesData(3).empty());
  cache.setMarchEnemiesData(
      3, {{"team_id", 7}, {"heroes", Value::list({{{"partner_id", 1}}, {{"partner_id", 2}}})}});
  EXPECT_EQ(cache.getMarchEnemiesData(3)["heroes"].size(), 2u);
}

TEST_F(SideModesTest, AConqueredStageIsShownUntilItsAwardsAre) {
  play("home conquer_school, btn_fight");
  chooseThree();
  winAndReturnTo("conquer_school");
  EXPECT_EQ(model<ConquerSchool>().getCurrentID(), 1);
  EXPECT_EQ(selfPlayer().conquerLev, 1);
  closeAwards();
  play("btn_foot, wait 3");
  EXPECT_EQ(text("conquer_school/current_lev"), "Stage 2/15");
}

TEST_F(SideModesTest, TheNextStageCanBeFoughtBeforeItsCloudsHaveCome) {
  play("given conquer_stage 3");  // has two teams, and the next stage one
  player().edit("conquer").set("beaten", Value::list({1}));
  play("home conquer_school, btn_fight");
  chooseThree();
  winAndReturnTo("conquer_school");
  closeAwards();
  play("btn_foot, btn_fight, button_battle, until battle_top");
}

TEST_F(SideModesTest, ADefeatInspiresAndWinnersRestUntilTheStageIsReset) {
  play("given conquer_stage 5, home conquer_school, btn_fight, list_layer[1], button_battle");
  play("fight_out lose, until battle_lose, wait 1.5, btn_return, until conquer_school, wait 1");
  const ConquerSchool* school = &model<ConquerSchool>();
  EXPECT_EQ(school->getIsBuffOn(), 1);
  EXPECT_TRUE(isShown("conquer_school/buff_1"));
  play("btn_fight");
  chooseThree();
  winAndReturnTo("conquer_school");
  EXPECT_FALSE(school->checkTeamCanFight(1));
  EXPECT_EQ(text("conquer_school/team_words"), "Team 1 of 2") << "the one just beaten";
  EXPECT_EQ(school->getUsedHeros().size(), 3u);  // without the guest
  model<ConquerSchool>().reset({});
  play("wait 1");
  EXPECT_TRUE(school->checkTeamCanFight(1));
  EXPECT_TRUE(school->getUsedHeros().empty());
}

TEST_F(SideModesTest, ASchoolThatIsConqueredForGoodHasNothingToReset) {
  play("given conquer_stage 99, home conquer_school");  // as far as there are any
  EXPECT_TRUE(node("btn_reset").as<Button>()->isEnabled());
  player().edit("conquer").set("passed_id", player()["conquer"]["current_id"]);
  restart();
  play("home conquer_school");
  EXPECT_FALSE(node("btn_reset").as<Button>()->isEnabled());
  play("btn_foot");
  EXPECT_TRUE(isShown("toast/@CONQUER_END"));
}

TEST_F(SideModesTest, TheFallenOfTheMarchFightNoMore) {
  walkTo("march");
  play("stage_1, list_layer[1], button_battle, fight_out lose");
  play("until battle_lose, wait 1.5, btn_return, until march, wait 1");
  EXPECT_EQ(model<March>().heroStatus.fields().at(0).second["hp"], 0);
  EXPECT_EQ(model<March>().getEnemy(1), player()["march"]["enemies"][0]);
  play("stage_1, list_layer[1], button_battle, wait 1");
  EXPECT_TRUE(isOpen("battle_select_team"));
}

TEST_F(SideModesTest, AMarchStageIsWonWhenItsEnemiesHaveFallenAndOnlyThen) {
  walkTo("march");
  play("stage_1, list_layer[1], button_battle, fight_out lose, go_home");
  Value request = asked(mid::MARCH_FIGHT_RESULT).back();
  request.edit("hero_status").edit(size_t{0}).set("hero_id", 2);
  EXPECT_NE(
      world().ask(mid::MARCH_FIGHT_RESULT, Value(request).set("win", true))["error_code"].toInt(),
      0);
  EXPECT_EQ(player()["march"]["map_info"]["stage_done"], 0);

  for (size_t i = 0; i < request["enemy_status"].size(); ++i) {
    request.edit("enemy_status").edit(i).set("hp", 0);
  }
  world().ask(mid::MARCH_FIGHT_RESULT, request);
  restart();
  EXPECT_TRUE(model<March>().stageDone) << "both sides have fallen";
}

TEST_F(SideModesTest, TheSchoolTellsItsStoryOnce) {
  play("wait 1");
  for (int opened : {FunctionID::ID_CONQUER_SCHOOL, FunctionID::ID_CLOUD_CITY}) {
    selfPlayer().onNewFuncOpen({opened});
  }
  play("home conquer_school, until story, wait 1, story/skip, wait 2");
  EXPECT_TRUE(isShown("conquer_school/btn_fight"));
  EXPECT_GT(StoryData::get().getGuideID(), GuideStoryType::GUIDE_CONQUER_SCHOOL_START);
}

TEST_F(SideModesTest, AnothersConquestIsWatched) {
  walkTo("conquer_school_report");
  play(
      "list[1]/btn_replay, fight_out, until battle_win, wait 1.5, btn_return, until "
      "conquer_school");
  EXPECT_TRUE(asked(mid::CONQUER_SCHOOL_FIGHT_RESULT).empty());
}

TEST_F(SideModesTest, ATreasureTeamComesBackAndARaidPays) {
  walkTo("treasure_window.out");
  EXPECT_EQ(model<TreasurePoints>().treasureSP, 9);
  EXPECT_EQ(player()["daily_missions"]["10018"]["count"], 1);
  play("raid");
  chooseThree();
  winAndReturnTo("treasure_window");
  closeAwards();
  EXPECT_TRUE(model<Treasure>().matchInfo.empty());
  EXPECT_FALSE(model<Treasure>().hasRed());
  sleep(7300);
  play("wait 2");
  EXPECT_TRUE(model<Treasure>().hasRed());
  const int64_t gold = selfPlayer().mana;
  play("teams[1]/collect, wait 1");
  closeAwards();
  EXPECT_GT(selfPlayer().mana, gold);
}

TEST_F(SideModesTest, MoreSearchPointsCostWhatTheQuestionSays) {
  for (int price : {30, 50, 70}) {
    play("home treasure, buy_sp");
    EXPECT_NE(text("common_alert/text").find(format(" %d crystals", price)), std::string::npos);
    play("@OK, wait 1, go_home");
  }
}

TEST_F(SideModesTest, AHigherVipLevelBringsTreasureTeamsToTheOpenWindow) {
  play("given has vip 0, home treasure");
  EXPECT_FALSE(isShown("teams[3]"));
  play("prepare purchase 80001007 10000, wait 3");
  EXPECT_TRUE(isShown("teams[4]"));
}

TEST_F(SideModesTest, AHeldRuleIsExplainedOnTheScreen) {
  walkTo("conquer_school");
  play("hold buff_2, wait 0.5");
  const Point middle = node("toast/background")->toWorld(node("toast/message")->position());
  EXPECT_FLOAT_EQ(middle.x, 800);
  EXPECT_FLOAT_EQ(middle.y, 575);
}

// A number that the server leaves out is unknown, not 0.
TEST_F(SideModesTest, WhatIsntSentIsLeftToTheServer) {
  const struct {
    const char* button;  // at home
    int load;
    Value reply;
    const char* steps;
    int sent;
  } rows[] = {
      {"memories",
       mid::MEMORIES_OF_SCHOOL_GET_INFO,
       {{"base_info", {{"hero_id", 0}}}},
       "heroines[1]/enter",
       mid::MEMORIES_OF_SCHOOL_START_GAME},
      {"unlimitchallenge",
       mid::INCUBUS_LOAD_INFO,
       {{"left_times", 2},
        {"buy_times", 0},
        {"fight_counts",
         Value::list({{{"id", tables::incubusTable->id_list().back()}, {"count", 1}}})}},
       "rungs[1], sweep",
       mid::INCUBUS_SWEEP},
      {"hunqi_campaign", mid::HUNQI_GET_CAMPAIGN_INFO, Value::record(),
       "rungs[3], fight, until battle_select_team, list_layer[1], button_battle, fight_out, "
       "until battle_win",
       mid::HUNQI_FIGHT_RESULT},
      {"march",
       mid::LOAD_MARCH,
       {{"map_info", {{"passed_stage", 2}, {"stage_done", 0}}}},
       "restart, @OK",
       mid::RESTART_MARCH},
  };
  play("wait 1");
  model<March>().mapInfo = {};
  for (const auto& row : rows) {
    SCOPED_TRACE(row.button);
    answer(row.load, row.reply);
    play(format("home %s, %s, wait 1", row.button, row.steps));
    EXPECT_EQ(asked(row.sent).size(), 1u);
    play("go_home");
  }
}

TEST_F(SideModesTest, OnlyAStageThatIsKnownToBeWonIsCalledCleared) {
  answer(mid::HUNQI_GET_CAMPAIGN_INFO, Value::record());
  play("home hunqi_campaign");
  EXPECT_EQ(text("rungs[1]/note"), "");
}

}  // namespace
}  // namespace vyn
