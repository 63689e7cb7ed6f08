#include <gtest/gtest.h>

#include <cstring>
#include <set>
#include <span>

#include "base/data/table_file.h"
#include "base/tables/translation.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "walks/words.h"

// Follows what the tables say of each other. A feature writes its references into a references.txt
// beside its tables:
//
//   gift.items -> item.id                         every id in such a cell has a row there
//   battle.wave1 battle.wave2 -> monster.id pet.id      several columns; a row in one of several
//   item.icon -> picture                          also: text (a key), layout, file
//   unique item.id                                no two rows have the same
//
// A cell may hold a list. Empty cells and zeros refer to nothing.
namespace vyn {
namespace {

class References : public testing::Test {
 protected:
  References() {
    files().setSearchFolders({contentFolder(), picturesFolder()});
    paths_ = files().list("tables", ".tsv");
  }
  ~References() override { endRun(); }

  struct Cell {
    std::string value, file;
  };

  // Of "table.column", in all files of the table that have the column.
  const std::vector<Cell>& cellsOf(const std::string& column) {
    const auto [known, isNew] = cells_.try_emplace(column);
    if (!isNew) return known->second;
    const std::string table = column.substr(0, column.find('.'));
    const std::string name = column.substr(column.find('.') + 1);
    bool hasTable = false;
    for (const std::string& path : paths_) {
      if (!path.substr(path.rfind('/') + 1).starts_with(table + ".")) continue;
      hasTable = true;
      readCells(path, name, known->second);
    }
    EXPECT_TRUE(hasTable) << "the table " << table << " is missing";
    return known->second;
  }

  static void readCells(const std::string& path, const std::string& name,
                        std::vector<Cell>& cells) {
    const std::string text = files().read(path).value();
    size_t header = 0;
    while (text[header] == '#' || text[header] == '\n') header = text.find('\n', header) + 1;
    const std::string key = text.substr(header, text.find_first_of("\t\n", header) - header);
    const TableFile file(path, text, key);
    const int column = file.column(name);
    for (size_t row = 0; column >= 0 && row < file.rows(); ++row) {
      std::string list(file.cell(row, column).value_or(""));
      std::ranges::replace_if(
          list, [](char mark) { return std::strchr(",;:&", mark); }, '|');
      for (std::string& value : splitUnquoted(list, '|')) {
        if (value != "0") cells.push_back({std::move(value), path});
      }
    }
  }

  bool isIn(const std::string& value, const std::string& target) {
    if (target == "picture" || target == "file") return files().exists(value);
    if (target == "layout") return files().exists(value + ".layout");
    if (target == "text") return tables::translation->has(value);
    const auto [known, isNew] = values_.try_emplace(target);
    if (isNew) {
      for (const Cell& cell : cellsOf(target)) known->second.insert(cell.value);
    }
    return known->second.contains(value);
  }

  void expectUnique(const std::string& column) {
    std::map<std::string, std::string> seen;
    for (const Cell& cell : cellsOf(column)) {
      const auto [first, isNew] = seen.emplace(cell.value, cell.file);
      EXPECT_TRUE(isNew) << column << " " << cell.value << " appears in " << first->second
                         << " and in " << cell.file;
    }
  }

  void expectReferences(const std::string& column, std::span<const std::string> targets) {
    for (const Cell& cell : cellsOf(column)) {
      if (std::ranges::none_of(targets, [&](auto& target) { return isIn(cell.value, target); })) {
        ADD_FAILURE() << cell.file << ": " << column << " " << cell.value
                      << " refers to no existing " << targets[0];
      }
    }
  }

  void follow(const NoteLine& line) {
    const std::vector<std::string> words = splitUnquoted(line.text, ' ');
    if (words.size() == 2 && words[0] == "unique") return expectUnique(words[1]);
    const auto arrow = std::ranges::find(words, "->");
    ASSERT_GE(words.end() - arrow, 2)
        << line.folder << ": '" << line.text << "' isn't a reference such as gift.items -> item.id";
    for (auto column = words.begin(); column != arrow; ++column) {
      expectReferences(*column, {arrow + 1, words.end()});
    }
  }

 private:
  std::vector<std::string> paths_;
  std::map<std::string, std::vector<Cell>> cells_;
  std::map<std::string, std::set<std::string>> values_;
};

TEST_F(References, LeadSomewhere) {
  for (const NoteLine& line : linesBesideTables("references.txt")) follow(line);
}

}  // namespace
}  // namespace vyn
