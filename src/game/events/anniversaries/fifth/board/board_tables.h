#pragma once

#include <algorithm>

#include "base/tables/misc.h"
#include "engine/core/value.h"

// The board game of A Hundred Presents: a ring of cells, and what stopping on each kind may bring.
namespace vyn {

struct FifthAnniMonopolyMapTable : ConfigTable {
  Column<int> typeId{this, "type_id"};  // the cell's kind
  FifthAnniMonopolyMapTable() { parse("fifth_anni_monopoly_map"); }
};
TABLE(FifthAnniMonopolyMapTable, fifthAnniMonopolyMap)

// The lists have an entry for each outcome.
struct FifthAnniMonopolyAwardTable : ConfigTable {
  Column<std::vector<int>> weight{this, "weight"};
  Column<std::vector<int>> param{this, "param"};  // a gift, or 0
  Column<std::vector<std::string>> message{this, "message"};
  FifthAnniMonopolyAwardTable() { parse("fifth_anni_monopoly_award", "type_id"); }
};
TABLE(FifthAnniMonopolyAwardTable, fifthAnniMonopolyAward)

struct FifthAnniMonopolyMisc : MiscRows {
  FifthAnniMonopolyMisc() : MiscRows(*tables::misc) {}
  int cells = std::max(1, integer("fifth_anni_monopoly_block_num"));
  int figure = integer("fifth_anni_monopoly_model_id");
  int throwsADay = integer("fifth_anni_monopoly_throws");
  int maxThrows = integer("fifth_anni_monopoly_most_throws");  // that can be saved up
  // After this many laps there is one extra gift, once.
  int lapsForGift = integer("fifth_anni_monopoly_extra_award_circle");
  int gift = integer("fifth_anni_monopoly_extra_award_gift");
  int lapsToGift(int lap) const { return lapsForGift + 1 - lap; }
};
TABLE(FifthAnniMonopolyMisc, fifthAnniMonopolyMisc)

// The mono_info of the details after a throw. The cell after the last one begins a new lap.
inline engine::Value afterThrow(const engine::Value& info, int steps) {
  const int cells = tables::fifthAnniMonopolyMisc->cells, way = info["pos"].toInt(1) - 1 + steps;
  return {{"pos", way % cells + 1},
          {"move_time", std::max(info["move_time"].toInt() - 1, 0)},
          {"round", info["round"].toInt(1) + way / cells}};
}

}  // namespace vyn
