#include "base/data/config_table.h"

#include "base/text/format.h"
#include "engine/core/fence.h"

namespace vyn {

#define DEFINE_COLUMN(T)    \
  template class Column<T>; \
  template class NumberedColumn<T>;
USUAL_COLUMNS(DEFINE_COLUMN)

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
    for (uint32_t line = 0; line < file.rows(); ++line) {
      std::string_view cell = file.cell(line, file.keyColumn()).value_or("");
      Key key{};
      if (cell.empty() || !readCell(cell, key)) {
        file.reportBadCell(line, keyColumn);
        continue;
      }
      uint32_t& last = rowOf(key);
      rows_.push_back({static_cast<uint32_t>(files_.size()), line, last});
      last = static_cast<uint32_t>(rows_.size() - 1);
    }
    for (auto [from, to] : columns) file.renameColumn(from, to);
    files_.push_back(std::move(file));
  }
}

uint32_t& ConfigTable::rowOf(int id) {
  ids_.push_back(id);
  return rowOfId_.try_emplace(id, none).first->second;
}

uint32_t& ConfigTable::rowOf(const std::string& name) {
  names_.push_back(name);
  return rowOfName_.try_emplace(names_.back(), none).first->second;
}

uint32_t ConfigTable::row(int64_t id) const {
  auto found = rowOfId_.find(id);
  return found == rowOfId_.end() ? none : found->second;
}

uint32_t ConfigTable::row(std::string_view name) const {
  auto found = rowOfName_.find(name);
  return found == rowOfName_.end() ? none : found->second;
}

void ConfigTable::refuseRepeats(std::string_view sentence) {
  // From the end, so that each key is left with its first row.
  for (size_t row = rows_.size(); row-- > 0;) {
    const uint32_t earlier = rows_[row].earlier;
    if (earlier == none) continue;
    if (ids_.empty()) {
      engine::reportError(format(sentence, names_[row]));
      rowOfName_[names_[row]] = earlier;
    } else {
      engine::reportError(format(sentence, ids_[row]));
      rowOfId_[ids_[row]] = earlier;
      ids_.erase(ids_.begin() + static_cast<ptrdiff_t>(row));
    }
  }
}

}  // namespace vyn
