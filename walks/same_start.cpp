#include "walks/same_start.h"

#include <clocale>
#include <cstdlib>
#include <ctime>

#include "engine/core/random.h"
#include "engine/core/run_start.h"

namespace vyn {

void beginRunsAlike() {
  constexpr double noonOfAWednesday = 1704888000;  // 2024-01-10 12:00 UTC
  const char* chosen = std::getenv("DICE");
  engine::fixedRunStart = {.seed = chosen ? std::strtoull(chosen, nullptr, 10) : 1,
                           .wall = noonOfAWednesday};
  setenv("TZ", "UTC", 1);
  tzset();
  std::setlocale(LC_ALL, "C");
}

void rewindDice() { engine::dice().setSeed(engine::fixedRunStart.seed.value()); }

double nextFrameLength() {
  constexpr int betweenHitches = 40;
  const auto chosen = [](const char* name, double otherwise) {
    const char* number = std::getenv(name);
    return number ? std::atof(number) : otherwise;
  };
  static const double usual = 1 / chosen("FPS", 30), hitch = chosen("HITCH", usual);
  static int count = 0;
  return ++count % betweenHitches == 0 ? hitch : usual;
}

}  // namespace vyn
