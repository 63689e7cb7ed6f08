#pragma once

#include "base/data/config_table.h"
#include "game/state/player/deed_names.h"

namespace vyn {

// What the server counts towards a row of missions or achievements: the name of an action
// (server/deeds.h), and its kind and id if they aren't 0.
struct GoalColumns {
  explicit GoalColumns(const ConfigTable* table, const char* kindName = "deed_kind",
                       const char* idName = "deed_id")
      : deed(table, "deed"), kind(table, kindName), id(table, idName) {}

  bool counts(int row, const Deed& done) const {
    return done.countsFor({deed(row), kind(row), id(row)});
  }

  Column<std::string> deed;
  Column<int> kind, id;
};

}  // namespace vyn
