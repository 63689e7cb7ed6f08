#pragma once

#include <vector>

#include "engine/core/value.h"

namespace vyn {
using engine::Value;

// A pool that prizes are drawn from. The server draws by the same rules by which a page shows the
// chances, so these are true:
//
//   PrizePool pool{.guarantee = 10};
//   for (int row : table.ids()) {
//     pool.prizes.push_back({row, table.dropRate(row), table.extractTimes(row),
//     table.isRare(row)});
//   }
//   for (int row : pool.draw(details.edit("pool"), 10)) ...     // server
//   const std::vector<double> chances = pool.chances(details["pool"]);  // client
//
// What was drawn is kept in a record of the event: `drawn` (times by row), `since` (draws without a
// rare prize) and `log`.
struct Prize {
  int id = 0;
  double weight = 1;
  int limit = 0;        // how often it comes in total; 0: no limit
  bool isRare = false;  // what the guarantee promises
};

struct PrizePool {
  std::vector<Prize> prizes;
  int guarantee = 0;  // a rare prize comes with this draw at the latest

  // Of each prize in the next draw, 0 to 1.
  std::vector<double> chances(const Value& kept) const;
  // In the long run, the guarantee counted in and limits left out.
  std::vector<double> averageChances() const;
  int left(const Value& kept, const Prize& prize) const;  // -1: no limit
  int left(const Value& kept) const;                      // of all of them

  // Their ids; fewer when the pool runs dry.
  std::vector<int> draw(Value& kept, int count) const;
  // Notes what the player got: {award, time}, the newest first, fifty at most.
  static void log(Value& kept, const Value& awards, int64_t now);
};

}  // namespace vyn
