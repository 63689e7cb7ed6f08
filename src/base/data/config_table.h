#pragma once

#include <algorithm>
#include <deque>
#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <utility>
#include <vector>

#include "base/data/cells.h"
#include "base/data/table_file.h"
#include "base/data/table_list.h"
#include "base/look_up.h"
#include "engine/core/object.h"
#include "engine/core/singleton.h"

// The game's data: heroes, prices, texts, windows. A table is a list of its columns, and a column
// is called like a function. It returns its default for a row that isn't there:
//
//   // What an arena rank pays out.
//   struct ArenaRewardTable : ConfigTable {
//     Column<int>              rank{this, "rank"};
//     Column<std::vector<int>> gifts{this, "gift_id"};
//     ArenaRewardTable() { parse("arena_reward"); }
//   };
//   TABLE(ArenaRewardTable, arenaReward)
//
//   for (int gift : tables::arenaReward->gifts(id)) ...
//
// The rows stand in the feature's folder, content/tables/arenas/arena/arena_reward.tsv. All files
// of that name below content/tables count, also arena_reward.more.tsv, so every feature has its own
// window.tsv and translation.tsv. The first line of a file names the columns that it uses.
//
// A table is read when it is first used. Its cells are made into numbers, lists and texts in small
// blocks, when they are first asked for, so what nobody asks for costs next to nothing.
namespace vyn {
using engine::Error;

class ConfigTable {
 public:
  ConfigTable(const ConfigTable&) = delete;

  // The keys of all rows in the order of the files, repeated ones included.
  const TableList<int>& ids() const { return ids_; }
  const std::deque<std::string>& names() const { return names_; }  // of a table with texts as keys
  // How many different keys there are.
  size_t size() const { return rowOfId_.size() + rowOfName_.size(); }
  bool has(int64_t id) const { return rowOfId_.contains(id); }
  bool has(std::string_view name) const { return rowOfName_.contains(name); }

 protected:
  ConfigTable() = default;
  ~ConfigTable() = default;

  // A column's name in the file, and the name that the table's columns know it by.
  using Renamed = std::initializer_list<std::pair<std::string_view, std::string_view>>;

  // Reads the files NAME.tsv, whose rows are known by the number in their key column. A table may
  // read several, one after the other. Of two rows with one key the later replaces every column
  // that its file has.
  void parse(const std::string& name, std::string_view key = "id", Renamed columns = {});
  // The same for rows that are known by a text.
  void parseNamed(const std::string& name, std::string_view key);
  // For tables in which a key may come only once, after the last parse(): a later row with the same
  // key is skipped, and reported with this message, which takes the key.
  void refuseRepeats(std::string_view sentence);

 private:
  template <class T>
  friend class Column;

  static constexpr uint32_t none = UINT32_MAX;
  struct Row {
    uint32_t file, line;
    uint32_t earlier;  // the row before it with the same key
  };

  template <class Key>
  void read(const std::string& name, std::string_view keyColumn, Renamed columns);
  uint32_t& rowOf(int id);
  uint32_t& rowOf(const std::string& name);
  // The last row with this key, or none.
  uint32_t row(int64_t id) const;
  uint32_t row(std::string_view name) const;

  std::vector<TableFile> files_;
  std::vector<Row> rows_;
  TableList<int> ids_;
  std::deque<std::string> names_;
  std::unordered_map<int64_t, uint32_t> rowOfId_;
  std::unordered_map<std::string_view, uint32_t> rowOfName_;  // keys lie in names_
};

template <class T>
struct KeptCell {
  using Type = T;
};
template <class T>
struct KeptCell<std::vector<T>> {
  using Type = TableList<T>;
};

template <class T>
class Column {
 public:
  using Cell = typename KeptCell<T>::Type;

  // `otherwise` is returned for a row that isn't there and for a cell without a value.
  Column(const ConfigTable* table, std::string name, T otherwise = {},
         CellReader<T> read = readCell)
      : table_(table), name_(std::move(name)), otherwise_(std::move(otherwise)), read_(read) {}
  Column(const ConfigTable* table, std::string name, CellReader<T> read)
      : Column(table, std::move(name), T(), read) {}

  const Cell& operator()(int64_t id) const { return ofRow(table_->row(id)); }
  const Cell& operator()(std::string_view name) const { return ofRow(table_->row(name)); }
  // The values of all rows with this key, in the order of the files.
  std::vector<T> all(int64_t id) const {
    std::vector<T> values;
    for (uint32_t row = table_->row(id); row != table_->none; row = table_->rows_[row].earlier) {
      values.push_back(ofRow(row));
    }
    std::reverse(values.begin(), values.end());
    return values;
  }
  const ConfigTable& table() const { return *table_; }

 private:
  // Cells are read in blocks: asking for one row must not read thousands.
  static constexpr uint32_t blockSize = 64;

