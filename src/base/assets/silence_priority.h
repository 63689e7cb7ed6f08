#pragma once

#include <regex>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

namespace vyn {

// The order in which files are downloaded in the background. Higher numbers come first.
class SilencePriorityTable {
 public:
  SilencePriorityTable();
  // 0 for a file that no row matches.
  double priority(const std::string& path) const;

 private:
  void add(const std::string& path, int kind, double priority);

  std::unordered_map<std::string, double> files_;
  std::vector<std::pair<std::regex, double>> patterns_;
};

// Used where the table has no priority above 0.
double priorityOfKind(std::string_view path);

// The patterns of the table have "%d" for digits, "%w" for letters and digits, "%" before a letter
// that means itself, and "-" for as few repetitions as possible.
std::regex readPattern(std::string_view pattern);

}  // namespace vyn
