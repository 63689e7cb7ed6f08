#include "base/tables/misc.h"
#include "game/battle/rules/battle.h"
#include "game/battle/rules/stars.h"
#include "game/battle/scene/battle_scene.h"
#include "game/events/specials/brannoc/brannoc_festival.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "server/answers/events/specials/brannoc/fair.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class FairRoadTest : public EventRoundTest {
 protected:
  FairRoadTest() : EventRoundTest(Activities::BrannocFestival) {}
  int stop() { return details()["campaign_id"].toInt(); }
  static BrannocFestival& fair() { return model<BrannocFestival>(); }
};

// Whichever five heroes offer to come along.
TEST_F(FairRoadTest, MostTeamsGetThrough) {
  // 100, 67, 93 and 73 % win. The limits are so low, and the games so many, that neither chance nor
  // a new hero fails the test.
  constexpr int games = 200;
  const std::map<int, int> min{{385001, 195}, {385002, 107}, {385003, 172}, {385004, 120}};
  for (const auto& [battle, wins] : min) {
    int won = 0;
    for (uint64_t seed = 1; seed <= games; ++seed) {
      engine::Dice dice;
      dice.setSeed(seed);
      std::vector<int> team = server::drawFairGroup(dice);
      team.resize(festivalTeamSize);
      BattleSetup setup =
          server::setupOf(CampaignType::BRANNOC_FESTIVAL, server::fairTeam(team), battle);
      setup.seed = static_cast<uint32_t>(seed);
      won += getBattleStar(simulateBattle(std::move(setup))) > 0;
    }
    EXPECT_GE(won, wins) << battle;
  }
}

TEST_F(FairRoadTest, AWonFightEndsItsStoryAndTheWagonGoesOn) {
  play("given fair_event 11, activity_page 1343, brannoc_main");
  const int64_t coins = selfPlayer().brannocCoin;
  const int at = stop();
  const Value claimed{{"campaign_id", at}, {"event_id", 11}, {"is_succ", 1}};
  EXPECT_NE(errorCodeOf(mid::BRANNOC_GO_FORWARD, claimed), 0) << "there is no report of a fight";
  play("btn_go, brannoc_story/touch, brannoc_story/touch, fight_out, until battle_win, wait 3");
  play("btn_return, until brannoc_story, touch, see_awards, wait 1");
  EXPECT_EQ(stop(), at + 1);
  EXPECT_EQ(selfPlayer().brannocCoin, coins + 24);
  EXPECT_EQ(fair().walk(), details()["walk"].toInt());
}

// The cups lead into one fight, the sleeve into another. A player who leaves keeps what was won.
TEST_F(FairRoadTest, EachWayThroughAStoryHasItsOwnFight) {
  play("given fair_event 12, activity_page 1343, brannoc_main");
  const int at = stop();
  play("btn_go, choice_3/btn_select, touch, fight_out win, until battle_win, wait 3");
  play("btn_return, until brannoc_story, close, see_awards, wait 1");
  EXPECT_EQ(stop(), at + 1);
}

TEST_F(FairRoadTest, ALostFightIsReportedAtOnce) {
  play("given fair_event 31, activity_page 1343");
  player().edit("activities").edit("1343").edit("details").set("partner_ids", "10001006");
  play("sleep 1d, wait 1, brannoc_main");
  const int at = stop(), walks = fair().walk();
  EXPECT_EQ(fair().teamIDs().size(), 1u);
  play("btn_go, touch, refuse BRANNOC_GO_FORWARD, touch, wait 6");
  EXPECT_TRUE(isShown("brannoc_main/btn_go"));
  EXPECT_EQ(stop(), at);
  EXPECT_EQ(fair().walk(), walks);
  play("go_home, activity_page 1343, brannoc_main, btn_go, touch, touch, fight_out, wait 4");
  play("btn_return, until brannoc_main, wait 1");
  EXPECT_EQ(details()["status"].toInt(), 1);
  EXPECT_EQ(fair().walk(), walks - 1);
  EXPECT_FALSE(isOpen("brannoc_story"));
}

