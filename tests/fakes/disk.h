#pragma once

#include <atomic>
#include <cstdint>
#include <limits>

namespace engine {

// The ways in which a disk can fail. Every file that this program writes, renames or deletes goes
// through it, whichever thread does so.
struct Disk {
  static constexpr int64_t unlimited = std::numeric_limits<int64_t>::max();
  // Bytes until it is full.
  std::atomic<int64_t> room = unlimited;
  // After this many changes, the program is killed in the middle of the next one.
  std::atomic<int64_t> changesUntilKill = unlimited;
};
Disk& disk();

}  // namespace engine
