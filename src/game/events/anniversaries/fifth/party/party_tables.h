#pragma once

#include <algorithm>
#include <cmath>

#include "base/data/bands.h"
#include "base/tables/misc.h"
#include "engine/core/value.h"

// The party of A Hundred Presents: what can be given, what givers and receivers win, and the prizes
// of the most generous.
namespace vyn {

struct FifthAnniPartyGiftTable : ConfigTable {
  Column<int> itemId{this, "item_id"};
  Column<int> point{this, "point"};  // of one such present
  FifthAnniPartyGiftTable() { parse("fifth_anni_party_gift"); }
  int all() const { return static_cast<int>(ids().size()); }
};
TABLE(FifthAnniPartyGiftTable, fifthAnniPartyGift)

struct FifthAnniPartyAwardTable : ConfigTable {
  Column<int> sendPoint{this, "send_point"}, receivePoint{this, "receive_point"};
  Column<int> giftId{this, "gift_id"};
  FifthAnniPartyAwardTable() { parse("fifth_anni_party_award"); }
  int all() const { return static_cast<int>(ids().size()); }
};
TABLE(FifthAnniPartyAwardTable, fifthAnniPartyAward)

struct FifthAnniPartyRankTable : ConfigTable {
  Column<int> lastRank{this, "range"};
  Column<int> gift{this, "gift"};
  Column<int> titleId{this, "title_id"};  // 0: none
  Bands bands{&lastRank};
  FifthAnniPartyRankTable() { parse("fifth_anni_party_rank"); }
  int all() const { return bands.count(); }
  std::pair<int, int> range(int id) const { return bands.range(id); }
};
TABLE(FifthAnniPartyRankTable, fifthAnniPartyRank)

struct PartyMisc : MiscRows {
  PartyMisc() : MiscRows(*tables::misc) {}
  int pointsPerLevel = std::max(1, integer("fifth_anni_party_point_per_level"));
  // A present to somebody with fewer points than this earns extra, for the points up to it.
  int extraUntil = integer("fifth_anni_party_receive_point_extra_num");
  double extraRate = number("fifth_anni_party_receive_point_extra_rate");
  int collectionReward = integer("fifth_anni_party_collection_reward");
};
TABLE(PartyMisc, partyMisc)

// What client and server both compute. `info` is the party_info of the details.
namespace party {

// What a giver earns besides the presents' points, `given`. The receiver has `received` so far.
inline int64_t extraPoints(int64_t received, int64_t given) {
  const int64_t missing = tables::partyMisc->extraUntil - received;
  if (missing <= 0) return 0;
  constexpr double tolerance = 1e-6;  // 0.07 * 100 is a little more than 7
  const auto counted = static_cast<double>(std::min(missing, given));
  return static_cast<int64_t>(std::ceil(tables::partyMisc->extraRate * counted - tolerance));
}

inline bool isReached(const engine::Value& info, int award) {
  const FifthAnniPartyAwardTable& awards = *tables::fifthAnniPartyAward;
  return info["receive_point"].integer() >= awards.receivePoint(award) &&
         info["send_point"].integer() >= awards.sendPoint(award);
}
inline bool isDue(const engine::Value& info, int award) {
  return isReached(info, award) && info["is_award"][award - 1].toInt() == 0;
}

// Whether the player has owned every present at least once in this round.
inline bool hadAll(const engine::Value& info) {
  const auto& had = info["had"].items();
  return !had.empty() && std::ranges::all_of(had, [](const auto& one) { return one.toInt() > 0; });
}
inline bool isCollectionDue(const engine::Value& info) {
  return hadAll(info) && info["is_collected"].toInt() == 0;
}

// The prizes as steps of the event.
constexpr int milestoneSteps = 100, collectionStep = 200;

}  // namespace party
}  // namespace vyn
