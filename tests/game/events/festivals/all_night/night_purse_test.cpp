#include <gtest/gtest.h>

#include <map>

#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/activities/centre/activities_table.h"
#include "game/events/festivals/all_night/boss/boss_tables.h"
#include "game/events/festivals/all_night/gacha/lantern_machine.h"
#include "game/events/festivals/all_night/map/night_map.h"
#include "game/ui/rewards/reward.h"
#include "names/Activities.h"
#include "tests/game/events/festivals/all_night/night_items.h"

namespace vyn {
namespace {

constexpr int days = 7;

struct NightPurse : testing::Test {
  NightPurse() { engine::files().setSearchFolders({engine::contentFolder()}); }
  void add(const Reward& reward, int64_t times = 1) { all[reward.id] += reward.count * times; }
  void addLantern(int number) {
    const ActivityPolarNightPoolAwardTable& prizes = *tables::activityPolarNightPoolAward;
    for (int row : prizes.prizesOf(number)) add({prizes.itemId(row), prizes.itemNum(row)});
  }
  void addMap() {
    const int parcel = tables::activities->dailyGift(Activities::AllNight);
    for (const Reward& part : rewardsOfGift(parcel)) add(part, days);
    for (int place : tables::allNightCampaign->ids()) {
      for (int i = 0; int item : tables::allNightCampaign->firstDisplay(place)) {
        add({item, nth(tables::allNightCampaign->firstNumber(place), ++i)});
      }
    }
    const ActivityAllNightStarBonusTable& stars = *tables::allNightCampaignStarBonus;
    for (int bonus : stars.ids()) {
      for (int i = 0; int item : stars.awardIDs(bonus)) {
        add({item, nth(stars.awardNums(bonus), ++i)});
      }
    }
  }
  std::map<int, int64_t> all;
};

// The guests of the night, who share the purse of a large event, give 120 crystals, 100,000 gold
// and 20 pieces at most.
TEST_F(NightPurse, MapAndLanternsLeaveEnoughForTheGuests) {
  addMap();
  for (int lantern = 1; lantern < tables::nightMisc->lastPool; ++lantern) addLantern(lantern);
  EXPECT_LE(all[-1], 250 - 120) << "crystals";
  EXPECT_LE(all[-2], 350'000 - 100'000) << "gold";
  EXPECT_LE(all[50020020], 60 - 20) << "pieces";
  EXPECT_LE(all[50001002], 155) << "cocoas";
  EXPECT_LE(all[50001013], 45) << "sweep tickets";
  EXPECT_LE(all[50001024], 2) << "summon tickets";
}

TEST_F(NightPurse, TheGuestsGiveNoMoreThanIsLeftForThem) {
  const AllNightBossMissionTable& missions = *tables::activityPolarNightBossMission;
  std::vector<int> gifts{tables::activityPolarNightBossRule->gift(1)};
  for (int mission : missions.ids()) gifts.push_back(missions.gift(mission));
  for (int gift : gifts) {
    for (const Reward& part : rewardsOfGift(gift)) add(part);
  }
  EXPECT_LE(all[-1], 120) << "crystals";
  EXPECT_LE(all[-2], 100'000) << "gold";
  EXPECT_LE(all[50020020], 20) << "pieces";
  EXPECT_EQ(all.size(), 3u) << "nothing else";
}

// Ten places a day, besides what comes once: that empties the three lanterns with valuable prizes,
// and hardly more.
TEST_F(NightPurse, OrdinaryPlayPaysForTheLanterns) {
  addMap();
  constexpr double coinsAFight = 3.5;
  const double turns =
      (static_cast<double>(all[moonCoin]) + 10 * days * coinsAFight) / tables::nightMisc->lightCost;
  EXPECT_GE(turns, 36);
  EXPECT_LE(turns, 36 + 36);
}

// The last lantern is filled again and again: seeds, scraps and plain cocoa.
TEST_F(NightPurse, NothingOfWorthCanBeHadWithoutEnd) {
  addLantern(tables::nightMisc->lastPool);
  for (const auto& [item, count] : all) {
    EXPECT_TRUE(item / 1000 == 50163 || item / 1000 == 50160 || item == 50001001) << item;
  }
}

// Prizes are told apart only by their kind, so each kind is in one tier only.
TEST_F(NightPurse, TheBallShowsTheTierOfEachPrize) {
  const auto expectBalls = [](const LanternPrizeTable& table, const std::vector<int>& purple,
                              const std::vector<int>& blue) {
    const auto ball = [&](int row) {
      const std::string& money = tables::asset->backendName(table.itemId(row));
      Value award{{"table_id", table.itemId(row)}, {"item_num", table.itemNum(row)}};
      if (!money.empty()) award.set("table_id", -1).set("type", money);
      return ballFor(Value::list({award}), table, purple);
    };
    for (int row : purple) EXPECT_EQ(ball(row), row == purple.front() ? "fenqiu" : "ziqiu") << row;
    for (int row : blue) EXPECT_EQ(ball(row), "lanqiu") << row;
  };
  const ActivityPolarNightPoolAwardTable& light = *tables::activityPolarNightPoolAward;
  for (int lantern = 1; lantern <= tables::nightMisc->lastPool; ++lantern) {
    expectBalls(light, light.getPurpleIds(lantern), light.getBlueIds(lantern));
  }
  for (int pool : {1, 2}) {
    expectBalls(darkPrizes(pool), darkPrizes(pool).getPurpleIds(), darkPrizes(pool).getBlueIds());
  }
}

// Buying all coins of the dark machine brings at most as much again as the event gives.
TEST_F(NightPurse, CrystalsNoMoreThanDoubleTheNight) {
  const NightMisc& misc = *tables::nightMisc;
  const double turns = days * misc.darkCoinsADay;
  for (int pool : {1, 2}) {
    const DarkPrizeTable& table = darkPrizes(pool);
    std::map<int, double> won;
    double weights = 0;
    for (int row : table.ids()) weights += table.dropRate(row);
    for (int row : table.ids()) {
      won[table.itemId(row)] += turns * table.itemNum(row) * table.dropRate(row) / weights;
    }
    for (const Reward& part : rewardsOfGift(misc.boxOf(pool))) {
      won[part.id] += turns / misc.drawsForBox * static_cast<double>(part.count);
    }
    EXPECT_EQ(won[-1], 0) << "crystals";
    EXPECT_LE(won[-2], 350'000) << "gold";
    EXPECT_LE(won[50020020], 60) << "pieces";
    EXPECT_LE(won[50001002], 155) << "cocoas";
    EXPECT_LE(won[50001013], 45) << "sweep tickets";
  }
}

// Neither machine's coins pay for themselves by way of the other.
TEST_F(NightPurse, NoWayLeadsInACircle) {
  for (int lantern = 1; lantern <= tables::nightMisc->lastPool; ++lantern) addLantern(lantern);
  EXPECT_EQ(all[moonCoin], 0);
  for (int pool : {1, 2}) {
    const DarkPrizeTable& table = darkPrizes(pool);
    double coins = 0, weights = 0;
    for (int row : table.ids()) {
      EXPECT_NE(table.itemId(row), nightCoin);
      weights += table.dropRate(row);
      if (table.itemId(row) == moonCoin) coins += 1.0 * table.itemNum(row) * table.dropRate(row);
    }
    EXPECT_LT(coins / weights, tables::nightMisc->lightCost / 2.) << pool;
  }
}

}  // namespace
}  // namespace vyn
