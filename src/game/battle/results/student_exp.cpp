#include "game/battle/results/student_exp.h"

#include <cmath>

#include "base/registered.h"

namespace vyn {

StudentExp getStudentExp(int base, int multiplier) {
  double ratio = 1;
  for (const MentorRatio& mentor : Registered<MentorRatio>::all()) ratio = mentor.ratio();
  return getStudentExp(base, multiplier, ratio);
}

StudentExp getStudentExp(int base, int multiplier, double ratio) {
  constexpr double roundingError = 1e-9;
  return {std::llround(std::ceil(base * (multiplier + ratio - 1) - roundingError)),
          std::llround(base * (ratio - 1))};
}

}  // namespace vyn
