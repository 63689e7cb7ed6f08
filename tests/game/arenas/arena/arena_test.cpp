#include "game/arenas/arena/arena.h"

#include "base/data/lists.h"
#include "base/tables/media.h"
#include "base/text/text.h"
#include "base/time/server_time.h"
#include "base/windows/features.h"
#include "engine/device/sound.h"
#include "game/arenas/arena/arena_reward.h"
#include "game/arenas/common/opponent_team.h"
#include "game/arenas/common/rank_rule_window.h"
#include "game/arenas/records/fight_reports.h"
#include "game/battle/rules/report.h"
#include "game/battle/rules/stars.h"
#include "game/battle/team/formation.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/story_data.h"
#include "names/ArenaModeType.h"
#include "names/CampaignType.h"
#include "names/GuideStoryType.h"
#include "names/RankType.h"
#include "names/SelectSpType.h"
#include "names/mid.h"
#include "tests/fixtures/ticker.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class ArenaTest : public VeteranTest {
 protected:
  // Against the weakest of those on offer, with the first heroes of the list.
  void choose(int heroes) {
    play("enemy_pos3/challenge_button");
    for (int i = 1; i <= heroes; ++i) play("list_layer[" + std::to_string(i) + "], wait 0.5");
  }
  void fight(int heroes, const std::string& ending) {
    choose(heroes);
    play("button_battle");
    watch(ending);
    play("until arena");
  }
  void watch(const std::string& ending) {
    play("until battle_top, fight_out, until " + ending + ", wait 3, btn_return, wait 1");
  }
  void enterMode(int mode, int rank = 301, int subMode = 0) {
    play(format("given arena_mode %d %d %d, home arena, change_mode_btn", mode, rank, subMode));
  }
  // The server answers, and the reply is changed on its way.
  void spoil(int mid, std::function<void(Value& reply)> change) {
    wire().interceptOnce(mid, [change](const auto& ask) {
      HttpReply sent = ask();
      Value reply = *parseJson(sent.body);
      change(reply);
      sent.body = toJson(reply);
      return sent;
    });
  }
  Value lastReport() {
    return *parseJson(player()["arena"]["records"][0]["kept"]["report"].view());
  }
};

TEST_F(ArenaTest, AWinClimbsPaysAndCanBeReplayed) {
  walkTo("arena");
  const Arena& arena = model<Arena>();
  const int before = arena.getRank(), target = arena.enemies[2]["rank"].toInt();
  const int64_t crystals = selfPlayer().crystal;
  fight(5, "battle_win");
  EXPECT_EQ(arena.getRank(), target);
  EXPECT_EQ(selfPlayer().crystal, crystals + arena.getRankReward(before, target));
  EXPECT_EQ(text("arena/text_remain_num"), "4/5");
  play("until highest_record");
  EXPECT_EQ(text("highest_record/old_rank"), num2ThousandsStr(before));
  play("ok_btn");

  play("enemy_pos3/challenge_button");
  EXPECT_FALSE(isOpen("arena_select_team"));
  play("record_button");
  for (int time = 0; time < 2; ++time) {
    play("until new_arena_record, list[1]/replay_btn");
    watch("battle_win");
  }
  EXPECT_EQ(asked(mid::LOAD_ARENA_FIGHT_REPORT).size(), 1u);
  restart();
  EXPECT_FALSE(model<FightReports>().arenaRedMarkEnable);
}

TEST_F(ArenaTest, ALossCostsTheTicketAndKeepsTheRank) {
  play("given arena_rank 4, home arena");
  fight(1, "battle_lose");
  EXPECT_EQ(model<Arena>().getRank(), 4);
  EXPECT_EQ(model<Arena>().leftTime, 4);
  play("record_button, until new_arena_record, list[1]/replay_btn");
  watch("battle_lose");
  play("until new_arena_record, new_arena_record/close, sleep 301s, wait 2");
  EXPECT_FALSE(isShown("arena/count_down"));
}

TEST_F(ArenaTest, AnAttackIsNewsUntilItsRecordWasSeen) {
  play("given arena_rank 2, given arena_attack 3, home arena");
  EXPECT_EQ(model<Arena>().getRank(), 3);
  EXPECT_TRUE(isShown("arena/red_point_arena"));
  play("record_button");
  EXPECT_FALSE(isShown("arena/red_point_arena"));
  restart();
  EXPECT_FALSE(model<FightReports>().arenaRedMarkEnable);
}

