#include "game/state/progress/story_data.h"

#include <gmock/gmock.h>

#include "names/GuideStoryType.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {
using testing::ElementsAre;
using Step = GuideStoryType;

class StoryDataTest : public PlayedGame {
 protected:
  StoryDataTest() { world.player.set("guide_id", Step::GUIDE_START); }
  StoryData& story() { return StoryData::get(); }
};

TEST_F(StoryDataTest, GoesBackOnlyByForce) {
  world.player.set("story_id", 0).set("story_state", 0);
  logIn();
  story().setGuideID(Step::GUIDE_EQUIP_TWO);
  story().setGuideID(Step::GUIDE_EQUIP_START);
  EXPECT_EQ(story().getGuideID(), Step::GUIDE_EQUIP_TWO);
  story().setGuideID(Step::GUIDE_EQUIP_START, true);
  EXPECT_EQ(story().getGuideID(), Step::GUIDE_EQUIP_START);

  struct {
    int id, state, newID, newState;
  } steps[] = {{2, 1, 2, 1}, {2, 0, 2, 1}, {2, 3, 2, 3}, {1, 9, 2, 3}, {3, 0, 3, 0}};
  for (auto [id, state, newID, newState] : steps) {
    story().setStoryID(id, state);
    EXPECT_EQ(story().getStoryID(), newID);
    EXPECT_EQ(story().getStoryState(), newState);
  }
  story().persist(Step::GUIDE_CAMPAIGN_START);
  passTime(0.1);
  EXPECT_EQ(world.player["story_id"], Value(3));
  EXPECT_EQ(world.player["guide_id"], Value(Step::GUIDE_CAMPAIGN_START));
}

TEST_F(StoryDataTest, LeadsThroughTheFirstFights) {
  struct {
    int guide, stage;
    bool leads;
  } cases[] = {{Step::GUIDE_ID_HERO_QIANGHUA - 1, 0, true},
               {Step::GUIDE_ID_HERO_QIANGHUA, 0, false},
               {Step::GUIDE_ID_HERO_QIANGHUA, StoryData::SECOND_STAGE, false},
               {Step::GUIDE_ID_HERO_QIANGHUA, StoryData::FIRST_MAP_LAST_STAGE, true},
               {Step::GUIDE_ID_SET_DEFENSE, StoryData::FIRST_MAP_LAST_STAGE, false}};
  for (auto [guide, stage, leads] : cases) {
    story().setGuideID(guide, true);
    story().setStageID(stage);
    EXPECT_EQ(story().isDuaringGuide(), leads) << guide << " " << stage;
  }
}

TEST_F(StoryDataTest, ResumesAtTheLaterOfServerAndDevice) {
  logIn();
  story().setGuideID(Step::GUIDE_EQUIP_TWO);
  story().setFuncIDs({8, 20, 31});
  story().removeFuncID(20);
  story().persist();
  auto startAgain = [](int guideOfServer) {
    db::init();
    auto next = make<StoryData>();
    next->onDataFromBackend({{"guide_id", guideOfServer}});
    next->updateDataFromStorage();
    return next;
  };
  EXPECT_EQ(startAgain(Step::GUIDE_START)->getGuideID(), Step::GUIDE_EQUIP_TWO);
  EXPECT_THAT(startAgain(Step::GUIDE_START)->getFuncIDs(), ElementsAre(8, 31));
  EXPECT_EQ(startAgain(Step::GUIDE_END)->getGuideID(), Step::GUIDE_END);
  db::clearGameData();  // another player
  EXPECT_EQ(startAgain(Step::GUIDE_START)->getGuideID(), Step::GUIDE_START);
}

}  // namespace
}  // namespace vyn
