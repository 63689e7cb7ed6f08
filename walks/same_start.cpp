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

}  // namespace vyn
