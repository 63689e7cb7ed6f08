#pragma once

namespace vyn {

// Lets every run from now on begin alike, whatever the machine, the day and the runs before it: at
// noon on a Wednesday, in UTC, with the same dice for client and server. DICE=7 in the environment
// chooses other dice.
void beginRunsAlike();

// Back to those dice, in the middle of a run.
void rewindDice();

}  // namespace vyn
