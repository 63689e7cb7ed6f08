#include "base/names/names.h"

#include <map>

namespace vyn {
namespace {

struct NamedNumber {
  std::string_view family, name;
  int value;
};

constexpr NamedNumber rows[] = {
#include "names/lookup.inc"
};

}  // namespace

std::string_view nameOf(std::string_view family, int value) {
  static const auto names = [] {
    std::map<std::pair<std::string_view, int>, std::string_view> map;
    for (const NamedNumber& row : rows) map.emplace(std::pair(row.family, row.value), row.name);
    return map;
  }();
  auto found = names.find({family, value});
  return found == names.end() ? std::string_view() : found->second;
}

std::optional<int> valueOf(std::string_view family, std::string_view name) {
  static const auto values = [] {
    std::map<std::pair<std::string_view, std::string_view>, int> map;
    for (const NamedNumber& row : rows) map.emplace(std::pair(row.family, row.name), row.value);
    return map;
  }();
  auto found = values.find({family, name});
  if (found == values.end()) return std::nullopt;
  return found->second;
}

}  // namespace vyn
