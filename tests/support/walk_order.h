#pragma once

#include <algorithm>
#include <vector>

#include "walks/walk.h"

namespace vyn {

// All walks, those that begin before the login first. A copy of the process that takes such a one
// has no running game to end then.
inline std::vector<const Walk*> walksInOrder() {
  const auto beginsEarly = [](const Walk* walk) {
    try {
      return !walk->route().beginsAtHome;
    } catch (const Error&) {
      return false;  // its own test tells what is wrong
    }
  };
  std::vector<const Walk*> walks;
  for (const Walk& walk : allWalks()) walks.push_back(&walk);
  std::stable_partition(walks.begin(), walks.end(), beginsEarly);
  return walks;
}

}  // namespace vyn
