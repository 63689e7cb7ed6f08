#pragma once

#include "walks/life/resident.h"

namespace vyn {

// Taps, one after the other, as far as they lead. '#' is any of the first rows, "at" stands before
// a sign over what is meant, and what follows a colon is written there. "wait" and "sleep" are as
// in a walk.
struct Errand {
  double share;  // of the visits
  std::vector<std::string> taps;
};

void go(const Errand& errand, Resident& player);
// Each as often as it is due, from the window to which this button at home leads.
void goSome(const std::vector<Errand>& errands, const char* homeButton, Resident& player);
std::string anyRow(std::string place, Resident& player);

}  // namespace vyn
