#include "game/coop/occult/occult.h"

#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/text/text.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/scene/battle_scene.h"
#include "game/coop/occult/occult_tables.h"
#include "game/state/player/self_player.h"
#include "names/ChatTextType.h"
#include "names/OccultEventType.h"
#include "names/OccultFunctionType.h"
#include "names/TeamType.h"
#include "server/answers/coop/occult/expedition.h"
#include "tests/game/coop/room_test.h"

namespace vyn {

class OccultTest : public RoomTest {
 protected:
  using KeptReply = OccultFunctionType;
  // A fixed number, however many have come until Wednesday.
  OccultTest() { player().set("occult_ticket", 6); }
  static Occult& occult() { return model<Occult>(); }
  static void push(int function, Value fields) {
    occult().handleResponse(fields.set("function_type", function));
  }
  Value& mapState() { return player().edit("rooms").edit("5").edit("state"); }
  Value ownWounds() { return mapState()["members"][player()["player_id"].text()]["hero_status"]; }
  // All heroes whom a member may send have fallen.
  void fell(int64_t member) {
    server::Expedition map(world());
    const Value heroes = map.heroesOfMember(member);
    for (int place = 0; place < map.dispatchLimit(); ++place) {
      map.dispatch(member, *Hero::from(heroes[place]));
      map.wound(member, {{heroes[place]["partner_id"].text(), {{"hp", 0}}}});
    }
  }
  static bool showsOnlyChapters() {
    for (const Ref<BaseWindow>& window : WindowManager::get().windows()) {
      if (window->name().starts_with("occult_") && window->name() != "occult_story_talk") {
        return false;
      }
    }
    return isOpen("occult") && !isOpen("common_alert");
  }
  void watchAndReturn() { play("fight_out, until battle_win, wait 3, btn_return, wait 2"); }
};

TEST_F(OccultTest, AVeteranCrossesAMapAloneAndTogetherAndIsRewardedOnce) {
  walkTo("occult_prepare");
  play("btn_prepare");
  EXPECT_TRUE(isToasted("ILLUSION_TEAM_TIPS_24"));
  play("members[3]/add, friends[2]/btn_invite, occult_invite/close, wait 4, btn_prepare, skip");
  EXPECT_FALSE(isOpen("occult"));
  EXPECT_EQ(selfPlayer().occultTicket, 5);
  play("place_4");
  EXPECT_TRUE(isToasted("OCCULT_NO_WAY"));

  play("place_3, btn_single, list_layer[1], list_layer[2], button_battle");
  watchAndReturn();
  EXPECT_TRUE(occult().isCampaignPass(103));
  EXPECT_EQ(occult().dispatchInfo.size(), 2u);
  EXPECT_EQ(occult().dispatchInfo, ownWounds());
  play("wait 3");
  EXPECT_EQ(occult().dispatchLimit(), 10);
  EXPECT_TRUE(occult().eventIds.empty());

  play("place_4, fights[2]/btn_team, until occult_show_team, wait 8");
  pickFor(1);
  play("btn_fight");
  EXPECT_TRUE(isToasted("ILLUSION_TEAM_TIPS_16"));
  play("bottom_item_3, units[1]/pick, btn_prepare, btn_fight");
  watchAndReturn();
  EXPECT_FALSE(isOpen("occult_show_team"));
  EXPECT_EQ(occult().campaign(104)["is_win"][1], 1);

  const int64_t gold = selfPlayer().mana;
  play("prepare occult_passes 102 104 105 107, wait 4, place_8, btn_single, button_battle");
  watchAndReturn();
  EXPECT_TRUE(isOpen("occult_battle_result"));
  EXPECT_FALSE(isOpen("occult_sub_map"));
  EXPECT_EQ(text("occult_battle_result/progress"), "100%");
  play("btn_ok");
  EXPECT_EQ(text("occult/name"), "The Frozen Stair");
  restart();
  play("home occult");
  EXPECT_FALSE(isOpen("occult_battle_result"));
  EXPECT_EQ(selfPlayer().mana, gold + 30000);
  EXPECT_GT(occult().getChapterTopScore(1), 1000);
}

TEST_F(OccultTest, AMateCallsToTheGoalAndTheMapEndsOnlyAfterTheFightIsWatched) {
  walkTo("occult_confirm_invited");
  play("btn_accept, until occult_show_team, wait 8");
  EXPECT_FALSE(isShown("btn_fight"));
  pickFor(1);
  play("bottom_item_3, units[1]/pick, btn_prepare, until battle_top");
  EXPECT_FALSE(isOpen("occult_battle_result"));
  watchAndReturn();
  EXPECT_TRUE(isOpen("occult_battle_result"));
  EXPECT_TRUE(isOpen("occult"));
}

TEST_F(OccultTest, AGuestSetsOutWithTheMasterAndGetsAShareWhenTheTimeIsUp) {
  followOffer(ChatTextType::OCCULT);
  EXPECT_TRUE(isOpen("occult_prepare"));
  play("until occult_story_talk, skip, go_home, wait 200");
  restart();
  play("home occult");
  EXPECT_TRUE(isOpen("occult_sub_map"));
  EXPECT_GT(occult().progress, 0);
  EXPECT_EQ(selfPlayer().occultTicket, 5);

  const int64_t gold = selfPlayer().mana;
  const auto share = static_cast<int64_t>(30000 * occult().progress);
  mapState().set("end_time", world().now());
  play("until occult_battle_result");
  EXPECT_EQ(text("occult_battle_result/title"), tr("OCCULT_TIME_UP"));
  EXPECT_EQ(selfPlayer().mana, gold + share);
  EXPECT_EQ(occult().getChapterTopScore(1), 0);
}

TEST_F(OccultTest, MatesWhoAreLeftAloneCrossTheMapByThemselves) {
  walkTo("occult_sub_map");
  play("go_home");
  for (int second = 0; second < 1500 && server::Expedition::isUnderWay(player()); ++second) {
    world().moveClock(1);
    world().tick();
  }
  restart();
  play("home occult");
  EXPECT_EQ(text("occult_battle_result/title"), tr("OCCULT_CROSSED"));
}

TEST_F(OccultTest, AMapThatEndsWithoutThePlayerIsMarkedUntilItsShareIsFetched) {
  for (bool restarts : {false, true}) {
    resetAll();
    walkTo("occult_sub_map");
    play("go_home");
    EXPECT_FALSE(occult().hasAwardWaiting());
    play("prepare room_closes 5, wait 1");
    if (restarts) restart();
    EXPECT_TRUE(occult().hasAwardWaiting());
    play("home occult, until occult_battle_result");
    EXPECT_FALSE(occult().hasAwardWaiting());
  }
}

TEST_F(OccultTest, AChapterWaitsForItsLevel) {
  play("given level 59, given occult_crossed 1, given occult_crossed 2, home occult, chapters[3]");
  EXPECT_EQ(text("occult/locked"), tr("OCCULT_FROM_LEVEL", 60));
  EXPECT_EQ(errorCodeOf(mid::CREATE_ROOM, {{"chapter_id", 3}}), server::chapterNotReached);
  EXPECT_EQ(errorCodeOf(mid::CREATE_ROOM, {{"chapter_id", 2}}), 0);
}

TEST_F(OccultTest, WhatIsCalledOffOrLapsesFreesTheFightAndLeavesNoWindow) {
  const auto isTaken = [] {
    return occult().campaign(102)["fights"][0]["player_id"] == selfPlayer().playerID;
  };
  walkTo("occult_select_team");
  EXPECT_TRUE(isTaken());
  play("occult_select_team/return_btn, wait 1");
  EXPECT_FALSE(isTaken());
  play("btn_team, until occult_show_team, bottom_item_1, wait 121");
  EXPECT_FALSE(isOpen("occult_show_team") || isOpen("occult_select_hero"));
  EXPECT_FALSE(isTaken());

  play("occult_campaign_detail/close, prepare occult_passes 103, place_4");
  play("btn_team, until occult_show_team, close, prepare room_closes 5, wait 2");
  EXPECT_FALSE(isOpen("occult_show_team") || isOpen("occult_sub_map") || isOpen("common_alert"));
  EXPECT_TRUE(isOpen("occult"));
}

TEST_F(OccultTest, FallenHeroesStayDownUntilAShrineAndTheLimitHolds) {
  walkTo("occult_sub_map");
  const int64_t first = player()["heros"][0]["partner_id"].integer();
  const int64_t second = player()["heros"][1]["partner_id"].integer();
  const Value fallen{{"health", 1}, {"hp", 0}, {"total_hp", 100}};
  mapState().set("dispatch_limit", 1);
  mapState()
      .edit("members")
      .edit(player()["player_id"].text())
      .set("hero_status", {{std::to_string(first), fallen}});
  play("go_home, home occult, place_2");
  const auto start = [](int64_t hero, int campaign = 102) {
    return Value{{"campaign_id", campaign}, {"sub_id", 1}, {"formation", std::to_string(hero)}};
  };
  EXPECT_EQ(errorCodeOf(mid::START_SINGLE_FIGHT, start(first)), server::heroHasFallen);
  EXPECT_EQ(errorCodeOf(mid::START_SINGLE_FIGHT, start(second)), server::tooManyDispatched);
  EXPECT_EQ(errorCodeOf(mid::START_SINGLE_FIGHT, start(second, 108)), server::notPossible);
  EXPECT_EQ(errorCodeOf(mid::SINGLE_FIGHT, start(second).set("star", 3)), server::notPossible);
  EXPECT_EQ(errorCodeOf(mid::TEAM_FIGHT_INVITE, start(first)), server::tooManyDispatched);
  EXPECT_EQ(errorCodeOf(mid::CREATE_ROOM, {{"chapter_id", 1}}), server::stillOnTheMap);
  play("btn_single, list_layer[3]");
  EXPECT_TRUE(isToasted("OCCULT_DISPATCH_FULL"));

  play("prepare occult_passes 103 104 106, until occult_story_talk");
  EXPECT_EQ(occult().dispatchInfo[std::to_string(first)]["hp"], 50);
}

TEST_F(OccultTest, StoriesWaitForTheMapAndFollowOneAnother) {
  walkTo("occult_sub_map");
  play("go_home");
  for (int event : {99, +OccultEventType::REVIVE_HERO, +OccultEventType::RECOVER_HP}) {
    push(KeptReply::EVENT, {{"event_id", event}});
  }
  EXPECT_EQ(occult().eventIds.size(), 3u);
  play("home occult, until occult_story_talk");
  push(KeptReply::EVENT, {{"event_id", OccultEventType::RECOVER_MP}});
  EXPECT_EQ(occult().eventIds.size(), 2u);
  play("skip");
  EXPECT_TRUE(node("toast/\"" + tables::creatsCampaign->creatTips(105) + "\""));
  play("wait 8");
  EXPECT_TRUE(occult().eventIds.empty());
}

TEST_F(OccultTest, AFightAloneIsBlessedAndAnInvitationMeanwhileIsShownAtHome) {
  walkTo("occult_select_team");
  play("button_battle, until battle_top");
  const Fighter& hero = *BattleCreate::running()->fight().battle().team(TeamType::A).front();
  EXPECT_EQ(hero.record().buffs, tables::creatsChapterSelect->chapterBuff(1));
  play("fight_out, until battle_win, wait 3");
  push(KeptReply::TEAM_INVITE, {{"start_player", occult().memberIDs()[1]},
                                {"campaign_id", 104},
                                {"end_time", world().now() + 60}});
  play("wait 2");
  EXPECT_FALSE(BattleCreate::running());
  play("occult_confirm_invited/btn_refuse");
  EXPECT_FALSE(occult().hasInvite);
}

TEST_F(OccultTest, AMapThatEndsUnderAnyWindowLeadsToItsShareAndTheChapters) {
  for (const char* walk :
       {"occult_story_talk", "occult_campaign_detail", "occult_campaign_log", "occult_select_team",
        "occult_cooperate_waiting", "occult_select_hero", "occult_confirm_invited"}) {
    SCOPED_TRACE(walk);
    resetAll();
    walkTo(walk);
    play("prepare room_closes 5, wait 1, occult_battle_result/btn_ok");
    EXPECT_TRUE(showsOnlyChapters()) << whereAmI();
  }
}

TEST_F(OccultTest, AFightThatOutlastsItsMapEndsAsUsual) {
  walkTo("occult_select_team");
  play("button_battle, until battle_top, prepare occult_passes 103 104 105 107 108");
  play("fight_out, until battle_win");
  EXPECT_FALSE(isToasted("NETWORK_ERROR"));
  play("wait 3, btn_return, wait 2, occult_battle_result/btn_ok");
  EXPECT_TRUE(showsOnlyChapters()) << whereAmI();
}

TEST_F(OccultTest, AnEndThatWasMissedIsFoundByTheNextStep) {
  walkTo("occult_sub_map");
  server::Expedition(world()).keepAward();
  player().edit("rooms").remove("5");
  play("place_2, wait 1, occult_battle_result/btn_ok");
  EXPECT_TRUE(showsOnlyChapters()) << whereAmI();
}

TEST_F(OccultTest, ACallThatReachesThePlayerAtHomeLeadsToTheMapAndGoesWithIt) {
  const auto beCalledAtHome = [this] {
    resetAll();
    walkTo("occult_sub_map");
    play("prepare occult_passes 102 103 104 105 106 107, wait 5, place_8");
    restart();
    play("until occult_confirm_invited 60");
    EXPECT_NE(text("text"), tr("OCCULT_INVITED", "", tables::creatsCampaign->campaignName(108)));
  };
  beCalledAtHome();
  play("prepare room_closes 5, wait 1");
  EXPECT_FALSE(isOpen("occult_confirm_invited"));

  beCalledAtHome();
  play("btn_accept, until occult_show_team, wait 8");
  pickFor(1);
  play("bottom_item_3, units[1]/pick, btn_prepare, until battle_top");
  watchAndReturn();
  EXPECT_TRUE(isOpen("occult_battle_result"));
}

TEST_F(OccultTest, ACallWithoutAnEndStaysOpen) {
  logIn();
  for (const char* window : {"occult_confirm_invited", "occult_cooperate_waiting"}) {
    openWindow(window, {{"start_player", 5}});
    play("wait 2");
    EXPECT_TRUE(isOpen(window)) << window;
  }
}

TEST_F(OccultTest, ATeamThatFormsAfterARestartIsShownWhole) {
  walkTo("occult_cooperate_waiting");
  restart();
  play("until occult_show_team 30");
  EXPECT_EQ(text("team[1]/owner"), selfPlayer().playerName);
}

TEST_F(OccultTest, TheLastTeamComesAgainWithoutItsFallen) {
  walkTo("occult_select_team");
  play("list_layer[3], button_battle");
  watchAndReturn();
  const Value team = asked(mid::START_SINGLE_FIGHT).back()["formation"];
  const std::vector<int> ids = splitToNumber(team.text(), '|');
  server::Expedition(world()).wound(selfPlayer().playerID, {{std::to_string(ids[0]), {{"hp", 0}}}});
  play("place_3, btn_single, button_battle, until battle_top");
  EXPECT_EQ(asked(mid::START_SINGLE_FIGHT).back()["formation"], format("%d|%d", ids[1], ids[2]));
}

TEST_F(OccultTest, AMateWithoutHeroesRefusesAndTheMapEndsWhenNobodyHasAny) {
  walkTo("occult_campaign_detail");
  const std::vector<int64_t> members = occult().memberIDs();
  fell(members[1]);
  play("btn_team, until toast");
  const std::string name = occult().getPlayerInfoByID(members[1])["player_name"].text();
  EXPECT_TRUE(node("toast/\"" + tr("OCCULT_REJECT_COOPERATION_TIP", name) + "\""));
  fell(members[2]);
  play("wait 3");
  EXPECT_FALSE(isOpen("occult_cooperate_waiting"));
  EXPECT_TRUE(isOpen("occult_sub_map"));
  fell(members[0]);
  play("until occult_battle_result");
  EXPECT_EQ(text("occult_battle_result/title"), tr("OCCULT_BEATEN"));
}

TEST_F(OccultTest, AMateWhoIsAwayComesBackWhenCalled) {
  walkTo("occult_sub_map");
  server::Expedition(world()).setOnline(occult().memberIDs()[1], false);
  play("prepare room_fills 5, wait 1");
  EXPECT_EQ(text("companions[2]/heroes"), tr("OCCULT_AWAY"));
  play("place_2, btn_team, until occult_show_team, close, @OK");
  EXPECT_EQ(text("companions[2]/heroes"), tr("OCCULT_FRESH"));
}

TEST_F(OccultTest, AnEventDuringTheFirstStoryIsToldAfterIt) {
  walkTo("occult_story_talk");
  for (int event : {+OccultEventType::RECOVER_HP, +OccultEventType::RECOVER_MP}) {
    push(KeptReply::EVENT, {{"event_id", event}});
  }
  play("skip");
  push(KeptReply::EVENT, {{"event_id", OccultEventType::RECOVER_HP}});
  EXPECT_TRUE(node("toast/\"" + tables::creatsCampaign->creatTips(105) + "\""));
  play("wait 5");
  EXPECT_TRUE(node("toast/\"" + tables::creatsCampaign->creatTips(102) + "\""));
}

TEST_F(OccultTest, TicketsComeWithEachDayUpToTheirLimit) {
  walkTo("occult");
  play("sleep 1d, wait 2");
  EXPECT_EQ(text("occult/tickets"), "8/10");
  play("sleep 3d, wait 2");
  EXPECT_EQ(text("occult/tickets"), "10/10");
}

TEST_F(OccultTest, ARoomThatSetsOutDuringAnotherFightIsShownAfterIt) {
  followOffer(ChatTextType::OCCULT);
  mapState().set("is_shut", true);
  restart();
  walkTo("battle_select_team");
  play("button_battle, until battle_top");
  mapState().remove("is_shut");
  play("prepare room_fills 5, wait 2");
  EXPECT_TRUE(occult().isDirectedToMap());
  EXPECT_FALSE(isOpen("occult_sub_map"));
  watchAndReturn();
  play("skip, place_2, until occult_campaign_detail");
}

TEST_F(OccultTest, RecordsAreAppliedInTheirOrderAndPicksSurviveThem) {
  play("go_home");
  Occult& room = occult();
  room.handleResponse({{"campaign_info", {{"campaign_id", 102}, {"is_win", Value::list({1})}}}});
  EXPECT_FALSE(room.isCampaignPass(102));

  const Value well{{"hp", 9}};
  room.handleResponse({{"occult_ticket", selfPlayer().occultTicket},
                       {"progress", "0.5"},
                       {"info",
                        {{"base_info", {{"dispatch_limit", 6}}},
                         {"self_dispatch", {{"1", well}, {"2", well}, {"3", well}}},
                         {"hero_status", {{"2", {{"hp", 4}}}}},
                         {"sub_campaign_info", {{"team_fight_infos", Value::record()}}}}}});
  EXPECT_EQ(room.progress, 0);
  EXPECT_EQ(room.dispatchInfo["2"]["hp"], 4);

  const Value picks = Value::list({{{"partner_id", 7}}, {{"partner_id", 8}}});
  push(KeptReply::TEAM_SELECT,
       {{"player_id", selfPlayer().playerID}, {"team_fight_info", {{"formation", picks}}}});
  push(KeptReply::ONLINE, {{"player_id", 5}, {"is_online", 0}});
  EXPECT_FALSE(room.checkIsDispatchFull());
  push(KeptReply::EVENT, {{"event_id", OccultEventType::INCR_DISPATCH_NUM}, {"dispatch_limit", 5}});
  EXPECT_TRUE(room.checkIsDispatchFull());
}

TEST_F(OccultTest, AStoryWhoseNameIsAPathIsPassedOverAndCallsBack) {
  play("go_home");
  bool hasEnded = false;
  openWindow("occult_story_talk",
             {{"table_name", "../occult/occult_start1"}, {"callback", [&] { hasEnded = true; }}});
  play("wait 2");
  EXPECT_TRUE(hasEnded);
}

TEST_F(OccultTest, APlacesParentIsTheFirstThatLeadsThere) {
  const CreatsCampaignTable& table = *tables::creatsCampaign;
  for (const auto& [id, parent] : {std::pair{101, 0}, {103, 101}, {104, 102}, {207, 205}}) {
    EXPECT_EQ(table.getParentCampaignId(id), parent);
  }
  EXPECT_EQ(table.getDialogTable(1, 2, OccultEventType::REVIVE_HERO), "");
  EXPECT_EQ(tables::creatsChapterSelect->getChapterByMissionId(50011), 1);
}

TEST_F(OccultTest, EveryFigureOnAMapFightsThere) {
  const CreatsCampaignTable& table = *tables::creatsCampaign;
  const auto expectAt = [&table](int place, int modelID) {
    std::vector<int> models;
    for (int fight : table.getFightIds(place)) {
      for (int enemy : tables::battle->fight1(fight))
        models.push_back(tables::hero->modelID(enemy));
    }
    EXPECT_TRUE(isInTable(models, modelID)) << table.campaignName(place) << ": " << modelID;
  };
  for (int place : table.ids()) {
    if (table.model(place) != 0) expectAt(place, table.model(place));
    const int master = tables::creatsChapterSelect->chapterModel(table.chapterId(place));
    if (table.isGoal(place)) expectAt(place, master);
  }
}

}  // namespace vyn
