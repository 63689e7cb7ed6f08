#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/geometry.h"

// How the text in a table's cell becomes a value. Every reader returns false where the cell holds
// no value of its kind; the column's default then counts.
namespace vyn {

template <class T>
using CellReader = bool (*)(std::string_view cell, T& value);

// The usual reader for each type.
bool readCell(std::string_view cell, int& value);  // a fraction is cut off
bool readCell(std::string_view cell, int64_t& value);
bool readCell(std::string_view cell, double& value);
bool readCell(std::string_view cell, float& value);
bool readCell(std::string_view cell, bool& value);         // only 1 is yes
bool readCell(std::string_view cell, std::string& value);  // "::" is a line break
bool readCell(std::string_view cell, engine::Color& value);
// Lists are separated by "|". Pieces that aren't numbers are left out of a list of numbers.
bool readCell(std::string_view cell, std::vector<int>& value);
bool readCell(std::string_view cell, std::vector<double>& value);
bool readCell(std::string_view cell, std::vector<std::string>& value);
// Groups: "1,2|3,4".
bool readCell(std::string_view cell, std::vector<std::vector<int>>& value);
// For columns where an empty cell means something of its own.
template <class T>
bool readCell(std::string_view cell, std::optional<T>& value) {
  T found{};
  if (!readCell(cell, found)) return cell.empty();
  value = std::move(found);
  return true;
}

// Readers to name where a column means something else:
//   Column<double> weaken{this, "collision_weaken", 1, dividedBy<10000>};

// A text in which "|" is a line break as well.
bool lines(std::string_view cell, std::string& value);
// An empty cell is a list with one empty text.
bool emptyKept(std::string_view cell, std::vector<std::string>& value);

// A list that begins with 0 is empty.
bool zeroIsNone(std::string_view cell, std::vector<int>& value);
// Every whole number in the cell, whatever stands between them.
bool anyNumbers(std::string_view cell, std::vector<int>& value);

template <int divisor>
bool dividedBy(std::string_view cell, double& value) {
  if (!readCell(cell, value)) return false;
  value /= divisor;
  return true;
}

bool readList(std::string_view cell, char separator, std::vector<int>& value);
bool readList(std::string_view cell, char separator, std::vector<double>& value);
bool readList(std::string_view cell, char separator, std::vector<std::string>& value);
template <char separator, class T>
bool separatedBy(std::string_view cell, std::vector<T>& value) {
  return readList(cell, separator, value);
}

}  // namespace vyn
