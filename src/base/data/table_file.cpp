#include "base/data/table_file.h"

#include <algorithm>

#include "base/vyn.h"
#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"

namespace vyn {
namespace {

// The files of each table, so that the folders are searched once and not for every table.
class TableIndex {
 public:
  std::vector<std::string> pathsOf(const std::string& name) {
    if (folders_ != files().searchFolders() || !paths_.contains(name)) search();
    auto found = paths_.find(name);
    return found == paths_.end() ? std::vector<std::string>() : found->second;
  }

 private:
  void search() {
    folders_ = files().searchFolders();
    paths_.clear();
    for (const std::string& path : files().list("tables", ".tsv")) {
      const size_t name = path.rfind('/') + 1;
      paths_[path.substr(name, path.find('.', name) - name)].push_back(path);
    }
    const auto rank = [](const std::string& path) {
      return std::pair(std::ranges::count(path, '/'), std::ranges::count(path, '.'));
    };
    for (auto& [name, paths] : paths_) std::ranges::stable_sort(paths, {}, rank);
  }

  std::vector<std::string> folders_;
  std::map<std::string, std::vector<std::string>> paths_;
};

}  // namespace

TableFile::TableFile(std::string path, std::string text, std::string_view keyColumn)
    : path_(std::move(path)), text_(std::move(text)) {
  for (size_t begin = 0; begin < text_.size();) {
    size_t end = std::min(text_.find('\n', begin), text_.size());
    size_t next = end + 1;
    if (end > begin && text_[end - 1] == '\r') --end;
    bool skipped = text_[begin] == '#' || text_.find_first_not_of(" \t", begin) >= end;
    if (!skipped) readLine(begin, end);
    // Files written by dev/model_tools.h have a line of titles above the names, with the key's name
    // in both.
    if (rows() == 1 && cell(0, keyColumn_) == keyColumn) {
      columns_.clear();
      cells_.clear();
      readLine(begin, end);
      keyColumn_ = column(keyColumn);
    }
    if (!skipped && keyColumn_ < 0) {
      keyColumn_ = column(keyColumn);
      if (keyColumn_ < 0) {
        reportError(placeOf(begin) + " has no column '" + std::string(keyColumn) + "'");
        columns_.clear();
        return;
      }
      auto lines = std::count(text_.begin() + static_cast<ptrdiff_t>(end), text_.end(), '\n');
      cells_.reserve(static_cast<size_t>(lines + 1) * (columns_.size() + 1));
    }
    begin = next;
  }
}

void TableFile::readLine(size_t begin, size_t end) {
  if (columns_.empty()) {
    for (size_t start = begin; start <= end;) {
      size_t stop = std::min(text_.find('\t', start), end);
      columns_.push_back(text_.substr(start, stop - start));
      start = stop + 1;
    }
    return;
  }
  size_t row = cells_.size(), cells = 1;
  cells_.push_back(static_cast<uint32_t>(begin));
  for (size_t i = begin; i < end; ++i) {
    if (text_[i] != '\t') continue;
    cells_.push_back(static_cast<uint32_t>(i + 1));
    ++cells;
  }
  if (cells > columns_.size()) {
    cells_.resize(row);
    reportError(placeOf(begin) + " has " + std::to_string(cells) + " cells for " +
                std::to_string(columns_.size()) + " columns");
    return;
  }
  cells_.resize(row + columns_.size() + 1, static_cast<uint32_t>(end + 1));
}

int TableFile::column(std::string_view name) const {
  auto found = std::ranges::find(columns_, name);
  return found == columns_.end() ? -1 : static_cast<int>(found - columns_.begin());
}

void TableFile::renameColumn(std::string_view from, std::string_view to) {
  if (int at = column(from); at >= 0) columns_[static_cast<size_t>(at)] = to;
}

void TableFile::reportBadCell(size_t row, std::string_view name) const {
  engine::reportError(placeOf(cells_[row * (columns_.size() + 1)]) + ": '" +
                      std::string(cell(row, column(name)).value_or("")) +
                      "' isn't a valid value for '" + std::string(name) + "'");
}

std::string TableFile::placeOf(size_t offset) const {
  auto here = text_.begin() + static_cast<ptrdiff_t>(offset);
  return path_ + ", line " + std::to_string(1 + std::count(text_.begin(), here, '\n'));
}

std::vector<TableFile> readTable(const std::string& name, std::string_view keyColumn) {
  const std::vector<std::string> paths = singleton<TableIndex>().pathsOf(name);
  std::vector<TableFile> tables;
  for (const std::string& path : paths) {
    if (auto text = files().read(path)) tables.emplace_back(path, std::move(*text), keyColumn);
  }
  if (tables.empty()) throw Error("the table '" + name + "' is missing");
  return tables;
}

}  // namespace vyn
