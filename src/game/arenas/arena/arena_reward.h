#pragma once

#include "base/data/bands.h"

namespace vyn {

struct Reward;

// What a ladder pays each day, by bands of ranks.
struct DailyPrizeTable : ConfigTable {
  Column<int> range{this, "range"};  // the band's worst rank
  Column<int> dailyCrystal{this, "daily_diamond"};
  Column<int> dailyMana{this, "daily_mana"};
  Column<int> dailyArenaCoin;  // of the ladder's own kind
  Column<std::vector<int>> dailyItem{this, "daily_item"};
  Column<std::vector<int>> dailyItemNum{this, "daily_item_num"};
  Bands bands{&range};
  explicit DailyPrizeTable(const char* coinColumn = "daily_arena_coin",
                           const char* coin = "arena_coin")
      : dailyArenaCoin{this, coinColumn}, coin_(coin) {}

  int getID(int rank) const { return bands.getID(rank); }  // 0 below the last band
  std::vector<int> getRangeTable() const;
  std::vector<Reward> dailyRewards(int id) const;  // all of the above, money first

 private:
  const char* const coin_;  // the servers' word for the ladder's own money
};

// The ordinary arena also pays once for every rank that is climbed.
struct ArenaRewardTable : DailyPrizeTable {
  ArenaRewardTable() { parse("arena_reward"); }

  double rankRewardCrystal(int id) const;
  // The crystals of a climb, at least 1. Ranks below the last band count at its rate.
  int climbReward(int oldRank, int newRank) const;

 private:
  Column<double> rate_{this, "rank_reward_diamond"};
  Column<double> changedRate_{this, "rank_reward_diamond_new"};
};
TABLE(ArenaRewardTable, arenaReward)

struct ArenaModeRewardTable : DailyPrizeTable {
  ArenaModeRewardTable() { parse("arena_mode_reward"); }
};
TABLE(ArenaModeRewardTable, arenaModeReward)

}  // namespace vyn
