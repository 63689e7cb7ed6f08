#pragma once

#include "base/storage/database.h"
#include "base/storage/schema.h"

namespace vyn::db {

// The rows of one table of schema.cpp, for records that keep something by key or keep a log:
//
//   db::Rows marks_{"skinSkillRedMark"};
//   marks_.put({{"playerID", player}, {"partnerID", hero}}, {{"isShow", 1}});
//   marks_.get({{"playerID", player}, {"partnerID", hero}})["isShow"].toInt();
//
// `where` is a record of columns and what they must hold; an empty one means every row. Values are
// bound, and a column that the table lacks throws. What can't be written is reported.
class Rows {
 public:
  explicit Rows(std::string_view table);

  // The first such row, or nothing.
  Value get(const Value& where) const;
  // In ascending order of a column, else of writing. With `max`, only the last ones.
  std::vector<Value> all(const Value& where = {}, std::string_view orderBy = {},
                         int max = -1) const;
  int count(const Value& where = {}) const;

  // Changes the rows of that key, or adds one.
  void put(const Value& key, const Value& values = {});
  // Adds a row, or replaces the one with its primary key. A missing text `id` is generated, and
  // other missing columns get their defaults.
  void add(Value row);
  void remove(const Value& where = {});
  // Keeps a log short: of these rows only the last ones stay.
  void trim(const Value& where, std::string_view orderBy, int max);

 private:
  const std::string& column(std::string_view name) const;
  // "a = ?, b = ?", with the values added to `bound`.
  std::string equations(const Value& fields, const char* between, std::vector<Value>& bound) const;
  std::string matching(const Value& where, std::vector<Value>& bound) const;
  std::string lastFirst(std::string_view orderBy) const;
  void write(const std::string& sql, const std::vector<Value>& bound);

  const TableSchema& table_;
};

}  // namespace vyn::db
