#pragma once

#include "base/time/period.h"
#include "game/tasks/missions/goal_columns.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// What holds for every season, from the misc table.
struct PassSeason {
  PassSeason();

  int pointsPerLevel, missionsPerWeek, coin;
  int topLevel, loopRange;  // above the top level, its reward recurs every loopRange levels
  int levelPrice, tenLevelPrice;
  static constexpr int pack = 10;  // levels that are cheaper together
  int limitedLevels, limitedPrice, limitedTimes;
  int seniorCharge, deluxeCharge, deluxeLevel, bonusGift;
  double deluxeDiscount;

  int loopStart() const { return topLevel - loopRange; }
  int levelOf(int64_t points) const;
  // The season at that time, or else the first one.
  Period at(int64_t time) const;
  // False if the season's constants are missing.
  bool isRunning(int64_t now) const;

 private:
  Period first_;  // each further season follows at once, and is as long
};

TABLE(PassSeason, passSeason)

// The missions that earn points, a few more each week.
struct BattlePassMissionTable : ConfigTable {
  Column<int> type{this, "type"};
  Column<std::string> desc{this, "desc"};
  Column<int> count{this, "count"};
  Column<int> support1{this, "support1"}, support2{this, "support2"};
  Column<int> score{this, "score"};
  Column<std::string> jumpWindow{this, "jump_window"};
  Column<int> functionId{this, "function_id"};
  GoalColumns goal{this, "support1", "support2"};
  BattlePassMissionTable() { parse("battlepass_mission"); }

  int getItemNum() const { return static_cast<int>(size()); }
};

TABLE(BattlePassMissionTable, battlePassMission)

// What each level brings on the two tracks.
struct BattlePassRewardTable : ConfigTable {
  BattlePassRewardTable() { parse("battlepass_reward", "level"); }

  int giftId(int level) const { return gift_(rowOfLevel(level)); }
  int advGiftId(int level) const { return seniorGift_(rowOfLevel(level)); }
  int giftOfTrack(int level, bool senior) const {
    return senior ? advGiftId(level) : giftId(level);
  }
  int isImportant(int level) const { return isImportant_(rowOfLevel(level)); }
  // The one thing that stands for the level's gift; its id is 0 without one.
  Reward getItem(int level, bool senior = false) const;
  // Adds those of the levels after `from`, up to `to`, with one entry for each kind.
  void addItems(std::vector<Reward>& sums, int from, int to, bool senior) const;

 private:
  static int rowOfLevel(int level);

  Column<int> gift_{this, "common_gift"}, seniorGift_{this, "special_gift"};
  Column<int> isImportant_{this, "id_important"};
};

TABLE(BattlePassRewardTable, battlePassReward)

// What the season's coins buy. The shelves themselves come from the server, as in any shop.
struct BattlePassShopTable : ConfigTable {
  Column<int> itemId{this, "item_id"};
  Column<int> num{this, "num"};
  Column<int> limitNum{this, "limit_num"};
  Column<int> price{this, "price", -1};
  BattlePassShopTable() { parse("battlepass_shop"); }

  int getItemNum() const { return static_cast<int>(size()); }
};

TABLE(BattlePassShopTable, battlePassShop)

}  // namespace vyn
