#include "base/tables/translation.h"
#include "engine/widgets/gauge.h"
#include "game/arenas/academy/academy_arena.h"
#include "game/battle/rules/report.h"
#include "game/battle/rules/stars.h"
#include "game/state/player/self_player.h"
#include "names/CampaignType.h"
#include "server/answers/arenas/academy/war.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using server::academy::War;

// The veteran has the base 51 and the lands 41, 42 and 52, with team 1 on 42 and team 2 at home.
class AcademyTest : public VeteranTest {
 protected:
  static AcademyArena& arena() { return model<AcademyArena>(); }

  void changeWar(const std::function<void(War&)>& change) {
    War war(player(), player()["academy"]["war"]);
    change(war);
    const Value saved = war.saved();
    player().edit("academy").set("war", saved);
  }
  // Nobody else can afford anything in this round.
  void stillRivals() {
    changeWar([](War& war) {
      for (size_t i = 1; i < war.seats.size(); ++i) {
        war.seats[i].actionPoints = war.seats[i].summonPoints = 0;
      }
    });
  }
  void choose(int from, const std::string& button) {
    play("academy_arena/" + std::to_string(from) + ", " + button +
         ", team_container2[1]/check, btn_confirm");
  }
  int winsCounted() { return player()["achievements"]["100001"]["progress"].toInt(); }
  void tapLand(int land) { play("academy_arena/" + std::to_string(land)); }
  void nextRound() { play("go_home, sleep 10m, home academy_arena"); }
  void replayFirst(const std::string& ending) {
    play("record_btn, list_container[1]/detail_btn, list_container[1]/replay_btn");
    play("until battle_top, fight_out, until " + ending + ", wait 3, btn_return");
    play("until academy_arena_record");
    EXPECT_TRUE(isOpen("academy_arena"));
  }
};

TEST_F(AcademyTest, AnAttackWinsALandAndItsRecordIsReplayed) {
  stillRivals();
  walkTo("academy_arena");
  choose(42, "btn_attack");
  EXPECT_TRUE(isShown("target_53"));
  EXPECT_FALSE(node("target_41"));
  EXPECT_EQ(text("price_53/num"), "-2");
  tapLand(53);
  EXPECT_FALSE(isOpen("academy_arena_command"));
  EXPECT_EQ(text("action_point"), "10/20");
  EXPECT_TRUE(node("arrow_attack"));

  const int wins = winsCounted();
  nextRound();
  EXPECT_EQ(winsCounted(), wins + 1);
  EXPECT_EQ(text("round_num"), "Round 5: give your orders");
  EXPECT_TRUE(arena().isOwned(53));
  EXPECT_EQ(text("teams_53/num"), "1");
  EXPECT_FALSE(node("arrow_attack"));
  replayFirst("battle_win");
  EXPECT_TRUE(isShown("list_container[1]/win"));
  EXPECT_EQ(text("list_container[1]/txt_area_name"), "Orchard");
}

TEST_F(AcademyTest, ARecruitMovesUpLosesAndComesHomeWounded) {
  stillRivals();
  walkTo("academy_arena_recruit.saved");
  EXPECT_EQ(text("academy_arena/summon_point"), "9/20");
  EXPECT_EQ(text("teams_51/num"), "2");
  play("academy_arena_recruit/close, academy_arena/51, btn_move, team_container2[2]/check");
  play("btn_confirm, academy_arena/42");
  EXPECT_TRUE(node("arrow_move"));
  nextRound();
  stillRivals();
  play("academy_arena/42, btn_attack, team_container2[2]/check, btn_confirm, academy_arena/43");
  const int wins = winsCounted();
  nextRound();
  EXPECT_EQ(winsCounted(), wins);
  EXPECT_FALSE(arena().isOwned(43));
  EXPECT_EQ(text("teams_51/num"), "2");
  play("academy_arena/51");
  EXPECT_NEAR(node("team_container1[2]/hp1/hp_bar").as<engine::Gauge>()->percent(), 50, 1);
  play("academy_arena_command/close");
  replayFirst("battle_lose");
  EXPECT_TRUE(isShown("list_container[1]/lose"));
}

TEST_F(AcademyTest, ARefusedTargetLeavesTheChoiceOpen) {
  changeWar([](War& war) { war.own().actionPoints = 2; });
  walkTo("academy_arena");
  const auto expectRefusals = [this](const std::map<int, std::string>& refusals) {
    for (const auto& [land, key] : refusals) {
      tapLand(land);
      EXPECT_EQ(text("toast"), tr("ACADEMY_ARENA_" + key)) << land;
    }
    tapLand(42);
    EXPECT_TRUE(isShown("academy_arena_command/btn_move"));
    play("academy_arena_command/close");
  };
  choose(42, "btn_attack");
  expectRefusals(
      {{41, "ATTACK_TIP"}, {57, "IS_BORN_AREA"}, {34, "CANNOT_MOVE"}, {43, "ACTION_NOT_ENOUGH"}});
  choose(42, "btn_move");
  expectRefusals({{53, "MOVE_TIP"}, {51, "MOVE_BASE"}});
  EXPECT_TRUE(asked(mid::ACADEMY_MOVE_COMMAND).empty());

  choose(42, "btn_move");
  play("go_home");
  EXPECT_FALSE(isOpen("academy_arena_command"));
}

