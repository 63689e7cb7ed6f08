#include "game/modes/dream_world/dream_world.h"

#include "engine/scene/input.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "server/deeds.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

TEST(FogGrid, ARoadGoesRoundWhatBlocksOrEndsBeforeIt) {
  // From the bottom row up: # is a wall and ! blocks.
  const std::string floor =
      "..!.."
      ".###."
      "....."
      "##!##"
      ".#...";
  const auto road = [&](GridCell to) {
    return FogGrid{5, 5}.findRoad({1, 1}, to, [&](int grid) {
      const char cell = floor[grid - 1];
      return cell == '#' ? Passage::Excluded : cell == '!' ? Passage::Blocked : Passage::Free;
    });
  };
  EXPECT_EQ(road({4, 1}).size(), 9u);
  EXPECT_EQ(road({3, 1}), (std::vector<GridCell>{{2, 1}}));
  EXPECT_EQ(road({5, 5}).back(), (GridCell{3, 3}));
  for (GridCell nowhere : {GridCell{1, 1}, {2, 2}, {1, 5}, {0, 0}})
    EXPECT_TRUE(road(nowhere).empty());
}

TEST(FogGrid, AWallHidesTheCellBehindIt) {
  EXPECT_EQ(FogGrid({5, 5}).visibleGrids({1, 1}, [](int grid) { return grid == 2; }),
            (std::vector{2, 6, 11, 7}));
}

class DreamWorldTest : public VeteranTest {
 protected:
  static int64_t owned(int item) { return itemCount(item); }
  static int eventAt(GridCell cell) {
    return model<DreamWorld>().eventAt(dreamGrid.convertPositionToNum(cell));
  }
};

TEST_F(DreamWorldTest, ANewWalkCostsATicketAndAStoryLeadsOnToItsAward) {
  walkTo("dream_world_select_mode");
  play("img_challenge, talk_out, until dream_world_explore_menu, talk_out");
  EXPECT_EQ(model<DreamWorld>().ticketNum, 2);
  EXPECT_EQ(model<DreamWorld>().mapType, 2);

  play("map_node_4_4, wait 2.5, map_node_5_4, talk_out, until alert_award");
  EXPECT_EQ(asked(mid::DREAM_WORLD_DEAL_EVENT)[0]["extra_data"]["dialogue_ids"].integers(),
            (std::vector{1010211, 1010212, 1010213}));
  EXPECT_EQ(owned(50093031), 1);
  EXPECT_EQ(tables::dreamWorldMapStoryBranchTable->choose(101031, model<DreamWorld>().mapRoles),
            101032);

  play("go_home");
  restart();
  play("home dream_world, img_start, until dream_world_explore_menu");
  EXPECT_EQ(model<DreamWorld>().baseInfo["is_going"], dreamGrid.convertPositionToNum({4, 4}));
  EXPECT_EQ(eventAt({5, 4}), 0);
}

TEST_F(DreamWorldTest, OneFingerDragsTheMapAndTwoDoNot) {
  walkTo("dream_world_select_mode");
  play("img_challenge, talk_out, until dream_world_explore_menu, talk_out");
  const Ref<Node> cell = node("map_node_4_4");
  const auto moves = [&](std::vector<int> fingers) {
    const Point before = cell->toWorld({});
    for (int finger : fingers) input().touchBegan(finger, {700, 400});
    for (int finger : fingers) input().touchMoved(finger, {600, 320});
    const bool hasMoved = cell->toWorld({}) != before;
    for (int finger : fingers) input().touchEnded(finger, {600, 320});
    return hasMoved;
  };
  EXPECT_FALSE(moves({1, 2}));
  EXPECT_TRUE(moves({1}));
}

TEST_F(DreamWorldTest, AWonFightClearsItsCellAndTheMapComesBack) {
  walkTo("dream_world_enemy_detail");
  const int64_t before = owned(50001002);
  play(
      "btn_battle, list_layer[1], button_battle, fight_out win, see_awards, until battle_win, wait "
      "1.5, btn_return");
  play("until dream_world_explore_menu");
  EXPECT_EQ(owned(50001002), before + 2);
  EXPECT_EQ(eventAt({8, 3}), 0);
  EXPECT_FALSE(isOpen("dream_world_enemy_detail"));
}

TEST_F(DreamWorldTest, AnAwakenedHeroIsReportedByItsFirstID) {
  walkTo("dream_world_enemy_detail");
  play("btn_battle, list_layer[1], list_layer[2], list_layer[3], list_layer[4], button_battle");
  play("fight_out win, see_awards, until battle_win");
  const Value team = asked(mid::DREAM_WORLD_DEAL_EVENT)[0]["extra_data"]["formation"];
  EXPECT_EQ(std::ranges::count(team, Value(10001001)), 1) << toJson(team);
  EXPECT_EQ(eventAt({8, 3}), 0);
}

