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

#include "base/cells.h"
#include "base/table_file.h"
#include "engine/object.h"
#include "engine/one.h"

// The game's data: heroes, prices, texts, windows. A table is a list of its columns, and a column
// is called like a function. It answers its default for a row that isn't there:
//
//   // What an arena rank pays out.
//   struct ArenaRewardTable : ConfigTable {
//     Column<int>              rank{this, "rank"};
//     Column<std::vector<int>> gifts{this, "gift_id"};
//     ArenaRewardTable() { parse("arena_reward"); }
//   };
//   namespace tables { inline constinit Lazy<ArenaRewardTable> arenaReward; }
//
//   for (int gift : tables::arenaReward->gifts(id)) ...
//
// The rows stand in content/tables/arena_reward.tsv, in any number of files in the folder
// content/tables/arena_reward/, or in both. Tables that every feature adds to are such folders
// (window, translation): put your rows into a file named after your feature. The first line of a
// file names the columns that it uses.
//
// A table is read when it is first used. A column's cells are made into numbers, lists and texts
// when the column is first asked, so what nobody asks costs next to nothing.
namespace vyn {
using engine::Error;

class ConfigTable {
 public:
  ConfigTable(const ConfigTable&) = delete;

  // The keys of all rows in the order of the files; a repeated one stands there as often.
  const std::vector<int>& ids() const { return ids_; }
  const std::deque<std::string>& names() const { return names_; }  // of a table with texts as keys
  // How many different keys there are.
  size_t size() const { return rowOfId_.size() + rowOfName_.size(); }
  bool has(int64_t id) const { return row(id) < size(); }
  bool has(std::string_view name) const { return row(name) < size(); }

 protected:
  ConfigTable() = default;
  ~ConfigTable() = default;

  // A column's name in the file, and the name that the table's columns know it by.
  using Renamed = std::initializer_list<std::pair<std::string_view, std::string_view>>;

  // Reads content/tables/NAME, whose rows are known by the number in their key column. A table may
  // read several, one after the other. Of two rows with one key the later replaces every column
  // that its file has.
  void parse(const std::string& name, std::string_view key = "id", Renamed columns = {});
  // The same for rows that are known by a text.
  void parseNamed(const std::string& name, std::string_view key);
  // For tables in which a key may come only once: throws the sentence and the key.
  void refuseRepeats(const std::string& sentence) const;

 private:
  template <class T>
  friend class Column;
  template <class T>
  friend class GatheredColumn;

  struct Row {
    uint32_t inTable, inFile;
  };
  struct Part {
    TableFile file;
    std::vector<Row> rows;
  };

  template <class Key>
  void read(const std::string& name, std::string_view keyColumn, Renamed columns);
  uint32_t add(int id);
  uint32_t add(const std::string& name);
  // size() for a key that isn't there.
  size_t row(int64_t id) const;
  size_t row(std::string_view name) const;
  // Hands over every cell of a column with its row. `take` answers whether it understood the cell.
  template <class Take>
  void eachCell(const std::string& column, Take take) const {
    for (const Part& part : parts_) {
      int at = part.file.column(column);
      bool understood = true;
      for (size_t i = 0; at >= 0 && i < part.rows.size(); ++i) {
        auto cell = part.file.cell(part.rows[i].inFile, at);
        if (take(part.rows[i].inTable, cell) || !cell || cell->empty() || !understood) continue;
        understood = false;  // one message is enough for a column
        tellOfCell(part.file, part.rows[i], column, *cell);
      }
    }
  }
  static void tellOfCell(const TableFile& file, Row row, const std::string& column,
                         std::string_view cell);

  std::vector<Part> parts_;
  std::vector<int> ids_;
  std::deque<std::string> names_;
  std::unordered_map<int64_t, uint32_t> rowOfId_;
  std::unordered_map<std::string_view, uint32_t> rowOfName_;  // keys lie in names_
};

template <class T>
class Column {
 public:
  // `otherwise` is answered for a row that isn't there and for a cell without a value.
  Column(const ConfigTable* table, std::string name, T otherwise = {},
         CellReader<T> read = readCell)
      : table_(table), name_(std::move(name)), otherwise_(std::move(otherwise)), read_(read) {}
  Column(const ConfigTable* table, std::string name, CellReader<T> read)
      : Column(table, std::move(name), T(), read) {}

