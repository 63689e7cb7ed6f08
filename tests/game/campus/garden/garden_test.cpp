#include "game/campus/garden/garden.h"

#include "base/pictures/labels.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "tests/fixtures/veteran_test.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

class GardenTest : public VeteranTest {
 protected:
  static Garden& garden() { return model<Garden>(); }
  static GardenLand land(int id) { return garden().land(id); }
  static GardenLand ownLand(int id) {
    return GardenLand::from(garden().details()["field_info"][id - 1]);
  }
  static int64_t owned(int item) { return itemCount(item); }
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

TEST_F(GardenTest, APlayerAloneInTheGuildReadsThatNobodyIsThere) {
  walkTo("guild_setting.new");
  play("type name Solo, ok_btn, right, wait 2");
  walkTo("garden_friend_list");
  EXPECT_TRUE(isShown("people_empty"));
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
  EXPECT_EQ(text("land_4/state_text"), "00:00")
      << "the time that would be left, until the fertiliser is used";
  release();
  play("wait 2, land_5, hold feed_btn, wait 3");
  EXPECT_EQ(text("fertilize_num_txt"), "X0");
  release();
  play("wait 2");
  EXPECT_EQ(text("land_4/state_text"), "Ripe");
  EXPECT_EQ(land(5).fertilizeTimes, 3);
  play("land_5, feed_btn, @OK, until garden_flower_shop");
}

TEST_F(GardenTest, ABubbleClosesWhenItsFlowerIsRipe) {
  walkTo("garden");
  sleep(land(3).endTime - serverTime().getServerTime() - 4);
  play("land_3, delete_btn, wait 6");
  EXPECT_FALSE(isOpen("common_alert") || isOpen("garden_select"));
  EXPECT_EQ(text("land_3/state_text"), "Ripe");
}

TEST_F(GardenTest, AVisitorPicksOnceAndWatersButLeavesTheirOwnLandsAlone) {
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

TEST_F(GardenTest, AHarvestThatIsAnsweredDuringAVisitStaysInThePlayersGarden) {
  walkTo("garden");
  garden().tendAllLands({});
  garden().visitRandomGarden({});
  play("wait 3");
  ASSERT_FALSE(garden().isSelfGarden());
  EXPECT_TRUE(land(2).isPlanted);
  EXPECT_FALSE(ownLand(2).isPlanted);
}

// -- Replies with only the required fields

Value landWith(int flower, Value fields = Value::record()) {
  return fields.set("field_id", 1).set("status", flower ? 1 : 0).set("seed_id", flower);
}
Value gardenWith(int flower) {
  return {{"field_num", 1},   {"field_info", Value::list({landWith(flower)})},
          {"nectar", 100},    {"gold_seed", 5},
          {"steal_times", 1}, {"exchange_times", Value::record()}};
}

KeptReply toldOf(const char* name, int flower, int mid, Value reply,
                 std::function<void(Garden&)> ask, std::function<Value(const Garden&)> read,
                 Value then) {
  return {name,
          Activities::Garden,
          gardenWith(flower),
          mid,
          std::move(reply),
          [ask] { ask(model<Garden>()); },
          [read] { return read(model<Garden>()); },
          std::move(then)};
}

const KeptReply gardenReplies[] = {
    toldOf(
        "ANewLandIsOpenAndEmpty", 0, mid::GARDEN_BUY_FIELD, {{"field_num", 2}},
        [](Garden& garden) { garden.buyField(); },
        [](const Garden& garden) { return garden.land(2).isOpen(); }, true),
    toldOf(
        "Seeds", 0, mid::GARDEN_BUY_SEED, {{"gold_seed", 4}},
        [](Garden& garden) { garden.buySeed(1, 1); },
        [](const Garden& garden) { return garden.goldSeed(); }, 4),
    toldOf(
        "Planting", 0, mid::GARDEN_SEEDING, {{"field_info", landWith(2)}},
        [](Garden& garden) { garden.plant(2, 1); },
        [](const Garden& garden) { return garden.land(1).flower; }, 2),
    toldOf(
        "Fertiliser", 2, mid::GARDEN_FERTILIZE, {{"field_info", landWith(2, {{"end_time", 5}})}},
        [](Garden& garden) { garden.fertilize(1, 1, {}); },
        [](const Garden& garden) { return garden.land(1).endTime; }, 5),
    toldOf(
        "Water", 2, mid::GARDEN_WATER, {{"field_info", landWith(2, {{"thirsty_time", 6}})}},
        [](Garden& garden) { garden.water(1, {}); },
        [](const Garden& garden) { return garden.land(1).thirstyTime; }, 6),
    toldOf(
        "ALandThatIsTheReply", 2, mid::GARDEN_DUG, landWith(0),
        [](Garden& garden) { garden.dig(1); },
        [](const Garden& garden) { return garden.land(1).isPlanted; }, false),
    toldOf(
        "AHarvest", 2, mid::GARDEN_GAIN, {{"field_info", landWith(0)}, {"nectar", 130}},
        [](Garden& garden) { garden.gain(1, {}); },
        [](const Garden& garden) { return garden.nectar(); }, 130),
    toldOf(
        "Picks", 0, mid::GARDEN_BUY_STEAL, {{"steal_times", 9}},
        [](Garden& garden) { garden.buySteal(); },
        [](const Garden& garden) { return garden.stealTimes(); }, 9),
    toldOf(
        "WhatWasExchanged", 0, mid::GARDEN_EXCHANGE, {{"nectar", 60}},
        [](Garden& garden) { garden.exchange(4, 2); },
        [](const Garden& garden) {
          return Value::list({garden.nectar(), garden.exchangeTimes(4)});
        },
        Value::list({60, 2}))};
INSTANTIATE_TEST_SUITE_P(Garden, ReplyKeptTest, testing::ValuesIn(gardenReplies), nameOfKept);

struct GardenVisitTest : ActivityTest {};

TEST_F(GardenVisitTest, APickChangesTheVisitedLandAndThePlayersGoods) {
  const int64_t self = selfPlayer().playerID, host = self + 1;
  Garden& garden = model<Garden>();
  run({timed(Activities::Garden, gardenWith(0))});
  server.on(mid::GET_GARDEN_INFO, gardenWith(2).set("np_info", {{"player_id", host}}));
  garden.visit(host, {});
  server.answer();
  server.on(mid::GARDEN_GAIN, landWith(2, {{"steal_players", Value::list({self})},
                                           {"steal_times", 3},
                                           {"base_info", {{"nectar", 103}, {"steal_times", 0}}}}));
  garden.gain(1, {});
  server.answer();
  EXPECT_TRUE(garden.land(1).wasPickedBy(self));
  EXPECT_EQ(garden.nectar(), 103);
  EXPECT_EQ(garden.stealTimes(), 0);
  EXPECT_EQ(garden.details()["field_info"][0]["seed_id"], 0);
}

}  // namespace
}  // namespace vyn
