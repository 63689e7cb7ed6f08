#pragma once

#include <cstdint>

namespace vyn {

// The player's experience for a stage, and the part of it that is owed to a mentor.
struct StudentExp {
  int64_t exp = 0, bonus = 0;
};
StudentExp getStudentExp(int base, int multiplier);
StudentExp getStudentExp(int base, int multiplier, double mentorRatio);
// Registered by the feature that knows the player's mentor: the factor that the two have reached,
// or 1.
struct MentorRatio {
  double (*ratio)();
};

}  // namespace vyn
