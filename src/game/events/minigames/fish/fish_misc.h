#pragma once

#include "base/tables/misc.h"

namespace vyn {

// The single numbers of the reef: what anglers use, and what bettors stake.
struct FishMisc : MiscRows {
  FishMisc() : MiscRows(*tables::misc) {}

  // Items, the simplest first
  TableList<int> rods = integers("activity_fishing_rod_item_ids");
  TableList<int> hooks = integers("activity_fishhook_item_ids");
  TableList<int> baits = integers("activity_fishing_bait_item_ids");
  int fishingCoin = integer("activity_fishing_coin_item_id");
  // What leads from each fishing level to the next.
  TableList<int> levelsExp = integers("activity_fishing_levels_exp");
  int collectionReward = integer("activity_fishing_collection_reward");  // a gift

  int silverCoin = integer("activity_fish_gambling_silver_coin");    // an item, which is staked
  int goldCoin = integer("activity_fish_gambling_gold_coin");        // an item, which is won
  int initialGold = integer("activity_fish_gambling_initial_gold");  // in each pool at first
  double commision = number("activity_fish_gambling_commision");     // a share of the pools
  int crystalToCoin = integer("activity_fish_gambling_crystal_to_coin");  // for a silver coin
};
TABLE(FishMisc, fishMisc)

}  // namespace vyn
