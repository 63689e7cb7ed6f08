#pragma once

#include "server/world.h"

// Tries that crystals have brought, beside those that a day brings for free. The free ones are used
// first and lapse with their day. A bought one stays until it is used, or is paid back when its
// event ends. They are kept with the player, or in the details of an event:
//
//   const BoughtTries boughtFights{"fights_kept"};
//   boughtFights.add(player, 1, price);
//   if (boughtFights.left(player, freeFights) < 1) throw Refusal{notPossible};
//   boughtFights.use(player, freeFights);
namespace server {

struct BoughtTries {
  std::string field;

  int64_t count(const Value& keeper) const { return keeper[field].integer(); }
  // With the free ones that are left today.
  int64_t left(const Value& keeper, int64_t free) const {
    return std::max<int64_t>(free, 0) + count(keeper);
  }
  void add(Value& keeper, int64_t count, int64_t crystals) const;
  void use(Value& keeper, int64_t free, int64_t times = 1) const;
  // At the end of an event: by mail, the crystals for those that were never used.
  void payBack(Value& keeper, Value& player, int activity) const;

 private:
  std::string price() const { return field + "_price"; }
};

}  // namespace server
