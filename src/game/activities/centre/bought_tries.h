#pragma once

#include "engine/core/value.h"

// Tries bought with crystals, besides the free ones of each day. The free ones are used first and
// lapse with their day. A bought one stays until it is used, or is paid back when its event ends
// (server/bought_tries.h). They are kept with the player, or in the details of an event:
//
//   const BoughtTries boughtFights{"fights_kept"};
//   boughtFights.add(player, 1, price);
//   if (boughtFights.left(player, freeFights) < 1) throw Refusal{notPossible};
//   boughtFights.use(player, freeFights);
namespace vyn {
using engine::Value;

struct BoughtTries {
  std::string field;

  int64_t count(const Value& keeper) const { return keeper[field].integer(); }
  // With the free ones that are left today.
  int64_t left(const Value& keeper, int64_t free) const {
    return std::max<int64_t>(free, 0) + count(keeper);
  }
  void add(Value& keeper, int64_t count, int64_t crystals) const;
  // Returns the crystals that were paid for those used now.
  int64_t use(Value& keeper, int64_t free, int64_t times = 1) const;
  // Returns the crystals that were paid for those never used.
  int64_t clear(Value& keeper) const;

 private:
  std::string price() const { return field + "_price"; }
};

}  // namespace vyn
