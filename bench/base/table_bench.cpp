#include <cstdlib>
#include <filesystem>

#include "base/data/config_table.h"
#include "bench/bench.h"
#include "engine/core/random.h"
#include "engine/files/files.h"

namespace vyn {
namespace {

constexpr int rows = 3000, numbers = 69, texts = 30;

// A large table: an id, then numbers of all sizes, then paths and empty cells.
std::string largeTable() {
  engine::Dice dice;
  dice.setSeed(1);
  std::string text = "id";
  for (int i = 1; i <= numbers + texts; ++i) text += "\tc" + std::to_string(i);
  for (int row = 0; row < rows; ++row) {
    text += "\n" + std::to_string(10000 + row);
    for (int i = 0; i < numbers; ++i) {
      text += "\t" + std::to_string(dice.whole(0, i % 2 ? 99 : 99999));
    }
    for (int i = 0; i < texts; ++i) {
      text += i % 3 ? "\t" : "\timages/icon/item_" + std::to_string(dice.whole(1, 999)) + ".png";
    }
  }
  return text + "\n";
}

struct LargeTable : ConfigTable {
  std::vector<Column<int>> numberColumns;
  std::vector<Column<std::string>> textColumns;
  LargeTable() {
    for (int i = 1; i <= numbers; ++i) numberColumns.emplace_back(this, "c" + std::to_string(i));
    for (int i = numbers + 1; i <= numbers + texts; ++i) {
      textColumns.emplace_back(this, "c" + std::to_string(i));
    }
    parse("large");
  }
};

template <class Take>
void eachCell(const std::string& text, Take take) {
  size_t start = 0;
  int column = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '\t' && text[i] != '\n') continue;
    take(column, &text[start], i - start);
    column = text[i] == '\n' ? 0 : column + 1;
    start = i + 1;
  }
}

// The large table in a folder of its own, for as long as it is measured.
struct TableOnDisk {
  std::string folder = std::filesystem::temp_directory_path() / "vyn_table_bench/";
  std::string text = largeTable();
  TableOnDisk() {
    engine::writeFile(folder + "tables/large.tsv", text);
    engine::files().setSearchFolders({folder});
  }
  ~TableOnDisk() { std::filesystem::remove_all(folder); }
};

Bench loading("loading a table of 3,000 x 100 / finding the cells of its text", 3, [] {
  TableOnDisk disk;
  return slowdown([] { LargeTable table; },
                  [&] {
                    size_t length = 0;
                    eachCell(disk.text, [&](int, const char*, size_t size) { length += size; });
                    keep(length);
                  });
});

Bench reading("loading it and asking for every cell / keeping every cell in plain lists", 3, [] {
  TableOnDisk disk;
  auto ours = [] {
    LargeTable table;
    for (int id : table.ids()) {
      for (auto& column : table.numberColumns) keep(column(id));
      for (auto& column : table.textColumns) keep(column(id));
    }
  };
  auto plain = [&] {
    std::vector<std::vector<int>> kept(numbers + 1);
    std::vector<std::vector<std::string>> keptTexts(texts);
    eachCell(disk.text, [&](int column, const char* cell, size_t size) {
      if (column <= numbers) {
        kept[static_cast<size_t>(column)].push_back(std::atoi(cell));
      } else {
        keptTexts[static_cast<size_t>(column - numbers - 1)].emplace_back(cell, size);
      }
    });
    keep(kept);
  };
  return slowdown(ours, plain);
});

}  // namespace
}  // namespace vyn
