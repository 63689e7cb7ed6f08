#pragma once

#include "game/events/minigames/fish/fish_misc.h"

namespace vyn {

// What anglers can buy. Its rows are numbered from 1 on without a gap.
struct ActivityFishShopTable : ConfigTable {
  static constexpr int maxAtOnce = 999;
  Column<int> itemID{this, "item_id"};
  Column<int> buyLimit{this, "buy_limit", -1};      // below 0 there is none
  Column<int> dailyRefresh{this, "daily_refresh"};  // 1: the limit is per day
  Column<int> costType{this, "cost_type", 1};       // 1 gold, 2 crystals, else fishing coins
  Column<int> needItem{this, "need_item"};          // without it the row isn't on offer
  Column<int> needLev{this, "need_lev", 1};         // of fishing
  Column<int> price{this, "price", -1};
  ActivityFishShopTable() { parse("activity_fish_shop"); }

  int getItemNum() const;
  bool isLimited(int row) const { return buyLimit(row) >= 0; }
  bool isForCoins(int row) const { return costType(row) != 1 && costType(row) != 2; }
};
TABLE(ActivityFishShopTable, activityFishingShop)

// A kind of gear. The player's choice is a place in its list of items, from 1.
struct FishingGear {
  const char *button, *field;  // of the window, and of the player's record
  int changeMid;
  const std::vector<int>& (*items)();
  bool isUsedUp;  // else owning one is enough

  static const FishingGear rod, hook, bait;
  int item(int64_t place) const;  // 0 for a place that isn't there
  bool isEverybodys(int64_t place) const { return place == 1 && !isUsedUp; }
};

struct FishingLevel {
  int lev = 1;
  int64_t exp = 0;   // on the way to the next
  int64_t need = 0;  // 0 on the last one
};
FishingLevel fishingLevel(int64_t exp);

// How many of the fish in a book of catches were caught. It may list the others, too.
int caughtKinds(const Value& collect);
bool isBookDue(const Value& details);  // it is full, and its gift waits
// What a landed fish changes in the event's details.
void countCatch(Value& details, int fish, double weight);

}  // namespace vyn
