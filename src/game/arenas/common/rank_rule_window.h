#pragma once

#include "game/ui/rewards/reward_rule_window.h"

namespace vyn {

// The rules of a ladder that pays by bands of ranks.
class RankRuleWindow : public RewardRuleWindow {
 protected:
  using RewardsOf = std::function<std::vector<Reward>(int bandID)>;

  // The player's rank, its band and what that pays.
  void addOwnBand(const Bands& bands, int rank, const RewardsOf& rewards);
  // The first bands. A title names the last rank of the band before, where addBands() names the
  // band's own first.
  void addRankBands(const Bands& bands, int ownRank, const RewardsOf& rewards, int max = 6);
  // A heading and its text, by their keys.
  void addSection(std::string_view heading, std::string_view text);
};

std::string rankBandText(const Bands& bands, int rank);
std::string rankBandTitle(const Bands& bands, int id);

}  // namespace vyn
