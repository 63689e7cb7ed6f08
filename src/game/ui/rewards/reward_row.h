#pragma once

#include "game/ui/rewards/reward.h"

namespace vyn {

// Icons with their numbers side by side, each of which explains itself while held:
//
//   showRewards(*node("gifts"), rewardsOfGift(gift), {.align = 0});
struct RewardRow {
  float icon = 0;                   // 0: as high as the container
  float gap = -1;                   // below 0: a quarter of an icon
  float align = 0.5f;               // 0 begins at the left edge, 1 ends at the right one
  bool countsBeside = false;        // "x3" follows the icon, in place of the number on it
  std::string countStyle = "body";  // of those
  bool hasTips = true;
};
// Replaces the container's contents. A row that is too long for it shrinks. The icons are named
// "reward_1", "reward_2" and so on.
void showRewards(Node& container, const std::vector<Reward>& rewards, const RewardRow& look = {});

}  // namespace vyn
