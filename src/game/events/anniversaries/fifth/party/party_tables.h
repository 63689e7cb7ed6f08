#pragma once

#include <algorithm>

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
  PartyMisc() : MiscRows("misc") {}
  int pointsPerLevel = std::max(1, integer("fifth_anni_party_point_per_level"));
  // Who gives to somebody with fewer points than this earns more for those that are missing.
  int extraUntil = integer("fifth_anni_party_receive_point_extra_num");
  double extraRate = number("fifth_anni_party_receive_point_extra_rate");
  int collectionReward = integer("fifth_anni_party_collection_reward");
};
TABLE(PartyMisc, partyMisc)

}  // namespace vyn
