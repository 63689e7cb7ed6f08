#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace vyn {

// A file of rows as it stands in content/tables: the first line names the columns, the cells are
// separated by tabs. Blank lines and lines that begin with "#" are skipped.
//
// A line that can't be understood is reported with its place and left out; the rest is read.
class TableFile {
 public:
  // `path` appears in error messages. The key column must be filled in every row.
  TableFile(std::string path, std::string text, std::string_view keyColumn);

  size_t rows() const { return columns_.empty() ? 0 : cells_.size() / (columns_.size() + 1); }
  // The position of a column, or -1 when the file lacks it.
  int column(std::string_view name) const;
  int keyColumn() const { return keyColumn_; }
  void renameColumn(std::string_view from, std::string_view to);

  // Nothing for a cell that isn't there: a line may leave out cells at its end.
  std::optional<std::string_view> cell(size_t row, int column) const {
    const uint32_t* start = &cells_[row * (columns_.size() + 1) + static_cast<size_t>(column)];
    if (start[0] == start[1]) return std::nullopt;
    return std::string_view(text_).substr(start[0], start[1] - start[0] - 1);
  }

  // Reports that a cell holds nothing that its column understands.
  void reportBadCell(size_t row, std::string_view column) const;

 private:
  void readLine(size_t begin, size_t end);
  std::string placeOf(size_t offset) const;

  std::string path_;
  std::string text_;
  std::vector<std::string> columns_;
  int keyColumn_ = -1;
  // For each row where its cells begin in the text, and one past the separator of the last.
  std::vector<uint32_t> cells_;
};

// The files of a table: every "NAME.tsv" and "NAME.ANYTHING.tsv" below "tables/". Their rows count
// in this order: outer folders first, plain names first, then by the alphabet. Throws when there is
// none.
std::vector<TableFile> readTable(const std::string& name, std::string_view keyColumn);

}  // namespace vyn
