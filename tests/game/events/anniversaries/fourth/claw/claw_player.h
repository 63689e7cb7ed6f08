#pragma once

#include "server/world.h"

namespace vyn {

// Plays the claw machine as a person does: sees a little late, stops a little beside the doll, and
// hesitates before the grab.
struct ClawPlayer {
  double reaction = 0.2;    // seconds from seeing the claw over the doll to the finger
  double hesitation = 0.3;  // at most this long before each movement
  bool choosesWell = true;  // what brings the most in the time that is left; else any doll
};

struct ClawResult {
  int games = 0, caught = 0, grabs = 0;
  double worth = 0;  // of what the dolls brought, in days of an ordinary player's income
};

// Each game takes a coin, or crystals.
ClawResult playClaw(server::World& world, const std::string& token, const ClawPlayer& player,
                    int games);
// The share of a day's income at level 40 that a gift is worth.
double worthOf(int gift);

}  // namespace vyn