  const T& operator()(int64_t id) const { return values()[table_->row(id)]; }
  const T& operator()(std::string_view name) const { return values()[table_->row(name)]; }
  const ConfigTable& table() const { return *table_; }

 private:
  // One for each row of the table, and the default behind them.
  const T* values() const {
    if (partsRead_ != table_->parts_.size() || !values_) read();
    return values_.get();
  }
  void read() const {
    size_t rows = table_->size();
    values_.reset(new T[rows + 1]);
    std::fill(&values_[0], &values_[rows + 1], otherwise_);
    table_->eachCell(name_, [this](uint32_t row, std::optional<std::string_view> cell) {
      T value{};
      bool understood = cell && read_(*cell, value);
      values_[row] = understood ? std::move(value) : otherwise_;
      return understood;
    });
    partsRead_ = table_->parts_.size();
  }

  const ConfigTable* table_;
  std::string name_;
  T otherwise_;
  CellReader<T> read_;
  mutable std::unique_ptr<T[]> values_;
  mutable size_t partsRead_ = 0;
};

// Columns whose names differ in a number: team1, team2 and so on. They are asked with the number
// that stands in the name.
template <class T>
class NumberedColumn {
 public:
  NumberedColumn(const ConfigTable* table, const std::string& name, int last, T otherwise = {},
                 CellReader<T> read = readCell)
      : otherwise_(otherwise) {
    for (int i = 1; i <= last; ++i) {
      columns_.emplace_back(table, name + std::to_string(i), otherwise, read);
    }
  }

  const T& operator()(int64_t id, int number) const {
    bool there = number >= 1 && number <= count();
    return there ? columns_[static_cast<size_t>(number - 1)](id) : otherwise_;
  }
  int count() const { return static_cast<int>(columns_.size()); }

 private:
  T otherwise_;
  std::vector<Column<T>> columns_;
};

// For tables in which several rows share a key: what they all hold, in the order of the file.
template <class T>
class GatheredColumn {
 public:
  GatheredColumn(const ConfigTable* table, std::string name)
      : table_(table), name_(std::move(name)) {}

  const std::vector<T>& operator()(int64_t id) const {
    if (values_.empty()) read();
    return values_[table_->row(id)];
  }

 private:
  void read() const {
    values_.resize(table_->size() + 1);
    table_->eachCell(name_, [this](uint32_t row, std::optional<std::string_view> cell) {
      T value{};
      bool understood = cell && readCell(*cell, value);
      values_[row].push_back(std::move(value));
      return understood;
    });
  }

  const ConfigTable* table_;
  std::string name_;
  mutable std::vector<std::vector<T>> values_;
};

// Finds rows by what one of their columns holds:
//
//   Column<int> type{this, "type"};
//   Index<int> ofType{&type};    // table.ofType(3) are the ids of that type
template <class T>
class Index {
 public:
  explicit Index(const Column<T>* column) : column_(column) {}

  // In the order of the file; empty when no row holds the value.
  const std::vector<int>& operator()(const T& value) const {
    if (ids_.empty()) {
      for (int id : column_->table().ids()) ids_[(*column_)(id)].push_back(id);
    }
    static const std::vector<int> none;
    auto found = ids_.find(value);
    return found == ids_.end() ? none : found->second;
  }

 private:
  const Column<T>* column_;
  mutable std::map<T, std::vector<int>> ids_;
};

// A table that is read when it is first used, and kept until the run ends. When reading fails, the
// one who asked hears why, and the next one tries again.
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
  void build() {
    if (building_) throw Error(engine::className(typeid(Table)) + " needs itself while it is read");
    building_ = true;
    std::unique_ptr<bool, void (*)(bool*)> done(&building_,
                                                [](bool* building) { *building = false; });
    table_ = new Table();
    engine::atEndOfRun([this] {
      delete table_;
      table_ = nullptr;
    });
  }

  Table* table_ = nullptr;
  bool building_ = false;
};

}  // namespace vyn
