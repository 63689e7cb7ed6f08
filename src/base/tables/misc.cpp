#include "base/tables/misc.h"

#include "base/text/text.h"
#include "engine/core/fence.h"

namespace vyn {

MiscRows::MiscRows(const std::string& table) {
  engine::Trail here("table", table);
  for (const TableFile& file : readTable(table, "key")) {
    int value = file.column("value"), kind = file.column("parse");
    auto textOf = [&](size_t row, int column) {
      std::string text;
      if (column >= 0) readCell(file.cell(row, column).value_or(""), text);
      return text;
    };
    for (size_t row = 0; row < file.rows(); ++row) {
      const std::string key = textOf(row, file.keyColumn());
      if (rows_.contains(key)) engine::reportError("the key '" + key + "' appears twice");
      rows_[key] = {textOf(row, value), textOf(row, kind)};
    }
  }
}

engine::Value MiscRows::getValue(std::string_view key) const {
  auto found = rows_.find(std::string(key));
  if (found == rows_.end()) return {};
  const auto& [value, kind] = found->second;
  switch (int number = 1; readCell(kind, number), number) {
    case 1:
      return value;
    case 2:
      if (auto read = engine::toNumber(value)) return *read;
      return {};
    case 3:
      return split(value);
    case 4:
      return splitToNumber<double>(value, '|');
    default:
      return {};
  }
}

std::string MiscRows::take(const char* key) {
  auto row = rows_.extract(key);
  return row ? std::move(row.mapped().value) : std::string();
}

std::string MiscRows::text(const char* key) { return take(key); }

double MiscRows::number(const char* key) { return engine::toNumber(take(key)).value_or(0); }

static int wholeNumber(const char* key, double number) {
  const int whole = engine::Value(number).toInt();
  if (whole != number) engine::reportError(std::string(key) + " must be a whole number");
  return whole;
}

int MiscRows::integer(const char* key) { return wholeNumber(key, number(key)); }

std::vector<int> MiscRows::integers(const char* key) {
  std::vector<int> wholes;
  for (double number : numbers(key)) wholes.push_back(wholeNumber(key, number));
  return wholes;
}

double MiscRows::ratio(const char* key, double of) {
  if (!rows_.contains(key)) return 0;
  std::string value = take(key);
  auto number = engine::toNumber(value);
  if (!number) throw Error(std::string(key) + " must be a number, not '" + value + "'");
  return *number / of;
}

std::vector<double> MiscRows::numbers(const char* key, char separator) {
  return splitToNumber<double>(take(key), separator);
}

std::vector<std::string> MiscRows::texts(const char* key) { return split(take(key)); }

std::vector<std::string> MiscRows::textsEmptyKept(const char* key) {
  if (!rows_.contains(key)) return {};
  return splitText(take(key), '|');
}

int MiscRows::numberBeforeColon(const char* key) {
  if (!rows_.contains(key)) return 0;
  std::string value = take(key);
  size_t colon = value.find(':');
  if (colon == value.npos) throw Error(std::string(key) + " has no ':' in '" + value + "'");
  return engine::Value(value.substr(0, colon)).toInt();
}

std::vector<std::vector<int>> MiscRows::groups(const char* key) {
  std::vector<std::vector<int>> groups;
  readCell(take(key), groups);
  return groups;
}

MiscTable::MiscTable() : MiscRows("misc") {
  if (!getValue("auto_battle_open_level").isNothing()) autoBattleOpenLevel = 3;
  take("auto_battle_open_level");
  for (const std::vector<int>& pair : groups("valentine_present_item")) {
    if (pair.empty()) throw Error("valentine_present_item has an empty pair");
    valentinePresentItems.push_back(pair[0]);
    valentinePresentItems2.push_back(pair.size() > 1 ? pair[1] : 0);
  }
}

}  // namespace vyn
