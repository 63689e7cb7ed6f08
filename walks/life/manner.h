#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace vyn {

// What a player is like, as traits separated by commas:
//
//   slow              reads each new window for a while before doing anything
//   pays              buys what is offered for money
//   shy               looks into nothing out of curiosity
//   at 7 20.5         plays at these hours of the day
//   every 5           comes only on every fifth day
//   without campaign  leaves out this habit (walks/life/habits)
//   only tasks        has this habit alone, and others that are named so
struct Manner {
  double secondsToRead = 0;
  bool pays = false, isShy = false;
  std::vector<double> hours{8, 12.5, 19.5};
  int daysBetween = 1;
  std::set<std::string> without, only;

  static Manner of(std::string_view words);
  bool has(const std::string& habit) const {
    return only.empty() ? !without.contains(habit) : only.contains(habit);
  }
};

}  // namespace vyn