TEST_F(AcademyTest, RecruitingGoesOnWhenThePhaseEnds) {
  walkTo("academy_arena_recruit");
  play("sleep 11m, wait 2, hero_list[4], wait 1, common_alert/right");
  EXPECT_EQ(asked(mid::ACADEMY_RECRUIT).size(), 1u);
}

TEST_F(AcademyTest, OrdersAddUpAndAWithdrawalGivesTheCandyBack) {
  walkTo("academy_arena_recruit.saved");
  play("academy_arena_recruit/close");
  for (int team = 0; team < 2; ++team) {
    choose(51, "btn_move");
    tapLand(41);
  }
  EXPECT_EQ(asked(mid::ACADEMY_MOVE_COMMAND)[1]["cmds"][0]["teams"].integers(),
            (std::vector{3, 2}));
  EXPECT_EQ(text("action_point"), "10/20");

  play("refuse ACADEMY_MOVE_COMMAND");
  choose(51, "btn_cancel");
  EXPECT_EQ(arena().getCommandInfo(2), 41);
  play("btn_confirm");
  EXPECT_EQ(arena().getCommandInfo(2), std::nullopt);
  EXPECT_EQ(arena().getCommandInfo(3), 41);
  EXPECT_EQ(text("action_point"), "11/20");

  play("go_home, sleep 540s, home academy_arena, academy_arena/51, btn_move");
  EXPECT_EQ(text("toast"), tr("ACADEMY_ARENA_PHASE_TIP"));
}

TEST_F(AcademyTest, ANewTeamTakesItsHeroesFromTheOthersOnlyOnceItIsSaved) {
  walkTo("academy_arena_select_team");
  play("list_container[6], common_alert/right, wait 0.5, refuse ACADEMY_SAVE_TEAM, confirm_btn");
  EXPECT_EQ(arena().teamInfo.size(), 2u);
  play("confirm_btn");
  const std::vector<Value> saves = asked(mid::ACADEMY_SAVE_TEAM);
  EXPECT_EQ(saves[0]["teams"], saves[1]["teams"]);
  EXPECT_TRUE(saves[1]["teams"][0]["table_ids"].empty());
  EXPECT_EQ(saves[1]["teams"][1]["is_new"].toInt(), 1);
  ASSERT_EQ(arena().teamInfo.size(), 2u);
  EXPECT_EQ(arena().teamInfo[1].tableIDs.size(), 2u);
  EXPECT_EQ(arena().teamInfo[1].totalForce, saves[1]["teams"][1]["total_force"].integer());

  play("team_list[1]/operate_btn");
  EXPECT_EQ(text("toast"), tr("ACADEMY_ARENA_ADJUST_TEAM_TIP"));
}

TEST_F(AcademyTest, TheMapShowsFogHeldRegionsAndLandsThatAreCutOff) {
  changeWar([](War& war) { war.occupy(war.own(), 54); });
  walkTo("academy_arena");
  EXPECT_TRUE(isShown("fog2"));
  EXPECT_FALSE(node("yield_15"));
  EXPECT_FALSE(isShown("fog7"));
  EXPECT_EQ(text("yield_42/icon1/num"), "2");
  EXPECT_EQ(text("yield_41/icon1/num"), "1");
  EXPECT_EQ(text("yield_53/icon1/num"), "");
  EXPECT_EQ(text("action_point_inc"), "(+6)");
  EXPECT_EQ(arena().buffCount, 1);

  const Ref<Node> map = node("academy_arena/map")->parent();
  play("drag academy_arena/42 100 0");
  EXPECT_EQ(map->position(), Point());
  play("zoom_in_btn");
  EXPECT_EQ(map->position(), (Point{-640, -320}));
  EXPECT_TRUE(isShown("teams_54/icon2"));
  EXPECT_TRUE(isShown("teams_42/icon1"));
  play("drag academy_arena/33 700 0, zoom_out_btn, zoom_in_btn");
  EXPECT_EQ(map->position(), (Point{0, -320}));
  EXPECT_FALSE(isOpen("academy_arena_command"));
}