// Taps the way through whatever waits at a stop, day after day, until the gates are open.
TEST_F(FairRoadTest, TheWholeRoadAndTheFairAtItsEnd) {
  skipToStart();
  play("brannoc_main, hero_2, wait 0.5, btn_walk, @OK, wait 0.5");
  EXPECT_EQ(fair().currentHero(), fair().teamIDs().at(1));
  EXPECT_EQ(fair().walk(), 5);
  int days = 1;
  for (int visits = 0; !fair().isInSecondStage(); ++visits) {
    ASSERT_LT(visits, 60);
    if (fair().walk() == 0) {
      play("sleep 1d, wait 1");
      ++days;
    }
    play("btn_go, wait 0.5");
    while (isOpen("brannoc_story")) {
      play(isShown("brannoc_story/choice_1") ? "choice_1/btn_select" : "brannoc_story/touch");
      play("wait 0.5");
      if (!BattleCreate::running() && !isOpen("battle_loading")) continue;
      play("fight_out, wait 4, btn_return, until brannoc_main, wait 0.5");
    }
    play("see_awards, wait 1");
  }
  EXPECT_LE(days, 6) << "the fairground needs some days too";
  play("btn_go, until brannoc_door, wait 2.5, mender, @OK, see_awards, raffle, draw_five, wait 6");
  play("see_awards, brannoc_raffle/close, brannoc_stars, goods[3]/buy, @OK, see_awards, close");
  play("brannoc_sp, goods[1]/buy, @OK, see_awards, close, campus, btn_match, wait 1, btn_ok");
  play("btn_rank, wait 1, close, btn_record, records[1]/look, btn_watch, fight_out, wait 4");
  play("btn_return, until brannoc_world_campus_report");
  skipToEnd();
  EXPECT_EQ(letters("The ring of the Wandering Fair"), 1);
  skipToNextRound();
  EXPECT_EQ(stop(), 1);
}

// After failing three times at a stop, the player may pass it anyway.
TEST_F(FairRoadTest, AStopThatGoesWrong) {
  play("given fair_event 3, activity_page 1343, brannoc_main");
  const int at = stop();
  play("btn_go, touch, choice_2/btn_select, touch, wait 1");
  EXPECT_EQ(text("toast/message"), "That went wrong. The road has other surprises.");
  EXPECT_EQ(stop(), at);
  for (int failures = 1; failures < 3; ++failures) {
    EXPECT_EQ(details()["status"].toInt(), failures);
    const Value failure = {
        {"campaign_id", at}, {"event_id", details()["event_id"]}, {"is_succ", 0}};
    EXPECT_EQ(errorCodeOf(mid::BRANNOC_GO_FORWARD, failure), 0);
  }
  EXPECT_EQ(stop(), at + 1);
  fair().load({});  // the client doesn't know about it
  play("wait 1");
}

TEST_F(FairRoadTest, ATeamThatIsHalfChosenWaits) {
  play("activity_page 1343, brannoc_main");
  const std::vector<int> before = fair().teamIDs();
  play("btn_team, heroes[1], heroes[3], close, wait 1");
  EXPECT_FALSE(isShown("changes")) << "it costs nothing to go on choosing";
  play("btn_team");
  EXPECT_EQ(fair().teamIDs(), before);
  EXPECT_EQ(text("brannoc_select_hero/count"), "Chosen: 2 of 5");
  play("heroes[4], heroes[5], heroes[6], btn_take, wait 1");
  const std::vector<int> chosen = fair().teamIDs();
  EXPECT_EQ(chosen.size(), festivalTeamSize);
  EXPECT_NE(chosen, before);
  EXPECT_TRUE(fair().lastGroupIds().empty());

  const int64_t crystals = selfPlayer().crystal;
  play("btn_team, @OK, wait 1, btn_give_up, wait 1");
  EXPECT_EQ(selfPlayer().crystal, crystals - tables::misc->brannocTeamChange);
  EXPECT_EQ(fair().teamIDs(), chosen);
}

}  // namespace
}  // namespace vyn
