#include "game/state/progress/world_map.h"

#include "base/time/server_time.h"
#include "game/modes/dungeon/dungeon.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/story_data.h"
#include "names/InstanceType.h"
#include "names/event.h"
#include "names/mid.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class WorldMapTest : public GameTest {
 protected:
  WorldMap& map = model<WorldMap>();
  static void endBattle(int type, int stage, bool won = true) {
    dispatchEvent(event::BATTLE_ENDED,
                  {{"instance_type", type}, {"instance_id", stage}, {"is_win", won}});
  }
  static Value starred(Value id, int star) { return {{"campaign_id", id}, {"star", star}}; }
};

TEST_F(WorldMapTest, RepliesReplaceOnlyTheStagesThatTheyName) {
  server.on(mid::LOAD_WORLD_MAP,
            {{"normal", Value::list({starred(1, 3), starred("x", 1)})},
             {"super", Value::list({starred(2, 1).set("daily_limit", 1)})},
             {"chapter_events", Value::list({{{"chapter_id", 1}, {"left_times", 2}}})},
             {"chapter_info", {{"normal_stars", 3}}}});
  map.loadWorldMap();
  passTime(1);
  EXPECT_EQ(map.worldMaps.size(), 2u);
  EXPECT_EQ(map.triesLeft(2), 1);
  EXPECT_FALSE(map.chapterEvents[1].is_new);

  server.on(mid::LOAD_WORLD_MAP, {{"super", Value::list()}});
  dispatchEvent(event::NEW_DAY);
  map.loadWorldMap();
  passTime(1);
  EXPECT_EQ(map.triesLeft(2), 1);
  EXPECT_EQ(map.normal_stars, 3);

  map.applyTrialInfos({{"trial_info",
                        {{"trials", Value::list({{{"id", 40}, {"left_times", 2}}})},
                         {"campaigns", Value::list({starred(2, 2)})}}}});
  EXPECT_EQ(map.trialInfos[40].leftTimes, 2);
  EXPECT_EQ(map.starOf(2), 2);
  EXPECT_FALSE(map.worldMaps[2].dailyLimit);
}

TEST_F(WorldMapTest, AResultSaysWhatItHasOpened) {
  const Value reply{
      {"campaigns",
       Value::list(
           {starred(1, 0), starred(2, 0), starred(3, 0), starred(4, 3), {{"campaign_id", 5}}})},
      {"chapter_event", {{"chapter_id", 3}}}};
  map.applyResult(reply, 1);
  EXPECT_EQ(std::pair(map.oldCampaignId, map.newOpenCampaignId), std::pair(1, 3));
  EXPECT_TRUE(map.chapterEvents[3].is_new);
  map.handleChapterEvent(reply);
  EXPECT_FALSE(map.chapterEvents[3].is_new);
  EXPECT_EQ(getMissionGoIDs({3, 4, 5}), 4);
  EXPECT_EQ(getMissionGoIDs({2, 3}), 2);
}

TEST_F(WorldMapTest, WonStagesMoveAMapOnAndNeverBack) {
  StoryData& story = StoryData::get();
  endBattle(InstanceType::INSTANCE, 325001);
  EXPECT_EQ(map.getLastOpenStage(325000), 0);
  map.worldMaps[325000] = {};
  endBattle(InstanceType::INSTANCE, 325003);
  endBattle(InstanceType::INSTANCE, 325002);
  endBattle(InstanceType::INSTANCE, 325004, false);
  endBattle(InstanceType::DUNGEON, 325004);
  EXPECT_EQ(map.getLastOpenStage(325000), 325004);
  EXPECT_EQ(map.worldMaps[325000].passed_stage_id, 325003);
  EXPECT_EQ(story.getStageID(), 325003);
}

TEST_F(WorldMapTest, ADungeonIsLoadedAgainAfterAFailureAndFollowsItsWins) {
  Dungeon& dungeon = model<Dungeon>();
  server.on(mid::LOAD_DUNGEON, {{"error_code", 7}});
  dungeon.load(false);
  passTime(1);
  server.on(mid::LOAD_DUNGEON,
            {{"list", Value::list({{{"table_id", 325000},
                                    {"start_time", serverTime().getServerTime() + 90000}}})}});
  dungeon.load(false);
  passTime(1);
  DungeonItem* cellar = dungeon.getDungeonItemByID(325000);
  ASSERT_TRUE(cellar);
  EXPECT_TRUE(dungeon.getOpenDungeonItems().empty());
  EXPECT_EQ(cellar->getNextOpenDay(), 2);
  EXPECT_EQ(cellar->getStageIdx(325002), 2);
  EXPECT_EQ(cellar->getDropInfo().at(1).desc, "Purses\nat the end");

  for (int stage : {325004, 325002}) endBattle(InstanceType::DUNGEON, stage);
  EXPECT_EQ(cellar->getPassedStageID(), 325004);
  EXPECT_EQ(cellar->getCurrentStageID(), 325004);
}

TEST_F(WorldMapTest, TheTablesReturnTheirDefaultsAndTheChainOfMaps) {
  EXPECT_EQ(tables::campaign->campaignType(7), 0);
  EXPECT_EQ(tables::campaign->getFloor(101001), 1);
  EXPECT_FALSE(tables::campaign->icon(7));
  EXPECT_EQ(tables::campaign->openLevByChapter(2), tables::campaign->openLv(102001));
  EXPECT_EQ(tables::map->instances(), (std::vector{101000, 102000, 103000}));
  EXPECT_FALSE(tables::map->instanceAtIdx(4));
  EXPECT_EQ(tables::map->dropHero(325000).at(0).level, 5);
  EXPECT_FALSE(tables::map->dropHero(325000).at(1).level);
}

}  // namespace
}  // namespace vyn
