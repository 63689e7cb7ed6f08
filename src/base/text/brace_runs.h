#pragma once

#include <string>
#include <string_view>
#include <vector>

// Texts with places for values that are shown in another look: "{name} has passed {course}".
namespace vyn {

// A piece of a line. `value` is 0 for the template's own words, else the value's position from 1.
struct BraceRun {
  std::string text;
  size_t value = 0;
  friend bool operator==(const BraceRun&, const BraceRun&) = default;
};

// Each pair of braces takes the next value, whatever stands in it. The line ends early where a
// value is missing or a brace has no partner.
std::vector<BraceRun> braceRuns(std::string_view text, const std::vector<std::string>& values);

}  // namespace vyn
