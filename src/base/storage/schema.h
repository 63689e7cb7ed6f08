#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/files/sqlite.h"

namespace vyn::db {

// A column as it is declared. `forOldRows` is what the rows of older files get when it is added.
struct ColumnRule {
  std::string name, type, byDefault, forOldRows;
  bool hasDefault = false;
};

struct TableRule {
  std::string file, name;
  std::vector<ColumnRule> columns;
  std::string key;  // empty: rows are known by their rowid
};

// Every table of the eight database files, in the order in which they are made.
const std::vector<TableRule>& schema();

// Makes a missing table, and gives an older one the columns that it lacks.
void bringUpToDate(engine::Sqlite& file, const TableRule& table);

}  // namespace vyn::db
