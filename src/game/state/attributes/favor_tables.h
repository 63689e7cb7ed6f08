#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The levels of a hero's favour, from 1 without a gap.
struct LibraryAmourTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> amour{this, "amour"};   // the favour up to which the level reaches
  Column<double> attr{this, "attr"};  // the share by which the hero grows more
  Column<int> actId{this, "act_id"}, missionId{this, "mission_id"};
  LibraryAmourTable() { parse("library_amour"); }

  int getCurrentId(int degree) const {
    const int last = static_cast<int>(size());
    for (int level = 1; level < last; ++level) {
      if (amour(level) >= degree) return level;
    }
    return last;
  }
};

// The attributes that feeding a hero can raise.
struct LibraryFeedAttrTable : ConfigTable {
  Column<int> attrType{this, "attr_type"};
  Column<std::vector<double>> incrSpan{this, "incr_span"}, decrSpan{this, "decr_span"};
  Column<double> attrLimit{this, "attr_limit"};
  LibraryFeedAttrTable() { parse("library_feed_attr"); }
};

TABLE(LibraryAmourTable, libraryAmour)
TABLE(LibraryFeedAttrTable, libraryFeedAttr)

}  // namespace vyn