TEST_F(ArenaTest, AReplayLeadsBackToItsPlaceAmongTheRecords) {
  for (int rank = 1; rank < 10; ++rank) play(format("given arena_attack %d", rank));
  play("home arena, record_button, list[9]/replay_btn");
  watch("battle_lose");
  play("until new_arena_record");
  EXPECT_TRUE(isShown("cell_9"));
}

TEST_F(ArenaTest, ALostDefenceCanBeAvenged) {
  walkTo("arena_record_player_info");
  play("avenge_btn, until arena_select_team, list_layer[1], wait 0.5, button_battle");
  watch("battle_lose");
  ASSERT_EQ(asked(mid::START_FIGHT).size(), 1u);
  EXPECT_EQ(asked(mid::START_FIGHT)[0]["is_avenge"].toInt(), 1);
  EXPECT_TRUE(isOpen("arena"));
}

TEST_F(ArenaTest, APlayerWithoutANameGetsOneFirst) {
  play("given nameless, home arena, edit_player_name/ok_btn, wait 1");
  EXPECT_FALSE(selfPlayer().playerName.empty());
  EXPECT_EQ(text("arena/lbl_name"), selfPlayer().playerName);
}

TEST_F(ArenaTest, TicketsAreBoughtWhenNoneIsLeft) {
  play("given arena_tickets 0, home arena, enemy_pos1/challenge_button");
  EXPECT_FALSE(isOpen("arena_select_team"));
  const int64_t crystals = selfPlayer().crystal;
  play("wait 3, change_button, @OK, wait 1");
  EXPECT_EQ(text("arena/text_remain_num"), "5/5");
  EXPECT_EQ(selfPlayer().crystal, crystals - 50);
}

TEST_F(ArenaTest, TheWaitCanBeSkippedAndOthersAttackLater) {
  play("given arena_rank 4, home arena");
  fight(1, "battle_lose");
  play("change_button, @OK, wait 1");
  EXPECT_EQ(model<Arena>().cooldownLeft(), 0);
  EXPECT_FALSE(isShown("arena/count_down"));
  play("sleep 4h, wait 3");
  EXPECT_TRUE(isShown("arena/red_point_arena"));
}

TEST_F(ArenaTest, NewOpponentsAreOthersAndFreeOnceAMinute) {
  play("given arena_rank 12, given arena_tickets 0, home arena");
  const int64_t crystals = selfPlayer().crystal;
  const Value before = model<Arena>().getEnemies();
  play("refresh_btn, keep_refresh_button, refresh_btn, keep_refresh_button");
  EXPECT_NE(model<Arena>().getEnemies(), before);
  EXPECT_EQ(selfPlayer().crystal, crystals - 20);

  const int64_t next = model<Arena>().playerRefreshTime_ + 60;
  play("refresh_btn, refresh_button, @OK");
  waitUntil([next] { return serverTime().getServerTime() == next; }, "the next free one", 70);
  play("refresh_button");
  EXPECT_FALSE(isOpen("arena_refresh"));

  resetAll();
  play("given arena_rank 4, given arena_tickets 0, home arena");
  EXPECT_FALSE(isShown("refresh_btn")) << "nobody else is ahead";
}

TEST_F(ArenaTest, ATapLeadsFromTheLoadingScreenIntoTheFight) {
  walkTo("battle_loading_new");
  play("battle_loading_new/background, until battle_top 0.5");
}

TEST_F(ArenaTest, ABeginnerIsShownWhomToChallenge) {
  play("wait 1");
  StoryData::get().setGuideID(GuideStoryType::GUIDE_ARENA_START, true);
  play("home arena");
  EXPECT_EQ(StoryData::get().getGuideID(), GuideStoryType::GUIDE_ARENA_END);
  play("enemy_pos3/challenge_button, until arena_select_team");
}

TEST_F(ArenaTest, EachRankOfAClimbIsPaidAtItsOwnRate) {
  walkTo("arena");
  const int climbs[][3] = {
      {30, 5, 10 * 5 + 10 * 10 + 5 * 20}, {3, 1, 70}, {7, 7, 1}, {203, 200, 2}};
  for (const auto& [from, to, paid] : climbs)
    EXPECT_EQ(model<Arena>().getRankReward(from, to), paid);
}

