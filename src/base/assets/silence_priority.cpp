#include "base/assets/silence_priority.h"

#include <algorithm>
#include <cctype>

#include "base/data/cells.h"
#include "base/data/table_file.h"
#include "base/text/text.h"
#include "engine/core/fence.h"

namespace vyn {
using engine::reportError;
namespace {

enum RowType { File = 1, Figure = 2, Sounds = 3, Pattern = 100 };

bool isForUs(std::string_view version) {
  const std::vector<std::string> tags = split(version);
  return std::ranges::any_of(tags,
                             [](const std::string& tag) { return tag == "all" || tag == "us"; });
}

std::string itself(char letter) {
  const bool isPlain = std::isalnum(static_cast<unsigned char>(letter)) || letter == '_';
  return (isPlain ? "" : "\\") + std::string(1, letter);
}

std::string afterPercent(char letter, bool inSet) {
  if (letter == 'd') return "\\d";
  if (letter == 'w') return inSet ? "a-zA-Z0-9" : "[a-zA-Z0-9]";
  return itself(letter);
}

}  // namespace

std::regex readPattern(std::string_view pattern) {
  std::string regex;
  bool inSet = false;
  for (size_t i = 0; i < pattern.size(); ++i) {
    const char letter = pattern[i];
    const bool isAnchor = (letter == '^' && i == 0) || (letter == '$' && i + 1 == pattern.size());
    if (letter == '%' && i + 1 < pattern.size()) {
      regex += afterPercent(pattern[++i], inSet);
    } else if (inSet || letter == '[') {
      inSet = letter != ']';
      regex += letter;
    } else if (letter == '-' && i > 0) {
      regex += "*?";
    } else if (isAnchor || std::string_view(".*+?").find(letter) != std::string_view::npos) {
      regex += letter;
    } else {
      regex += itself(letter);
    }
  }
  return std::regex(regex);
}

SilencePriorityTable::SilencePriorityTable() {
  for (const TableFile& file : readTable("silence_priority", "path")) {
    const int version = file.column("version"), path = file.column("path"),
              type = file.column("type"), value = file.column("priority");
    if (std::min({version, type, value}) < 0)
      throw engine::Error("silence_priority needs the columns version, type and priority");
    for (size_t row = 0; row < file.rows(); ++row) {
      if (!isForUs(file.cell(row, version).value_or(""))) continue;
      int kind = 0;
      double priority = 0;
      if (!readCell(file.cell(row, type).value_or(""), kind)) file.reportBadCell(row, "type");
      if (!readCell(file.cell(row, value).value_or(""), priority))
        file.reportBadCell(row, "priority");
      add(std::string(file.cell(row, path).value_or("")), kind, priority);
    }
  }
}

void SilencePriorityTable::add(const std::string& path, int kind, double priority) {
  switch (kind) {
    case File:
      files_[path] = priority;
      break;
    case Figure:
      for (const char* ending : {".atlas", ".json", ".png"}) files_[path + ending] = priority;
      break;
    case Sounds:
      for (int i = 1; i <= 9; ++i) {
        for (const char* ending : {".mp3", ".ogg"})
          files_[path + std::to_string(i) + ending] = priority;
      }
      break;
    case Pattern:
      try {
        patterns_.emplace_back(readPattern(path), priority);
      } catch (const std::regex_error& error) {
        reportError("silence_priority: '" + path + "' isn't a valid pattern: " + error.what());
      }
      break;
    default:
      break;
  }
}

double SilencePriorityTable::priority(const std::string& path) const {
  for (const auto& [pattern, priority] : patterns_) {
    if (std::regex_search(path, pattern)) return priority;
  }
  auto found = files_.find(path);
  return found == files_.end() ? 0 : found->second;
}

double priorityOfKind(std::string_view path) {
  constexpr std::pair<std::string_view, double> kinds[] = {{"web/skeletons", 1},
                                                           {"web/windows", 2},
                                                           {"web/sound/battle", 6},
                                                           {"web/sound", 4},
                                                           {"web/images/maps/map_images", 5},
                                                           {"web/images/activities", 3}};
  for (const auto& [part, priority] : kinds) {
    if (path.find(part) != std::string_view::npos) return priority;
  }
  return 0;
}

}  // namespace vyn
