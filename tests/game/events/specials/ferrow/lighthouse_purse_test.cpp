#include <gtest/gtest.h>

#include <map>

#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/event_calendar_table.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/small_house.h"
#include "game/ui/rewards/reward.h"
#include "names/Activities.h"

namespace vyn {
namespace {

struct LighthousePurse : testing::Test {
  LighthousePurse() { engine::files().setSearchFolders({engine::contentFolder()}); }
  void add(int gift, double times = 1) {
    for (const Reward& part : rewardsOfGift(gift)) {
      all[part.id] += times * static_cast<double>(part.count);
    }
  }
  void addKeys(int chest) {
    const PrizePool pool = ferrow::prizesOf(chest);
    const std::vector<double> chances = pool.averageChances();
    const double keys = all[ferrow::keyOf(chest)];
    for (size_t i = 0; i < pool.prizes.size(); ++i) {
      const int row = pool.prizes[i].id;
      for (int item : tables::ferrowBox->itemID(chest, row)) {
        all[item] += keys * chances[i] * tables::ferrowBox->itemNum(chest, row);
      }
    }
  }
  std::map<int, double> all;
};

// A player who is the first of all, and buys whatever the house sells.
TEST_F(LighthousePurse, NobodyGetsMoreThanALargeEventMayGive) {
  const int days = tables::eventCalendar->days(Activities::FerrowFestival);
  add(tables::activities->dailyGift(Activities::FerrowFestival), days);
  for (int event : tables::ferrowEvent->ids()) add(tables::ferrowEvent->firstGift(event));
  for (int mark : tables::ferrowBossDamage->ids()) add(tables::ferrowBossDamage->gift(mark));
  add(tables::ferrowBossRank->gift(1));
  const double notes =
      1.0 * ferrow::notesADay * days / static_cast<double>(tables::ferrowNote->size());
  for (int note : tables::ferrowNote->ids()) add(nth(tables::ferrowNote->gift(note), 1), notes);
  for (int row : tables::ferrowShopItem->ids()) {
    add(tables::ferrowShopItem->giftID(row), tables::ferrowShopItem->buyLimit(row));
  }
  addKeys(FerrowBoxType::WHITE);
  addKeys(FerrowBoxType::BLACK);

  EXPECT_LE(all[-1], 250) << "crystals";
  EXPECT_LE(all[-2], 350'000) << "gold";
  EXPECT_LE(all[50020018], 60) << "pieces";
  EXPECT_LE(all[50001002], 155) << "cocoas";
  EXPECT_LE(all[50001013], 45) << "sweep tickets";
}

}  // namespace
}  // namespace vyn
