#include "base/data/cells.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "base/text/colors.h"
#include "base/text/text.h"
#include "engine/core/text.h"

namespace vyn {
namespace {

template <class Whole>
bool readWhole(std::string_view cell, Whole& value) {
  // Nearly every number is a plain one.
  const char* end = cell.data() + cell.size();
  auto [stop, error] = std::from_chars(cell.data(), end, value);
  if (error == std::errc() && stop == end) return true;
  std::optional<double> number = engine::toNumber(cell);
  constexpr double limit = static_cast<double>(std::numeric_limits<Whole>::max());
  if (!number || std::fabs(*number) >= limit) return false;
  value = static_cast<Whole>(*number);
  return true;
}

}  // namespace

bool readCell(std::string_view cell, int& value) { return readWhole(cell, value); }
bool readCell(std::string_view cell, int64_t& value) { return readWhole(cell, value); }

bool readCell(std::string_view cell, double& value) {
  std::optional<double> number = engine::toNumber(cell);
  if (number) value = *number;
  return number.has_value();
}

bool readCell(std::string_view cell, float& value) {
  double number = 0;
  if (!readCell(cell, number)) return false;
  value = static_cast<float>(number);
  return true;
}

bool readCell(std::string_view cell, bool& value) {
  double number = 0;
  if (!readCell(cell, number)) return false;
  value = number == 1;
  return true;
}

bool readCell(std::string_view cell, std::string& value) {
  value = cell;
  for (size_t at = value.find("::"); at != value.npos; at = value.find("::", at + 1)) {
    value.replace(at, 2, "\n");
  }
  return true;
}

bool readCell(std::string_view cell, engine::Color& value) {
  auto color = cell.starts_with('#') ? convertHex2RGB(cell) : hex2color4b(cell, cell.size() == 8);
  if (color) value = *color;
  return color.has_value();
}

bool readList(std::string_view cell, char separator, std::vector<int>& value) {
  value = splitToNumber(cell, separator);
  return !cell.empty();
}

bool readList(std::string_view cell, char separator, std::vector<double>& value) {
  value = splitToNumber<double>(cell, separator);
  return !cell.empty();
}

bool readList(std::string_view cell, char separator, std::vector<std::string>& value) {
  std::string text;
  readCell(cell, text);
  value = split(text, separator);
  return !cell.empty();
}

bool readCell(std::string_view cell, std::vector<int>& value) { return readList(cell, '|', value); }
bool readCell(std::string_view cell, std::vector<double>& value) {
  return readList(cell, '|', value);
}
bool readCell(std::string_view cell, std::vector<std::string>& value) {
  return readList(cell, '|', value);
}

bool readCell(std::string_view cell, std::vector<std::vector<int>>& value) {
  for (const std::string& group : split(cell)) value.push_back(splitToNumber(group, ','));
  return !cell.empty();
}

bool lines(std::string_view cell, std::string& value) {
  readCell(cell, value);
  std::replace(value.begin(), value.end(), '|', '\n');
  // Numbers in a sentence get thousands separators, those in the pattern of a date don't.
  const bool isPattern = value.find("%m") != value.npos;
  for (size_t at = 0; !isPattern && (at = value.find("%d", at)) != value.npos; at += 3) {
    value.insert(at + 1, 1, '\'');
  }
  return true;
}

bool emptyKept(std::string_view cell, std::vector<std::string>& value) {
  std::string text;
  readCell(cell, text);
  value = splitText(text, '|');
  return true;
}

bool zeroIsNone(std::string_view cell, std::vector<int>& value) {
  if (!readCell(cell, value)) return false;
  if (!value.empty() && value[0] == 0) value.clear();
  return true;
}

bool anyNumbers(std::string_view cell, std::vector<int>& value) {
  value = parseNumberArray(cell);
  return true;
}

}  // namespace vyn
