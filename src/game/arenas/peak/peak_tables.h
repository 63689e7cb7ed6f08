#pragma once

#include "game/arenas/arena/arena_reward.h"

// The levels of the peak arena, and what its ranks bring.
namespace vyn {

constexpr int peakFunction = 76;   // its row of the function table
constexpr int peakCoinIcon = -46;  // its row of the asset table

struct PeakArenaRankTable : ConfigTable {
  enum Type { ByRank = 1, ByPoints = 2 };

  Column<std::string> name{this, "rank_name"};
  Column<int> type{this, "rank_type"};
  // For a level by rank: the rank from which a player plays for promotion. For one by points: the
  // points that a newcomer begins with.
  Column<int> score{this, "rank_bound"};
  Column<int> teamNum{this, "team_num"};
  Column<int> teamHide{this, "team_hide"};  // how many of an opponent's last teams are hidden
  Column<int> coolTime{this, "cool_time"};
  Column<int> challengeNum{this, "challenge_num"};  // a day
  Column<int> matchNum{this, "match_num"};          // for promotion, of which most must be won
  PeakArenaRankTable() { parse("legend_arena_rank"); }

  int winsNeeded(int level) const { return matchNum(level) / 2 + 1; }
};
TABLE(PeakArenaRankTable, peakArenaRank)

// Each day, by the rank in the region.
struct PeakArenaRewardTable : DailyPrizeTable {
  PeakArenaRewardTable() : DailyPrizeTable("daily_top_coin", "top_coin") { parse("legend_reward"); }
};
TABLE(PeakArenaRewardTable, peakArenaReward)

// Each week, for the best of the highest level.
struct LegendKuafuGiftTable : ConfigTable {
  Column<int> rank{this, "rank"};  // the band's best rank; the last row is of this one alone
  Column<int> crystal{this, "crystal"};
  Column<int> mana{this, "mana"};
  LegendKuafuGiftTable() { parse("legend_kuafu_gift"); }

  int getMaxID() const { return ids().empty() ? 0 : ids().back(); }
  int getID(int ofRank) const {  // 0 for none
    int id = rank(getMaxID()) < ofRank ? 0 : getMaxID();
    while (id > 0 && rank(id) > ofRank) --id;
    return id;
  }
};
TABLE(LegendKuafuGiftTable, legendKuafuGift)

}  // namespace vyn
