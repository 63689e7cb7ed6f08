#pragma once

#include "base/data/config_table.h"
#include "game/state/attributes/rate_or_number.h"

namespace vyn {

// What a buff does to an attribute. The rest of its row matters only in a fight.
struct BuffAttrTable : ConfigTable {
  Column<int> attr{this, "attr"};
  Column<RateOrNumber> init{this, "init", {}, readCell};
  BuffAttrTable() { parse("buff"); }

  double step(int id) const { return step_(id).value; }
  RateOrNumber getAttr(int id, int level) const {
    return {init(id).value + level * step(id), init(id).isRate};
  }

 private:
  Column<RateOrNumber> step_{this, "step_attr", {}, readCell};
};

TABLE(BuffAttrTable, buffAttr)

}  // namespace vyn
