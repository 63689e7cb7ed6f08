#pragma once

#include "game/activities/centre/event_model.h"

namespace vyn {

// When the leaf cakes of a day are done, and which are in the pots. A row for each day.
struct ActivityZongZiTable : ConfigTable {
  Column<std::vector<int>> gifts{this, "gifts"};  // rows of the table below
  Column<std::vector<int>> times{this, "time"};   // hours after the game's day has begun
  ActivityZongZiTable() { parse("activity_zongzi"); }
};
TABLE(ActivityZongZiTable, activityZongZi)

// The cakes. There are five kinds of them.
struct ZongZiTable : ConfigTable {
  Column<int> type{this, "type"};
  Column<int> giftId{this, "gift_id"};
  ZongZiTable() { parse("activity_zongzi_type"); }
};
TABLE(ZongZiTable, zongZiTable)

// Leaf Cakes on the Hour: at some hours of each day, a pot of them is done, and one can be eaten.
// The details hold how many were `eaten` from each of today's pots.
class Zongzi : public EventModel {
 public:
  Zongzi();

  struct Pot {
    int number;  // from 1
    int64_t time;
    bool isEaten;
    bool isReady(int64_t now) const { return !isEaten && time <= now; }
  };
  static std::vector<Pot> potsOf(const ActivityFacts& facts);
  std::vector<Pot> pots() const { return potsOf(ActivityFacts::of(record())); }
  // The cake and what was in it are shown.
  void eat(int pot, Done done = {});
};

}  // namespace vyn
