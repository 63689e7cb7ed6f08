#pragma once

#include <cstdint>
#include <optional>

namespace engine {

// What a run takes from the machine as it begins. A program whose runs must all be the same, such
// as the tests, sets it once; it outlasts endRun().
struct RunStart {
  std::optional<uint64_t> seed;  // of dice()
  std::optional<double> wall;    // of clock(), which then moves only with the frames
};
inline RunStart fixedRunStart;

}  // namespace engine
