#pragma once

#include <algorithm>

#include "base/data/bands.h"
#include "base/tables/misc.h"
#include "engine/core/value.h"
#include "game/battle/rules/battle_table.h"

// The uninvited guest of A Hundred Presents, whom all players throw out together: his battles, the
// awards for a player's own score, those for everybody as his life runs out, and the ranking's
// prizes.
namespace vyn {

struct FifthAnniBossTable : ConfigTable {
  Column<std::vector<int>> battleId{this, "battle_id"};  // one for each stage
  Column<int> award{this, "award"};                      // a gift for the last blow
  FifthAnniBossTable() { parse("fifth_anni_boss"); }
};
TABLE(FifthAnniBossTable, fifthAnniBoss)

struct FifthAnniBossPersonAwardTable : ConfigTable {
  Column<int64_t> req{this, "req"};  // the score that it needs
  Column<int> giftId{this, "gift_id"};
  FifthAnniBossPersonAwardTable() { parse("fifth_anni_boss_person_award"); }
};
TABLE(FifthAnniBossPersonAwardTable, fifthAnniBossPersonAward)

struct FifthAnniBossServerAwardTable : ConfigTable {
  Column<int> req{this, "req"};  // the percentage of his life at which it comes
  Column<int> giftId{this, "gift_id"};
  FifthAnniBossServerAwardTable() { parse("fifth_anni_boss_server_award"); }
  const std::vector<int>& getIds() const { return ids(); }
};
TABLE(FifthAnniBossServerAwardTable, fifthAnniBossServerAward)

struct FifthAnniBossRankTable : ConfigTable {
  Column<int> lastRank{this, "range"};
  Column<int> gift{this, "gift"};
  Column<int> bubbleId{this, "bubble_id"};  // 0: none
  Bands bands{&lastRank};
  FifthAnniBossRankTable() { parse("fifth_anni_boss_rank"); }
  int all() const { return bands.count(); }
  std::pair<int, int> range(int id) const { return bands.range(id); }
};
TABLE(FifthAnniBossRankTable, fifthAnniBossRank)

struct FifthAnniBossMisc : MiscRows {
  FifthAnniBossMisc() : MiscRows(*tables::misc) {}
  int64_t totalHp = std::max(1, integer("fifth_anni_boss_total_hp"));  // at each difficulty
  int challengesADay = integer("fifth_anni_boss_challenges");
  TableList<int> prices = integers("fifth_anni_boss_buy_challenge_prices");
  // The price of the next challenge, after `bought` others today.
  int priceAfter(int bought) const {
    const int last = static_cast<int>(prices.size());
    return nth(prices, std::clamp(bought + 1, 1, std::max(last, 1)));
  }
};
TABLE(FifthAnniBossMisc, fifthAnniBossMisc)

// What client and server both compute. `info` is the boss_info of the details.
namespace uninvited {

constexpr int allFallen = 4;  // the value of boss_kill once he is gone
constexpr int awardSteps = 300;

inline int battleOf(const engine::Value& info) {
  return nth(tables::fifthAnniBoss->battleId(info["diffculty"].toInt()), info["stage"].toInt());
}
inline bool isDue(const engine::Value& info, int award) {
  return info["point"].integer() >= tables::fifthAnniBossPersonAward->req(award) &&
         info["is_award"][award - 1].toInt() == 0;
}
inline bool isOneDue(const engine::Value& info) {
  return std::ranges::any_of(tables::fifthAnniBossPersonAward->ids(),
                             [&info](int award) { return isDue(info, award); });
}

// Whether he has so little life left that this award has come to everybody.
inline bool isSharedAwardReached(int award, int64_t left) {
  return left * 100 <=
         tables::fifthAnniBossMisc->totalHp * tables::fifthAnniBossServerAward->req(award);
}

inline int64_t pointsFor(int64_t damage) {
  constexpr int64_t point = 1000;
  return (damage + point - 1) / point;
}

// "45" and ".68%": rounded up, but never up to the next whole percent.
inline std::pair<int64_t, int64_t> percentLeft(int64_t left, int64_t total) {
  const int64_t whole = left * 100 / total;
  const int64_t hundredths = (left * 10'000 + total - 1) / total - whole * 100;
  return {whole, std::min<int64_t>(hundredths, 99)};
}

}  // namespace uninvited
}  // namespace vyn
