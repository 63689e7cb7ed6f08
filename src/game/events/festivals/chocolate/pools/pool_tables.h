#pragma once

#include "base/data/config_table.h"
#include "game/activities/draws/prize_pool.h"

namespace vyn {

// The pools of the feast. They are numbered without end, and all after the last row are like it.
struct ActivityChocolatePoolTable : ConfigTable {
  Column<int> awardId{this, "award_id"};       // the dropbox of its prizes
  Column<bool> isSpecial{this, "is_special"};  // its first prize is the grand one
  ActivityChocolatePoolTable() { parse("activity_chocolate_pool"); }
};
TABLE(ActivityChocolatePoolTable, activityChocolatePool)

// What is in them.
struct ActivityChocolatePoolAwardTable : ConfigTable {
  Column<int> dropboxId{this, "dropbox_id"};
  Column<int> itemId{this, "item_id"}, itemNum{this, "item_num"};
  Column<int> dropRate{this, "drop_rate"};          // its weight while some of it is left
  Column<int> extractTimes{this, "extract_times"};  // how often it is in a full pool
  Index<int> inBox{&dropboxId};
  ActivityChocolatePoolAwardTable() { parse("activity_chocolate_pool_award"); }
};
TABLE(ActivityChocolatePoolAwardTable, activityChocolatePoolAward)

constexpr int lastOwnPool = 10;
constexpr int maxDraws = 10;  // at once

// The prizes of a pool, by their rows.
inline const std::vector<int>& prizesOfPool(int pool) {
  const int row = std::min(pool, lastOwnPool);
  return tables::activityChocolatePoolAward->inBox(tables::activityChocolatePool->awardId(row));
}
inline bool hasGrandPrize(int pool) {
  return tables::activityChocolatePool->isSpecial(std::min(pool, lastOwnPool));
}
// What is drawn from it; `drawn` is the record's drop_info.
inline PrizePool drawsOf(int pool) {
  const ActivityChocolatePoolAwardTable& table = *tables::activityChocolatePoolAward;
  PrizePool draws;
  for (int prize : prizesOfPool(pool)) {
    draws.prizes.push_back({prize, 1.0 * table.dropRate(prize), table.extractTimes(prize)});
  }
  return draws;
}

// One that nothing was drawn from, as the details keep it.
inline Value fullPool(int pool) {
  return {{"base_info", {{"pool_id", pool}, {"go_next", 0}, {"is_dry", 0}, {"get_special", 0}}},
          {"drop_info", Value::record()}};
}

// Whether the way from this pool to the next one takes a reset item.
inline bool needsReset(int pool) { return pool >= lastOwnPool; }

}  // namespace vyn