TEST_F(AcademyTest, AReportIsFetchedOnceAndAgainAfterAFailure) {
  walkTo("academy_arena_record_detail");
  EXPECT_EQ(text("list_container[1]/bg_left/name"), selfPlayer().playerName);
  play("refuse ACADEMY_RECORD, list_container[1]/data_btn");
  for (int time = 0; time < 2; ++time) {
    play("academy_arena_record_detail/list_container[1]/data_btn, until battle_result_data");
    stepBack();
  }
  EXPECT_EQ(asked(mid::ACADEMY_RECORD).size(), 2u);
}

TEST_F(AcademyTest, TheServerRefusesWhatTheRulesForbid) {
  using namespace server::academy;
  changeWar([](War& war) {
    Seat& own = war.own();
    const auto isRefused = [](const auto& deed) {
      try {
        deed();
      } catch (const server::Refusal&) {
        return true;
      }
      return false;
    };
    for (const AcademyCommand& command : std::vector<AcademyCommand>{
             {42, 34, {1}}, {42, 51, {1}}, {42, 53, {2}}, {42, 53, {1, 1}}, {42, 42, {1}}}) {
      EXPECT_NE(war.objection(own, command), 0) << command.to;
    }
    war.order(own, {42, 53, {1}});
    EXPECT_EQ(war.objection(own, {42, 43, {1}}), teamIsBusy);
    // One that the player has, one that takes flowers which are taken, and nobody.
    for (int hero : {10001001, 10001003, 7}) EXPECT_FALSE(war.mayRecruit(own, hero)) << hero;
    for (const Team& team : std::vector<Team>{{0, 0, {10001001}}, {0, 0, {10001004}}, {1, 0, {}}}) {
      Seat copy = own;
      EXPECT_TRUE(isRefused([&] { War::saveTeams(copy, {team}); }));
    }
  });
}

TEST_F(AcademyTest, ASeasonRunsByTheClockFromSigningUpToItsPrize) {
  walkTo("academy_arena.signed");
  EXPECT_TRUE(isShown("gray_txt"));
  play("detail_btn");
  EXPECT_EQ(text("toast"), tr("ACADEMY_ARENA_DETAIL_TIP_SIGN_UP"));
  play("go_home, sleep 125s, home academy_arena");
  EXPECT_EQ(text("round_num"), tr("ACADEMY_ARENA_SIGN_UP_END"));
  play("go_home, sleep 60s, home academy_arena");
  EXPECT_EQ(text("round_num"), "Round 1: give your orders");
  EXPECT_EQ(arena().enermyInfo.size(), 5u);

  play("go_home, sleep 4h, home academy_arena, detail_btn");
  EXPECT_EQ(text("round_num"), tr("ACADEMY_ARENA_END"));
  EXPECT_EQ(text("name5"), selfPlayer().playerName);
  EXPECT_LT(lookUp(arena().score, 0), 4) << "the others have left lands free";
  restartServer();
  play("go_home, sleep 1d, home academy_arena");
  EXPECT_TRUE(isShown("academy_arena/txt"));
  EXPECT_EQ(letters("Your academy arena prize"), 1);
}

TEST_F(AcademyTest, ThePrizeComesWithoutAnotherVisit) {
  const auto prizes = [this] {
    return std::ranges::count(player()["mails"], Value("Your academy arena prize"),
                              [](const Value& mail) { return mail["title"]; });
  };
  play("sleep 2d, home academy_arena");
  EXPECT_EQ(text("round_num"), "Round 4: give your orders");
  play("go_home, sleep 200m");
  EXPECT_EQ(prizes(), 0);
  play("sleep 15m, wait 2");
  EXPECT_EQ(prizes(), 1);
  play("sleep 3d");
  restart();
  EXPECT_EQ(prizes(), 1);
}

TEST_F(AcademyTest, RivalsAttackAndEveryReportEndsAsItsRecordSays) {
  const Value academy = player()["academy"];
  int defences = 0, fights = 0;
  // In some seasons the rivals leave the player's teams in peace.
  for (int season = 0; season < 10 && (defences == 0 || fights == 0); ++season) {
    player().set("academy", academy);
    play("home academy_arena, go_home, sleep 150m, home academy_arena");
    for (const Value& record : player()["academy"]["records"]) {
      defences += !record["attacked"];
      for (size_t i = 0; i < record["reports"].size(); ++i, ++fights) {
        BattleSetup setup = *replayOf(*parseJson(record["reports"][i].view()), CampaignType::ARENA);
        setup.reportStar.reset();
        setup.rules.stars = StarRule::TimeoutCounted;
        setup.rules.isReportBattle = true;
        EXPECT_EQ(getBattleStar(simulateBattle(setup)) > 0,
                  record["fights"][i]["is_win"].toInt() == 1);
      }
    }
    play("go_home");
  }
  EXPECT_GT(defences, 0);
  EXPECT_GT(fights, 0);
}

}  // namespace
}  // namespace vyn
