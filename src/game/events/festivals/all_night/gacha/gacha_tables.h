#pragma once

#include "base/tables/misc.h"

namespace vyn {

// What a lantern machine holds: a row for each prize.
struct LanternPrizeTable : ConfigTable {
  enum Tier { Purple = 1, Blue = 2 };  // others are in neither list

  Column<int> itemId{this, "item_id"}, itemNum{this, "item_num"};
  Column<int> dropRate{this, "drop_rate"};
  Column<int> rareType{this, "rare_type"};

 protected:
  static std::vector<int> ofTier(const LanternPrizeTable& table, const std::vector<int>& rows,
                                 int tier) {
    std::vector<int> found;
    std::ranges::copy_if(rows, std::back_inserter(found),
                         [&](int row) { return table.rareType(row) == tier; });
    return found;
  }
};

// The dark machine has two of them, which are never empty.
struct DarkPrizeTable : LanternPrizeTable {
  std::vector<int> getPurpleIds() const { return ofTier(*this, ids(), Purple); }
  std::vector<int> getBlueIds() const { return ofTier(*this, ids(), Blue); }
};
struct ActivityPolarNightGachaTable : DarkPrizeTable {
  ActivityPolarNightGachaTable() { parse("activity_polar_night_gacha"); }
};
struct ActivityPolarNightGacha2Table : DarkPrizeTable {
  ActivityPolarNightGacha2Table() { parse("activity_polar_night_gacha2"); }
};

// The light machine goes from pool to pool. Each row is one thing in it, which is drawn once.
struct ActivityPolarNightPoolAwardTable : LanternPrizeTable {
  Column<int> dropboxId{this, "dropbox_id"};  // 1000 and the number of its pool
  Column<int> extractTimes{this, "extract_times"};
  Index<int> inBox{&dropboxId};
  ActivityPolarNightPoolAwardTable() { parse("activity_polar_night_pool_award"); }

  const std::vector<int>& prizesOf(int pool) const { return inBox(1000 + pool); }
  std::vector<int> getPurpleIds(int pool) const { return ofTier(*this, prizesOf(pool), Purple); }
  std::vector<int> getBlueIds(int pool) const { return ofTier(*this, prizesOf(pool), Blue); }
};
TABLE(ActivityPolarNightGachaTable, activityPolarNightGacha)
TABLE(ActivityPolarNightGacha2Table, activityPolarNightGacha2)
TABLE(ActivityPolarNightPoolAwardTable, activityPolarNightPoolAward)

struct NightMisc : MiscRows {
  NightMisc() : MiscRows(*tables::misc) {}

  // The light machine
  TableList<int> lightCoins = integers("activity_polar_night_pool_coin");
  int lightCost = integer("activity_polar_night_pool_cost_nums");
  int lastPool = integer("activity_polar_night_pool_last_pool");
  // All pools after the last one are like it.
  int poolLike(int pool) const { return std::min(pool, lastPool); }
  // The dark one: what a coin costs in crystals, how many are sold a day, and how many draws bring
  // a gift.
  TableList<int> darkCoins = integers("activity_polar_night_gacha_coin");
  int darkCoinPrice = integer("activity_polar_night_gacha_cost");
  int darkCoinsADay = integer("activity_polar_night_gacha_day_limit");
  int drawsForBox = integer("activity_polar_night_gacha_times");
  TableList<int> boxes = integers("activity_polar_night_gacha_item");
  TableList<int> boxes2 = integers("activity_polar_night_gacha_item2");
  bool hasSecondPool = integer("activity_polar_night_gacha_new_is_open") != 0;

  int lightCoin() const { return nth(lightCoins, 1); }
  int darkCoin() const { return nth(darkCoins, 1); }
  int boxOf(int pool) const { return nth(pool == 2 ? boxes2 : boxes, 1); }
};
TABLE(NightMisc, nightMisc)

// The prizes of the dark machine's pool 1 or 2.
inline const DarkPrizeTable& darkPrizes(int pool) {
  if (pool == 2) return *tables::activityPolarNightGacha2;
  return *tables::activityPolarNightGacha;
}

}  // namespace vyn