TEST_F(ArenaTest, ComingAmongTheBestTenOffersToShareIt) {
  play("given arena_rank 11, home arena");
  choose(1);
  play("button_battle, until battle_top");
  prepare("arena_rank", Value::list({10}));
  watch("battle_lose");
  play("until fb_share");
}

TEST_F(ArenaTest, ALongRunOfWinsIsAnnouncedToTheRegion) {
  player().edit("arena").set("wins_in_a_row", 9);
  walkTo("arena");
  const Ticker ticker;
  fight(5, "battle_win");
  EXPECT_TRUE(ticker.hasTold("has won 10 arena fights in a row!"));
}

TEST_F(ArenaTest, TheDayBringsThePrizesOfBothLadders) {
  enterMode(ArenaModeType::TRIPLE);
  fight(3, "battle_win");
  play("change_mode_btn");
  fight(5, "battle_win");
  play("sleep 1d");
  const std::string state = toJson(player());
  EXPECT_NE(state.find("Your arena prize"), std::string::npos);
  EXPECT_NE(state.find("Your arena mode prize"), std::string::npos);
}

TEST_F(ArenaTest, ABandIsNamedByItsNeighbours) {
  walkTo("arena");
  const Bands& bands = tables::arenaModeReward->bands;
  EXPECT_EQ(rankBandText(bands, 5), tr("RULE_RANK_TEXT", 5, 3, 10));
  EXPECT_EQ(rankBandText(bands, 2), tr("RULE_RANK_TEXT2", 2, 2));
  EXPECT_EQ(rankBandText(bands, 600), tr("RULE_RANK_TEXT", 600, 50000, 50000));
  EXPECT_EQ(rankBandText(bands, 60000), tr("RULE_RANK_TEXT", 60000, 0, 0));
  EXPECT_EQ(rankBandTitle(bands, 2), tr("ARENA_RULE_ITEM_TITLE_1", 2));
  EXPECT_EQ(rankBandTitle(bands, 4), tr("ARENA_RULE_ITEM_TITLE_2", 3, 10));
}

TEST_F(ArenaTest, ARobotKeepsItsHeroesHoweverOftenItIsDrawn) {
  play("given arena_rank 301, home arena");
  const std::string force = text("enemy_pos3/force");
  ASSERT_LE(model<Arena>().enemies[2]["table_id"].toInt(), 25000);
  play("enemy_pos3/face");
  EXPECT_EQ(text("arena_team_info/force"), force);
  play("arena_team_info/close");
  WindowManager::get().getWindow("arena")->showState();
  EXPECT_EQ(text("enemy_pos3/force"), force);
  fight(5, "battle_win");
}

TEST_F(ArenaTest, ATouchThatClosesACardReachesNothingBehindIt) {
  walkTo("arena_team_info");
  const Ref<Node> behind = node("arena/enemy_pos2/challenge_button");
  tapAt(behind->toWorld({100, 30}));
  play("wait 1");
  EXPECT_FALSE(isOpen("arena_team_info"));
  EXPECT_TRUE(asked(mid::ARENA_PRE_FIGHT).empty());
}

TEST_F(ArenaTest, ASealedHeroStaysOutOfTheFight) {
  play("given arena_seals, home arena");
  const Value enemy = model<Arena>().enemies[2];
  const Ref<Hero> sealed = selfPlayer().getHeroIgnoreAwaken(enemy["ban_hero_id"].toInt());
  ASSERT_TRUE(sealed);
  const int64_t other = sealed->getHeroID() == 1 ? 2 : 1;
  db::record<Formation>().setFormationData(CampaignType::ARENA,
                                           format("%d|%d|", other, sealed->getHeroID()));
  choose(1);
  EXPECT_EQ(text("zhandouli"), "0");
  EXPECT_EQ(errorCodeOf(mid::START_FIGHT, {{"enemy_id", enemy["table_id"]},
                                           {"formation", std::to_string(sealed->getHeroID())}}),
            31005);
  model<Arena>().sealHeroByTableID(10001003);
  settle();
  EXPECT_EQ(model<Arena>().sealHeroID, 10001003);
}

