#include "game/campus/garden/garden.h"

#include "base/pictures/labels.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class GardenTest : public VeteranTest {
 protected:
  static constexpr int fertiliser = 50163011;
  static Garden& garden() { return model<Garden>(); }
  static GardenLand land(int id) { return garden().land(id); }
  static GardenLand ownLand(int id) {
    return GardenLand::from(garden().details()["field_info"][id - 1]);
  }
  static int64_t owned(int item) { return selfPlayer().getBackpack().getItemNumByID(item); }
};

TEST_F(GardenTest, AnUpgradeAMissionAndAHarvestAreStillThereAfterARestart) {
  walkTo("board_task_info_window.choosing");
  play(
      "send_button, wait 1, lv_up_flag, upgrade_btn, sleep 9h, wait 3, until "
      "board_task_bonus_window");
  walkTo("garden_plant");
  play("plant_btn, sleep 1h, wait 1, land_6, @OK");
  // Thirsty for half of its hour, the daisy has lost three of its twelve flowers.
  EXPECT_EQ(garden().nectar(), 2400 + 9 * 3);

  restart();
  play("home event_centre, board_btn, until building_levelup, close, history_button");
  EXPECT_EQ(text("lv_num"), "LV3");
  EXPECT_TRUE(isShown("finished[1]/win_label"));
  walkTo("garden");
  EXPECT_EQ(text("nectar_num_txt"), "2,427");
  EXPECT_FALSE(land(6).isPlanted);
}

TEST_F(GardenTest, TendingGoesOnAfterARefusal) {
  walkTo("garden");
  play("refuse GARDEN_GAIN, onekey_deal, until common_alert");
  EXPECT_TRUE(land(1).isPlanted);
  EXPECT_FALSE(land(2).isPlanted);
  std::string told;
  formatAllLabels(*WindowManager::get().getWindow("common_alert"),
                  [&](Label& label) { told += label.text(); });
  EXPECT_NE(told.find("Nectar harvested: 90. Plants watered: 1."), told.npos) << told;
}

TEST_F(GardenTest, PlantingAllHandsOutTheSeedsInOrder) {
  play("given items 50163001 2");
  walkTo("garden_plant");
  play("onekey_btn, @OK, wait 2");
  EXPECT_EQ((std::vector{land(6).flower, land(7).flower, land(8).flower}), (std::vector{1, 1, 2}));
  EXPECT_EQ(owned(50163001), 0);
}

TEST_F(GardenTest, HoldingFertilisesUntilTheSackIsEmptyOrTheFlowerRipe) {
  play("given items 50163011 9");
  walkTo("garden_select");
  play("hold feed_btn, wait 3");
  EXPECT_EQ(text("fertilize_num_txt"), "X3");
  release();
  play("wait 2, land_5, hold feed_btn, wait 3");
  EXPECT_EQ(text("fertilize_num_txt"), "X0");
  release();
  play("wait 2");
  EXPECT_EQ(text("land_4/state_text"), "Ripe");
  EXPECT_EQ(land(5).fertilizeTimes, 3);
  play("land_5, feed_btn, @OK, until garden_flower_shop");
}

TEST_F(GardenTest, AVisitorPicksOnceAndWatersButLeavesTheOwnLandsAlone) {
  walkTo("garden.visiting");
  ASSERT_FALSE(garden().isSelfGarden());
  play("land_1, @OK, land_1, land_2");
  EXPECT_FALSE(isShown("feed_bg"));
  play("water_btn, wait 2");
  EXPECT_EQ(asked(mid::GARDEN_GAIN).size(), 1u);
  EXPECT_EQ(asked(mid::GARDEN_WATER).at(0)["player_id"].integer(), garden().ownerID());
  EXPECT_EQ(text("pick_time_txt"), "9/10");
  EXPECT_GT(garden().nectar(), 2400);
  EXPECT_EQ(ownLand(2).flower, 2);
  play("add_time_btn, @OK, wait 1");
  EXPECT_EQ(text("pick_time_txt"), "10/10");
  play("garden/close, wait 1");
  EXPECT_TRUE(garden().isSelfGarden() && isOpen("garden"));
}

TEST_F(GardenTest, LandsOpenOneAfterTheOtherAndArePlantedAndCleared) {
  walkTo("garden");
  play("land_10, land_9, @OK, wait 1, land_9, plant_btn, wait 1, land_9, delete_btn, @OK, wait 1");
  EXPECT_EQ(garden().fieldNum(), 9);
  EXPECT_FALSE(land(9).isPlanted);
}

TEST_F(GardenTest, TheNectarShopKeepsItsLimitsAndItsLocks) {
  walkTo("garden_nectar_sure_exchange");
  play("hold plus, wait 3");
  release();
  EXPECT_EQ(text("count"), "10/10");
  play("ok, see_awards");
  EXPECT_EQ(text("offers[2]/limit"), "Bought 10/10");
  EXPECT_EQ(text("own_num_txt"), "900");
  EXPECT_FALSE(isShown("offers[4]/buy_btn"));
  play("sleep 7d, wait 2");
  EXPECT_TRUE(isShown("offers[4]/buy_btn"));
}

TEST_F(GardenTest, TheRankingPaysOnceWhenTheSeasonEnds) {
  walkTo("garden_rank");
  EXPECT_EQ(text("my_rank"), "3");
  play("garden_rank/close, sleep 14d, wait 3");
  EXPECT_TRUE(isShown("land_9/build_btn")) << "all plots are still there";
  play("sleep 1d, wait 3");
  std::vector<Value> letters = player()["mails"].items();
  std::erase_if(
      letters, [](const Value& letter) { return letter["title"].text() != "The garden's season"; });
  ASSERT_EQ(letters.size(), 1u);
  EXPECT_EQ(letters[0]["attach"][0]["num"].integer(), 100);
}

TEST_F(GardenTest, AHarvestThatIsAnsweredDuringAVisitStaysInTheOwnGarden) {
  walkTo("garden");
  garden().tendAllLands({});
  garden().stroll({});
  play("wait 3");
  ASSERT_FALSE(garden().isSelfGarden());
  EXPECT_TRUE(land(2).isPlanted);
  EXPECT_FALSE(ownLand(2).isPlanted);
}

}  // namespace
}  // namespace vyn
