#pragma once

#include "walks/life/resident.h"

namespace vyn {

// Taps, one after the other, as far as they lead. '#' is any of the first rows, "at" taps whatever
// takes the touch at that place, and what follows a colon is written there. "wait" and "sleep" are
// as in a walk.
struct Errand {
  double share;  // of the visits
  std::vector<std::string> taps;
};

void go(const Errand& errand, Resident& player);
// Does each in its share of the visits, beginning with this button at home.
void goSome(const std::vector<Errand>& errands, const char* homeButton, Resident& player);
std::string anyRow(std::string place, Resident& player);

}  // namespace vyn