TEST_F(ArenaTest, NobodyFightsWhileThePrizesAreCounted) {
  walkTo("arena");
  choose(5);
  play(format("sleep %ds", 86'200 - serverTime().getSecondsOfDay()));
  auto& heard = dynamic_cast<engine::SilentSound&>(engine::sound()).played;
  heard.clear();
  play("button_battle");
  EXPECT_EQ(text("toast/message"), tr("ARENA_BATTLE_LIMIT"));
  EXPECT_FALSE(isInTable(heard, tables::sound->getSound("ui_button_click")));
  EXPECT_TRUE(asked(mid::START_FIGHT).empty());
}

TEST_F(ArenaTest, TheDeviceFightsWhenTheServerLeavesItToIt) {
  play("given arena_device_fights, home arena");
  const int target = model<Arena>().enemies[2]["rank"].toInt();
  fight(5, "battle_win");
  EXPECT_EQ(asked(mid::ARENA_FIGHT_RESULT).size(), 1u);
  EXPECT_EQ(model<Arena>().getRank(), target);
  EXPECT_EQ(model<Arena>().leftTime, 4);
}

TEST_F(ArenaTest, TheBossesRankingsAreSortedIntoCategories) {
  walkTo("arena");
  Arena& arena = model<Arena>();
  arena.loadRankInfo({});
  settle();
  const Value world = arena.getRankData().at(RankType::WB)["subList"][0];
  EXPECT_EQ(world["title"].text(), "BOSS_RANK_TITLE_" + world["sub_type"].text());
  EXPECT_FALSE(world["rankList"].empty());
  EXPECT_FALSE(world.has("myRank"));
  EXPECT_EQ(arena.getRankData().at(RankType::NB)["subList"].size(), 1u);
}

TEST_F(ArenaTest, ADefenceStaysForTenSeconds) {
  walkTo("arena.defense");
  play("hero1/background");
  EXPECT_EQ(text("toast"), tr("ARENA_ADJUST_TIP"));
  play("wait 10, hero1/background, until arena_select_team");
}

TEST_F(ArenaTest, APetDefendsToo) {
  walkTo("arena_select_team.defense");
  const std::string without = text("zhandouli");
  play("button_pet, list_layer[1], wait 0.5");
  const std::string force = text("zhandouli");
  EXPECT_NE(force, without);
  play("button_ok, wait 1");
  EXPECT_EQ(text("arena/force_val"), force);
  restart();
  walkTo("arena");
  EXPECT_EQ(text("arena/force_val"), force);
}

TEST_F(ArenaTest, ItsOwnSceneShowsTheArenaAgainAfterAFight) {
  walkTo("arena.scene");
  fight(5, "battle_win");
  EXPECT_EQ(text("arena/text_remain_num"), "4/5");
  play("arena/return_btn, wait 1");
  EXPECT_EQ(director().runningSceneName(), "MainScene");
}

// -- The modes

TEST_F(ArenaTest, AModesReplayTakesTheCourseOfItsReport) {
  logIn();
  const std::string hero = std::to_string(selfPlayer().getHeroIgnoreAwaken(10001002)->getHeroID());
  for (int mode = ArenaModeType::BAN; mode <= ArenaModeType::TRIPLE; ++mode) {
    for (int rank : {4, 150, 301}) {
      prepare("arena_mode", Value::list({mode, rank}));
      player().set("arena_mode_tickets", 5);
      const Value info = world().ask(mid::ARENA_MODE_INFO, backend().withSession(Value::record()));
      ASSERT_EQ(errorCodeOf(mid::ARENA_MODE_FIGHT,
                            {{"enemy_id", info["enemies"][0]["table_id"]},
                             {"formation", hero},
                             {"leader_id", mode == ArenaModeType::LEAD ? hero : ""}}),
                0);
      BattleSetup setup = *replayOf(lastReport(), 0);
      setup.reportStar.reset();
      EXPECT_EQ(getBattleStar(simulateBattle(setup)), lastReport()["star"].toInt()) << mode;
    }
  }
  restart();
}

TEST_F(ArenaTest, EachModeIsFoughtByItsRulesAndReplayed) {
  struct Case {
    int mode, subMode, taps;
    size_t own, enemies;
  };
  const Case cases[] = {{ArenaModeType::SINGLE, 0, 2, 1, 1},
                        {ArenaModeType::TRIPLE, 0, 4, 3, 3},
                        {ArenaModeType::PHANTOM, 0, 2, 5, 5},
                        {ArenaModeType::CAMP, SelectSpType::WU, 3, 3, 0}};
  for (const Case& one : cases) {
    SCOPED_TRACE(one.mode);
    resetAll();
    enterMode(one.mode, 301, one.subMode);
    const Arena& arena = model<Arena>();
    const int target = arena.mode.enemies[2]["rank"].toInt();
    fight(one.taps, "battle_win");
    const BattleSetup setup = *replayOf(lastReport(), 0);
    EXPECT_EQ(setup.teamA.size(), one.own);
    if (one.enemies > 0) EXPECT_EQ(setup.waves[0].size(), one.enemies);
    EXPECT_EQ(arena.mode.rank, target);
    EXPECT_EQ(arena.getRank(), 240);
    EXPECT_EQ(text("arena/text_remain_num"), "4/5");
    play("change_mode_btn");
    EXPECT_EQ(text("arena/text_remain_num"), "5/5");
    play("record_button, list[1]/replay_btn");
    watch("battle_win");
    play("until new_arena_record, list[1]/face, until arena_record_player_info");
    EXPECT_FALSE(isShown("avenge_btn"));
  }
}

TEST_F(ArenaTest, AFightOfLeadersEndsWithTheFirstWhoFalls) {
  enterMode(ArenaModeType::LEAD, 4);
  choose(1);
  play("button_battle, arena_mode_select_lead/close, button_battle, hero1/icon");
  watch("battle_lose");
  ASSERT_EQ(asked(mid::ARENA_MODE_FIGHT).size(), 1u);
  BattleSetup setup = *replayOf(lastReport(), 0);
  ASSERT_TRUE(setup.teamA[0].isMainRole);
  EXPECT_EQ(setup.teamA[0].heroID, asked(mid::ARENA_MODE_FIGHT)[0]["leader_id"].integer());
  EXPECT_EQ(setup.rules.end, EndRule::MainRoles);
  play("until arena, change_button, @OK, wait 1");
  EXPECT_EQ(model<Arena>().mode.cooldownLeft(), 0);
}

TEST_F(ArenaTest, AModesDefenceIsKeptApartAndAttacked) {
  enterMode(ArenaModeType::PHANTOM, 200);
  const OpponentTeam rival(model<Arena>().mode.enemies[0]);
  EXPECT_EQ(rival.force, 5 * rival.heroes[0]->getZhandouli());
  play("hero1/background, list_layer[2], wait 0.5");
  const std::string force = text("zhandouli");
  EXPECT_TRUE(isShown("phantom5/hero_lock"));
  play("button_ok");
  EXPECT_EQ(text("arena/force_val"), force);
  EXPECT_EQ(text("arena/hero5/name"), text("arena/hero1/name"));
  fight(1, "battle_win");
  play("sleep 4h, wait 3");
  EXPECT_TRUE(isShown("arena/red_point_arena"));
  restart();
  play("home arena");
  EXPECT_NE(text("arena/hero5/name"), text("arena/hero1/name"));
  play("change_mode_btn");
  EXPECT_EQ(text("arena/force_val"), force);
}

TEST_F(ArenaTest, TheServerRefusesTeamsThatBreakTheModesRules) {
  const std::pair<int, std::vector<int>> cases[] = {{ArenaModeType::SINGLE, {10001002, 10001003}},
                                                    {ArenaModeType::BAN, {10001001}},
                                                    {ArenaModeType::CAMP, {10001002, 10001003}},
                                                    {ArenaModeType::LEAD, {10001002}}};
  logIn();
  for (const auto& [mode, heroes] : cases) {
    prepare("arena_mode", Value::list({mode}));
    Value ids = Value::list();
    for (int hero : heroes) ids.add(selfPlayer().getHeroIgnoreAwaken(hero)->getHeroID());
    EXPECT_NE(errorCodeOf(mid::ARENA_MODE_DEFENCE, {{"heroIDs", ids}}), 0) << mode;
  }
  prepare("arena_mode", Value::list({ArenaModeType::TRIPLE}));
  const int64_t hero = selfPlayer().getHeros()[0]->getHeroID();
  EXPECT_EQ(errorCodeOf(mid::ARENA_MODE_DEFENCE, {{"heroIDs", Value::list({hero})}}), 0);
}

TEST_F(ArenaTest, APlayerWhoHasNotComeFarEnoughSeesNoModeAndIsToldWhy) {
  walkTo("arena_mode_schedule.too_early");
  EXPECT_EQ(text("open_tip"),
            tr("ARENA_MODE_OPEN_TIP1") + tr("ARENA_MODE_OPEN_TIP2", 250, 280, 250));
  EXPECT_FALSE(isShown("arena/change_mode_btn"));
}

TEST_F(ArenaTest, TakingTooLongToChooseKeepsTheTicket) {
  walkTo("arena_select_team_new");
  play("wait 27");
  EXPECT_TRUE(isOpen("arena_select_team_new"));
  play("wait 5");
  EXPECT_FALSE(isOpen("arena_select_team_new"));
  EXPECT_EQ(text("arena/text_remain_num"), "5/5");
}

TEST_F(ArenaTest, TheChoiceOfALeaderEndsWithTheTimeToChoose) {
  enterMode(ArenaModeType::LEAD);
  choose(1);
  play("button_battle, until arena_mode_select_lead, wait 32");
  EXPECT_FALSE(isOpen("arena_mode_select_lead"));
}

TEST_F(ArenaTest, AnOpenArenaTurnsToTheNextModeAndItsTickets) {
  play("given arena_tickets 0, given arena_mode 5, home arena, change_mode_btn, sleep 3d, wait 2");
  EXPECT_EQ(text("arena/label_mode_name"), "Captains");
  EXPECT_EQ(text("arena/text_remain_num"), "5/5");
}

// -- Bad replies

TEST_F(ArenaTest, AFightIsAskedForUntilItIsReadyAlsoWithoutItsWindow) {
  walkTo("arena");
  choose(5);
  answer(mid::START_FIGHT, {{"battle_report", Value::list()}});
  play("button_battle, arena_select_team/return_btn");
  watch("battle_win");
  ASSERT_EQ(asked(mid::START_FIGHT).size(), 2u);
  EXPECT_EQ(asked(mid::START_FIGHT)[0]["formation"], asked(mid::START_FIGHT)[1]["formation"]);
}

TEST_F(ArenaTest, ALateFightOpensNothingOverAnotherScene) {
  walkTo("arena");
  choose(5);
  answer(mid::START_FIGHT, {{"battle_report", Value::list()}});
  play("button_battle");
  openFeature("social");
  play("wait 8");
  EXPECT_EQ(asked(mid::START_FIGHT).size(), 1u);
  EXPECT_FALSE(isOpen("battle_loading_new"));
  EXPECT_EQ(player()["arena_tickets"].toInt(), 5);
}

TEST_F(ArenaTest, ADamagedReportLeadsBackToTheArenaAsItIsNow) {
  const std::function<std::string(std::string)> damages[] = {
      [](std::string text) { return text.substr(0, text.size() / 2); },
      [](std::string) { return R"({"star": 3, "fighter": {"A|9": 1, "": {}}})"; },
      [](std::string text) {
        for (size_t at; (at = text.find("1000100")) != text.npos;) text.replace(at, 7, "7777777");
        for (size_t at; (at = text.find("1000101")) != text.npos;) text.replace(at, 7, "7777778");
        return text;
      }};
  for (const auto& damage : damages) {
    resetAll();
    walkTo("arena");
    choose(5);
    const auto inList = [&damage](const char* key) {
      return [&damage, key](Value& reply) {
        reply.set(key, Value::list().add({{"content", damage(reply[key][0]["content"].text())}}));
      };
    };
    spoil(mid::START_FIGHT, inList("battle_report"));
    play("button_battle, until toast");
    EXPECT_EQ(text("toast"), tr("BATTLE_CANNOT_SHOW"));
    play("wait 3");
    EXPECT_FALSE(isOpen("arena_select_team"));
    EXPECT_EQ(text("arena/text_remain_num"), "4/5");

    spoil(mid::LOAD_ARENA_FIGHT_REPORT, inList("report"));
    play("record_button, list[1]/replay_btn");
    EXPECT_EQ(text("toast"), tr("ARENA_RECORD_OUT_OF_DATE"));
  }
}

TEST_F(ArenaTest, ARefusedFightCanBeTriedAgain) {
  walkTo("arena");
  choose(5);
  play("refuse START_FIGHT, button_battle, wait 3, button_battle");
  watch("battle_win");
  EXPECT_EQ(model<Arena>().leftTime, 4);
}

}  // namespace
}  // namespace vyn
