#include "server/crowd.h"

#include <algorithm>
#include <cmath>

namespace server {

// The finisher of SplitMix64.
uint64_t mixed(uint64_t seed, uint64_t which) {
  uint64_t bits = (seed + 1) * 0x9e3779b97f4a7c15 + which * 0xd1b54a32d192ed03;
  bits = (bits ^ (bits >> 30)) * 0xbf58476d1ce4e5b9;
  bits = (bits ^ (bits >> 27)) * 0x94d049bb133111eb;
  return bits ^ (bits >> 31);
}

Value Crowd::Deed::person() const {
  constexpr int neighbours = 648;  // eight of each level
  return neighbour(static_cast<int>(mixed(chance, 0) % neighbours));
}

int Crowd::Deed::number(int first, int last, int which) const {
  const uint64_t range = static_cast<uint64_t>(std::max(last - first, 0)) + 1;
  return first + static_cast<int>(mixed(chance, static_cast<uint64_t>(which) + 1) % range);
}

// Each action has a stretch of time to itself, and happens at some point in it.
Crowd::Deed Crowd::deed(int64_t index) const {
  const uint64_t chance = mixed(static_cast<uint64_t>(seed), static_cast<uint64_t>(index));
  const double stretch = 3600 / perHour, part = static_cast<double>(chance % 1000) / 1000;
  const double after = (static_cast<double>(index) + part) * stretch;
  return {index, since + static_cast<int64_t>(std::ceil(after)), chance};
}

int64_t Crowd::count(int64_t now) const {
  if (now < since || perHour <= 0) return 0;
  const auto begun = static_cast<int64_t>(static_cast<double>(now - since) * perHour / 3600);
  int64_t count = std::max<int64_t>(begun - 1, 0);
  while (deed(count).time <= now) ++count;
  return count;
}

std::vector<Crowd::Deed> Crowd::latest(int64_t after, int64_t now, int max) const {
  std::vector<Deed> deeds;
  for (int64_t index = count(now) - 1; index >= 0 && std::ssize(deeds) < max; --index) {
    const Deed next = deed(index);
    if (next.time <= after) break;
    deeds.push_back(next);
  }
  return deeds;
}

SharedBoss bossAfterDamage(const std::vector<int64_t>& lives, int64_t damage) {
  int fallen = 0;
  for (int64_t life : lives) {
    if (damage < life) return {fallen, life - damage};
    damage -= life;
    ++fallen;
  }
  return {fallen, 0};
}

}  // namespace server