  const Cell& ofRow(uint32_t row) const {
    if (positions_.size() != table_->files_.size()) findColumn();
    while (row != table_->none && positions_[table_->rows_[row].file] < 0) {
      row = table_->rows_[row].earlier;
    }
    if (row == table_->none) return otherwise_;
    std::unique_ptr<Cell[]>& block = blocks_[row / blockSize];
    if (!block) block = readBlock(row - row % blockSize);
    return block[row % blockSize];
  }
  void findColumn() const {
    positions_.clear();
    for (const TableFile& file : table_->files_) positions_.push_back(file.column(name_));
    blocks_.clear();
    blocks_.resize(table_->rows_.size() / blockSize + 1);
  }
  std::unique_ptr<Cell[]> readBlock(uint32_t first) const {
    std::unique_ptr<Cell[]> block(new Cell[blockSize]());
    size_t end = std::min<size_t>(first + blockSize, table_->rows_.size());
    for (size_t row = first; row < end; ++row) {
      auto [file, line, earlier] = table_->rows_[row];
      if (positions_[file] < 0) continue;
      auto cell = table_->files_[file].cell(line, positions_[file]);
      Cell value{};
      bool understood = cell && read_(*cell, value);
      block[row - first] = understood ? std::move(value) : otherwise_;
      if (!understood && cell && !cell->empty()) table_->files_[file].reportBadCell(line, name_);
    }
    return block;
  }

  const ConfigTable* table_;
  std::string name_;
  Cell otherwise_;
  CellReader<T> read_;
  mutable std::vector<int> positions_;  // of the column in each file, -1 where it lacks it
  mutable std::vector<std::unique_ptr<Cell[]>> blocks_;
};

// Columns that belong together and are told apart by a number, from a name such as team1 or from an
// enum: NumberedColumn<int> team{this, "team", 5} is asked as team(id, 2).
template <class T>
class NumberedColumn {
 public:
  struct Entry {
    int number;
    const char* name;
    T otherwise = {};
  };

  // The columns name1, name2 and so on.
  NumberedColumn(const ConfigTable* table, const std::string& name, int last, T otherwise = {},
                 CellReader<T> read = readCell)
      : otherwise_(std::move(otherwise)) {
    for (int i = 1; i <= last; ++i) {
      columns_.try_emplace(i, table, name + std::to_string(i), otherwise_, read);
    }
  }
  NumberedColumn(const ConfigTable* table, std::initializer_list<Entry> entries) : otherwise_() {
    for (const Entry& entry : entries) {
      columns_.try_emplace(entry.number, table, entry.name, entry.otherwise);
    }
  }

  // A number without a column gives the default, too.
  const typename Column<T>::Cell& operator()(int64_t id, int number) const {
    auto column = columns_.find(number);
    return column == columns_.end() ? otherwise_ : column->second(id);
  }
  int count() const { return static_cast<int>(columns_.size()); }

 private:
  typename Column<T>::Cell otherwise_;
  std::map<int, Column<T>> columns_;
};

// Finds rows by the value of one of their columns:
//
//   Column<int> type{this, "type"};
//   Index<int> ofType{&type};    // table.ofType(3) are the ids of that type
template <class T>
class Index {
 public:
  explicit Index(const Column<T>* column) : column_(column) {}

  // In the order of the file; empty when no row holds the value.
  const TableList<int>& operator()(const T& value) const {
    if (ids_.empty()) {
      for (int id : column_->table().ids()) ids_[(*column_)(id)].push_back(id);
    }
    return lookUp(ids_, value);
  }

 private:
  const Column<T>* column_;
  mutable std::map<T, TableList<int>> ids_;
};

// A table that is read when it is first used, and kept until the run ends. When reading fails, the
// caller gets the exception, and the next one tries again.
template <class Table>
class Lazy {
 public:
  Table* operator->() { return &**this; }
  Table& operator*() {
    if (!table_) build();
    return *table_;
  }
  bool built() const { return table_ != nullptr; }

 private:
  void build();

  Table* table_ = nullptr;
  bool building_ = false;
};

template <class Table>
void Lazy<Table>::build() {
  if (building_)
    throw Error(engine::className(typeid(Table)) + " is used while it is still being loaded");
  struct Mark {
    bool& building;
    explicit Mark(bool& flag) : building(flag) { building = true; }
    ~Mark() { building = false; }
  } mark(building_);
  table_ = new Table();
  engine::atEndOfRun([this] {
    delete table_;
    table_ = nullptr;
  });
}

// The usual columns are compiled once, in config_table.cpp.
#define USUAL_COLUMNS(EACH) \
  EACH(int)                 \
  EACH(bool)                \
  EACH(double)              \
  EACH(std::string)         \
  EACH(std::vector<int>)    \
  EACH(std::vector<double>) \
  EACH(std::vector<std::string>)
#define DECLARE_COLUMN(T)          \
  extern template class Column<T>; \
  extern template class NumberedColumn<T>;
USUAL_COLUMNS(DECLARE_COLUMN)
#undef DECLARE_COLUMN

}  // namespace vyn

// Declares tables::name. It stands in a header, in namespace vyn and at the start of a line: there
// the build finds it (tools/tables.py), and compiles the table once instead of wherever it is used.
#define TABLE(Class, name)                   \
  extern template void Lazy<Class>::build(); \
  namespace tables {                         \
  inline constinit Lazy<Class> name;         \
  }
