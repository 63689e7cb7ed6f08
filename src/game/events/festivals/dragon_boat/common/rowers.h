#pragma once

#include <vector>

#include "base/vyn.h"
#include "game/events/festivals/dragon_boat/common/boat_tables.h"

// Who sits in a dragon boat.
namespace vyn {

class Unit;

// Some heroes have other duties on the day of a race. `tableID` is a row of the hero table.
bool mayRow(int tableID);

struct Rower {
  int tableID, modelID;

  static Rower of(const Unit& hero);
  // From the `partners` of other players' records, of which no more than `max` count.
  static std::vector<Rower> listOf(const Value& partners, size_t max = lanternSeats);
};

}  // namespace vyn
