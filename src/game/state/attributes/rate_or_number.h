#pragma once

#include <string_view>
#include <vector>

namespace vyn {

// A cell that holds an amount, or a share of something: "30" is 30, and "1500p" is 0.15 of it.
struct RateOrNumber {
  double value = 0;
  bool isRate = false;
};
bool readCell(std::string_view cell, RateOrNumber& amount);
bool readCell(std::string_view cell, std::vector<RateOrNumber>& amounts);

}  // namespace vyn
