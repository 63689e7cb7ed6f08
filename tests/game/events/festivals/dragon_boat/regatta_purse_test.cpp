#include <gtest/gtest.h>

#include <map>

#include "base/tables/gift.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/event_calendar_table.h"
#include "game/events/festivals/dragon_boat/common/boat_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/veteran.h"
#include "tests/fixtures/server_alone.h"

namespace server {
namespace {

using vyn::Activities;
using vyn::mid;
namespace tables = vyn::tables;

constexpr int days = 7, races = 2;
constexpr int crystals = -1, gold = -2, chest = 50175001;

using RegattaPurseTest = ServerAlone;

TEST_F(RegattaPurseTest, TheFastestOfAllGetsNoMoreThanALargeEventMayGive) {
  std::map<int, int64_t> given;
  int64_t energy = 0;
  const auto add = [&](int gift, int count) {
    given[gold] += tables::gift->mana(gift) * count;
    given[crystals] += tables::gift->crystal(gift) * count;
    energy += tables::gift->energy(gift) * count;
  };
  add(tables::activities->dailyGift(Activities::DragonBoat), days);
  add(tables::misc->getValue("dragonboat_race_gifts").integers().front(), days * races);
  add(vyn::championGift, days);
  const auto& prizes = *tables::activityDragonReward;
  for (size_t i = 0; i < prizes.item(1).size(); ++i)
    given[prizes.item(1)[i]] += prizes.itemNum(1)[i];
  EXPECT_TRUE(given[gold] <= 350'000 && given[gold] > 250'000) << given[gold];
  EXPECT_LE(given[crystals], 250);
  EXPECT_LE(energy, 60);
  EXPECT_LE(given[chest], 3) << "of 20 pieces each";
  EXPECT_EQ(given.size(), 3u) << "nothing else";
}

TEST_F(RegattaPurseTest, MoonlightGivesNoMoreEither) {
  std::map<int, int64_t> given;
  const int daily = tables::activities->dailyGift(Activities::DragonBoat2017);
  const int nights = tables::eventCalendar->days(Activities::DragonBoat2017);
  given[gold] += int64_t{tables::gift->mana(daily)} * nights;
  const auto& prizes = *tables::activityDragonshipReward;
  for (size_t i = 0; i < prizes.item(1).size(); ++i)
    given[prizes.item(1)[i]] += prizes.itemNum(1)[i];
  const auto& shop = *tables::activityDragonshipShop;
  for (int row : shop.ids()) {
    given[shop.itemId(row)] += int64_t{shop.itemNum(row)} * shop.buyLimit(row);
  }
  constexpr int summons = 50001024, vesper = 50020020;
  EXPECT_TRUE(given[gold] <= 350'000 && given[gold] > 250'000) << given[gold];
  EXPECT_LE(given[crystals], 250);
  EXPECT_LE(tables::gift->energy(daily) * nights, 60);
  EXPECT_LE(20 * given[chest] + given[vesper], 60) << "pieces";
  EXPECT_LE(given[summons], 2);
}

TEST_F(RegattaPurseTest, TheFastestOfEachDayIsItsChampion) {
  prepare(world, "event", Value::list({Activities::DragonBoat}));
  ask(mid::DRAGON_BOAT_LOAD_INFO);
  for (int day = 0; day < days; ++day) {
    const double seconds = day == 3 ? 60 : 21.9;
    ask(mid::DRAGON_BOAT_START, {{"boat_id", 1}});
    world.moveClock(100);
    ask(mid::DRAGON_BOAT_END_BOAT, {{"cost_time", seconds},
                                    {"partners", world.player["heros"][0]["partner_id"].text()},
                                    {"boat_id", 1}});
    world.moveClock(86'300);
    world.passTime();
  }
  int letters = 0;
  for (const Value& mail : world.player["mails"]) {
    letters += mail["title"].text() == "Lantern Regatta";
  }
  EXPECT_EQ(letters, days - 1 + 1) << "one for each of six days, and one for the whole regatta";
}

}  // namespace
}  // namespace server
