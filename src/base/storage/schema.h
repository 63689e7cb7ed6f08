#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/files/sqlite.h"

namespace vyn::db {

// A column as it is declared. `forOldRows` is what the rows of older files get when it is added.
struct ColumnSchema {
  std::string name, type, byDefault, forOldRows;
  bool hasDefault = false;
};

struct TableSchema {
  std::string file, name;
  std::vector<ColumnSchema> columns;
  std::string key;  // empty: rows are known by their rowid
};

// Every table of the eight database files, in the order in which they are made.
const std::vector<TableSchema>& schema();

// Makes a missing table, and gives an older one the columns that it lacks.
void bringUpToDate(engine::Sqlite& file, const TableSchema& table);

}  // namespace vyn::db