TEST_F(DreamWorldTest, AfterALostFightTheEnemyIsOfferedAgain) {
  walkTo("dream_world_enemy_detail");
  play("btn_battle, list_layer[1], button_battle, fight_out lose, until battle_lose, wait 1.5");
  play("btn_return, until dream_world_enemy_detail");
  EXPECT_EQ(eventAt({8, 3}), 1);
}

TEST_F(DreamWorldTest, ADoorIsOnlyTalkedAboutAndADragIsNoTap) {
  play("given dreaming 16 4, home dream_world, img_start, map_node_18_4, wait 1.5");
  EXPECT_TRUE(isShown("hero/bubble"));
  play("wait 2");
  EXPECT_FALSE(node("hero/bubble"));

  const Point hero = node("hero")->position(), cell = node("map_node_16_4")->toWorld({});
  play("drag map_node_16_4 200 0, wait 2");
  EXPECT_EQ(node("hero")->position(), hero);
  EXPECT_NEAR(node("map_node_16_4")->toWorld({}).x, cell.x + 200, 1);
}

TEST_F(DreamWorldTest, SpentEnergyAndANewDayBringTickets) {
  player().edit("dream_world").set("tickets", 0);
  play("home dream_world, img_start");
  EXPECT_FALSE(isOpen("dream_world_select_mode"));
  play("go_home, sleep 1d, go_home, home dream_world");
  server::countDeed(player(), {.name = "spent_energy", .count = 42});
  play("go_home, home dream_world");
  EXPECT_EQ(text("left_time"), "2  (12/30 energy to the next, up to 5)");
}

TEST_F(DreamWorldTest, ABoxTappedTwiceIsDealtOnce) {
  play("given dreaming 6 3, home dream_world, img_start, map_node_6_2, map_node_6_2, wait 3");
  EXPECT_EQ(asked(mid::DREAM_WORLD_DEAL_EVENT).size(), 1u);
  EXPECT_EQ(eventAt({6, 2}), 0);
}

TEST_F(DreamWorldTest, TheLanternEndsTheWalkAndCompletesATask) {
  play("given dreaming 21 18, home dream_world, img_start, map_node_20_18, talk_out, wait 2");
  EXPECT_TRUE(isOpen("common_alert"));
  play("go_home, home dream_world");
  EXPECT_TRUE(isShown("img_start_2") && isShown("text_start") &&
              isShown("dream_world_main/red_point"));
  const int64_t before = owned(50001024);
  play("img_achievement, list_1[4]/icon_available, see_awards");
  EXPECT_EQ(owned(50001024), before + 1);
  EXPECT_TRUE(isShown("list_1[4]/icon_recieved"));
}

TEST_F(DreamWorldTest, AMapWithAMissingEventCanBeLeft) {
  play("given dreaming 6 3, home dream_world, img_start");
  model<DreamWorld>().eventIndex[dreamGrid.convertPositionToNum({6, 2}) - 1] = 9;
  play("map_node_6_2, wait 2, btn_menu_open, btn_give_up");
  play("common_alert/@OK, wait 1");
  EXPECT_FALSE(isOpen("dream_world_explore"));
  EXPECT_TRUE(isShown("text_start"));
}

TEST_F(DreamWorldTest, EveryFloorLeadsFromItsStartToItsEnd) {
  for (int floor = 1; floor <= dreamFloors; ++floor) {
    const std::vector<int>& end = tables::dreamWorldMapReplayTable->endPoint(floor);
    const int goal = dreamGrid.convertPositionToNum({end[0], end[1]});
    const auto cell = [&](int grid) { return tables::dreamWorldMapTable->cellAt(floor, grid); };
    EXPECT_FALSE(tables::dreamWorldMapCellTable->events(cell(goal)).empty());
    EXPECT_TRUE(dreamGrid.canReach(
        dreamGrid.convertPositionToNum(tables::dreamWorldMapReplayTable->placeOf(floor, 1)), goal,
        [&](int grid) { return tables::dreamWorldMapCellTable->passage(cell(grid), false); }));
  }
}

TEST_F(DreamWorldTest, TheEntranceKnowsOfANewDaysTicketAndOfAWalkThatBeganUnnoticed) {
  player().edit("dream_world").set("tickets", 0);
  walkTo("dream_world_main");
  const std::string without = text("left_time");
  play("sleep 1d, wait 16");
  EXPECT_NE(text("left_time"), without);
  play("img_start, lose_reply START_DREAM_WORLD_EXPLORE, img_story, talk_out");
  play("until common_alert, common_alert/left, wait 1");
  EXPECT_TRUE(isShown("text_continue"));
}

}  // namespace
}  // namespace vyn
