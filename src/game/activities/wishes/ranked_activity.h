#pragma once

#include "base/data/bands.h"
#include "base/registered.h"
#include "base/requests/done.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// An activity that ranks its players. At its end the ranks bring prizes by mail. Its page has two
// entries for that:
//
//   .entries = {{.text = "ACTIVITY_RANKS", .feature = "activity_ranks"},
//               {.text = "ACTIVITY_PRIZES", .feature = "activity_prizes"}}
//
// Besides the score, its details have self_rank and rank_info, the first players.
struct RankedActivity {
  int id;
  const char* score;        // where the details count it: "base_info.wish_times"
  const char* scoreTitle;   // the key of a translation
  int64_t best, middle;     // final scores of the first and of the middle rank
  const Bands& (*bands)();  // of ranks
  std::vector<Reward> (*prize)(int band);
  // Loads the ranks, if they come with a separate message.
  void (*load)(const Done& loaded) = nullptr;

  static const RankedActivity& of(int activity);
};

struct RankRewardTable;
std::vector<Reward> prizeOf(const RankRewardTable& table, int band);

}  // namespace vyn
