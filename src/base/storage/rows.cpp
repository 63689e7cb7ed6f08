#include "base/storage/rows.h"

#include "base/text/text.h"
#include "engine/core/fence.h"

namespace vyn::db {

static const TableSchema& tableNamed(std::string_view name) {
  const auto found = std::ranges::find(schema(), name, &TableSchema::name);
  if (found == schema().end()) throw Error("there is no local table " + std::string(name));
  return *found;
}

Rows::Rows(std::string_view table) : table_(tableNamed(table)) {}

Value Rows::get(const Value& where) const {
  std::vector<Value> bound;
  const std::string sql = "SELECT *" + matching(where, bound) + " ORDER BY rowid LIMIT 1";
  const std::vector<Value> rows = file(table_.file).rows(sql, bound);
  return rows.empty() ? Value() : rows[0];
}

std::vector<Value> Rows::all(const Value& where, std::string_view orderBy, int max) const {
  std::vector<Value> bound;
  const std::string sql = "SELECT *" + matching(where, bound) + lastFirst(orderBy) + " LIMIT ?";
  bound.emplace_back(max);
  std::vector<Value> rows = file(table_.file).rows(sql, bound);
  std::ranges::reverse(rows);
  return rows;
}

int Rows::count(const Value& where) const {
  std::vector<Value> bound;
  const std::string sql = "SELECT count(*) AS n" + matching(where, bound);
  const std::vector<Value> rows = file(table_.file).rows(sql, bound);
  return rows.empty() ? 0 : rows[0]["n"].toInt();
}

void Rows::put(const Value& key, const Value& values) {
  if (count(key) == 0) {
    Value row = key;
    for (const auto& [name, value] : values.fields()) row.set(name, value);
    return add(std::move(row));
  }
  if (values.empty()) return;
  std::vector<Value> bound;
  std::string sql = "UPDATE " + table_.name + " SET " + equations(values, ", ", bound);
  if (!key.empty()) sql += " WHERE " + equations(key, " AND ", bound);
  write(sql, bound);
}

void Rows::add(Value row) {
  for (const ColumnSchema& rule : table_.columns) {
    if (row.has(rule.name) || rule.hasDefault) continue;
    const bool isText = rule.type == "TEXT";
    row.set(rule.name, !isText ? Value(0) : rule.name == "id" ? Value(generateUUID()) : Value(""));
  }
  std::vector<std::string> columns;
  std::vector<Value> bound;
  for (const auto& [name, value] : row.fields()) {
    columns.push_back(column(name));
    bound.push_back(value);
  }
  const std::vector<std::string> marks(columns.size(), "?");
  write("INSERT OR REPLACE INTO " + table_.name + " (" + joinText(columns, ", ") + ") VALUES (" +
            joinText(marks, ", ") + ")",
        bound);
}

void Rows::remove(const Value& where) {
  std::vector<Value> bound;
  const std::string sql = "DELETE" + matching(where, bound);
  write(sql, bound);
}

void Rows::trim(const Value& where, std::string_view orderBy, int max) {
  std::vector<Value> bound;
  const std::string older =
      "SELECT rowid" + matching(where, bound) + lastFirst(orderBy) + " LIMIT -1 OFFSET ?";
  bound.emplace_back(max);
  write("DELETE FROM " + table_.name + " WHERE rowid IN (" + older + ")", bound);
}

const std::string& Rows::column(std::string_view name) const {
  const auto found = std::ranges::find(table_.columns, name, &ColumnSchema::name);
  if (found == table_.columns.end()) {
    throw Error(table_.name + " has no column '" + std::string(name) + "'");
  }
  return found->name;
}

std::string Rows::equations(const Value& fields, const char* between,
                            std::vector<Value>& bound) const {
  std::vector<std::string> parts;
  for (const auto& [name, value] : fields.fields()) {
    parts.push_back(column(name) + " = ?");
    bound.push_back(value);
  }
  return joinText(parts, between);
}

std::string Rows::matching(const Value& where, std::vector<Value>& bound) const {
  const std::string from = " FROM " + table_.name;
  return where.empty() ? from : from + " WHERE " + equations(where, " AND ", bound);
}

std::string Rows::lastFirst(std::string_view orderBy) const {
  return " ORDER BY " + (orderBy.empty() ? "" : column(orderBy) + " DESC, ") + "rowid DESC";
}

void Rows::write(const std::string& sql, const std::vector<Value>& bound) {
  Sqlite& database = file(table_.file);
  if (database.run(sql, bound)) return;
  reportError("can't save " + table_.name + ": " + database.problem());
}

}  // namespace vyn::db
