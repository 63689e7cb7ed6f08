#include "walks/deterministic_runs.h"

#include <clocale>
#include <cstdlib>
#include <ctime>

#include "engine/core/object.h"
#include "engine/core/random.h"
#include "engine/core/run_start.h"

namespace vyn {
namespace {

std::string chosen(const char* name, const char* usual) {
  const char* words = std::getenv(name);
  return words ? words : usual;
}

// In the zone that is used.
double readMoment(const std::string& words) {
  std::tm fields{};
  const char* end = strptime(words.c_str(), "%Y-%m-%d %H:%M", &fields);
  if (!end || *end)
    throw engine::Error("expected a date and time such as 2038-02-01 20:00, not '" + words + "'");
  fields.tm_isdst = -1;
  return static_cast<double>(std::mktime(&fields));
}

}  // namespace

void useZone(const std::string& zone) {
  setenv("TZ", zone.c_str(), 1);
  tzset();
}

void makeRunsDeterministic() {
  useZone(chosen("ZONE", "UTC"));
  engine::fixedRunStart = {.seed = std::stoull(chosen("DICE", "1")),
                           .wall = readMoment(chosen("MOMENT", "2024-01-10 12:00"))};
  std::setlocale(LC_ALL, "C");
}

void reseedDice() { engine::dice().setSeed(engine::fixedRunStart.seed.value()); }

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
