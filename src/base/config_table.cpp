#include "base/config_table.h"

#include "engine/fence.h"

namespace vyn {

void ConfigTable::parse(const std::string& name, std::string_view key, Renamed columns) {
  read<int>(name, key, columns);
}

void ConfigTable::parseNamed(const std::string& name, std::string_view key) {
  read<std::string>(name, key, {});
}

template <class Key>
void ConfigTable::read(const std::string& name, std::string_view keyColumn, Renamed columns) {
  engine::Trail here("table", name);
  for (TableFile& file : readTable(name, keyColumn)) {
    std::vector<Row> rows;
    rows.reserve(file.rows());
    for (uint32_t i = 0; i < file.rows(); ++i) {
      Key key{};
      std::string_view cell = *file.cell(i, file.keyColumn());
      if (readCell(cell, key)) {
        rows.push_back({add(key), i});
      } else {
        tellOfCell(file, {0, i}, std::string(keyColumn), cell);
      }
    }
    for (auto [from, to] : columns) file.renameColumn(from, to);
    parts_.push_back({std::move(file), std::move(rows)});
  }
}

uint32_t ConfigTable::add(int id) {
  ids_.push_back(id);
  return rowOfId_.try_emplace(id, rowOfId_.size()).first->second;
}

uint32_t ConfigTable::add(const std::string& name) {
  names_.push_back(name);
  return rowOfName_.try_emplace(names_.back(), rowOfName_.size()).first->second;
}

size_t ConfigTable::row(int64_t id) const {
  auto found = rowOfId_.find(id);
  return found == rowOfId_.end() ? size() : found->second;
}

size_t ConfigTable::row(std::string_view name) const {
  auto found = rowOfName_.find(name);
  return found == rowOfName_.end() ? size() : found->second;
}

void ConfigTable::refuseRepeats(const std::string& sentence) const {
  if (ids_.size() + names_.size() == size()) return;
  std::vector<bool> seen(size());
  auto check = [&](size_t row, const std::string& key) {
    if (seen[row]) throw Error(sentence + key);
    seen[row] = true;
  };
  for (int id : ids_) check(row(id), std::to_string(id));
  for (const std::string& name : names_) check(row(name), name);
}

void ConfigTable::tellOfCell(const TableFile& file, Row row, const std::string& column,
                             std::string_view cell) {
  engine::reportMistake(file.place(row.inFile) + ": '" + std::string(cell) + "' is no value for '" +
                        column + "'");
}

}  // namespace vyn
