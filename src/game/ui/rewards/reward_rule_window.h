#pragma once

#include "base/data/bands.h"
#include "base/windows/rule_window.h"
#include "game/ui/rewards/reward_row.h"

namespace vyn {

// "Rank 4", or "Ranks 4 to 10".
std::string rankTitle(int first, int last);

// Rules that also show the rewards:
//
//   class ArenaRuleWindow : public RewardRuleWindow {
//     void layout(const Value& params) override {
//       const Bands& bands = tables::arenaReward->bands;
//       const int rank = params["rank"].toInt();
//       addOwnRank(rankTitle(rank, rank), dailyRewards(bands.getID(rank)));
//       RuleWindow::layout(params);
//       addBands(bands, dailyRewards, {.max = 6, .ownRank = rank});
//     }
//   };
class RewardRuleWindow : public RuleWindow {
 protected:
  struct BandRows {
    int max = 0;                                    // how many rows, then "……"; 0 shows all
    int ownRank = 0;                                // its row stands out
    std::function<std::string(int id)> title = {};  // in place of rankTitle() of the band's range
  };

  // The player's own rank and its rewards, set apart from what follows.
  void addOwnRank(std::string_view text, const std::vector<Reward>& rewards);
  // A row for each band, with the rewards of its id.
  void addBands(const Bands& bands, const std::function<std::vector<Reward>(int id)>& rewards,
                const BandRows& rows);
  // The usual table of prizes: `bands`, and the `gift` of each.
  template <class Table>
  void addRankGifts(const Table& table, int ownRank = 0) {
    addBands(table.bands, [&table](int id) { return rewardsOfGift(table.gift(id)); },
             {.ownRank = ownRank});
  }
  // One row: a title at the left, if there is one, and the rewards beside it. There is room for
  // more at its right end.
  Node& addRewards(std::string_view title, const std::vector<Reward>& rewards, bool isOwn = false);
};

}  // namespace vyn
