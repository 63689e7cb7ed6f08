#include "game/events/common/point_track.h"

#include <algorithm>
#include <cmath>

namespace vyn {

int PointTrack::levelAt(int points) const {
  int level = levels;
  while (level > 0 && pointLev(level) > points) --level;
  return level;
}

PointTrack::Progress PointTrack::progressAt(int points) const {
  const int goal = std::min(levelAt(points) + 1, levels);
  const int before = goal > 1 ? pointLev(goal - 1) : 0;
  return {points - before, pointLev(goal) - before};
}

float PointTrack::Progress::percent() const {
  if (span <= 0) return 0;
  const float exact = 100 * static_cast<float>(done) / static_cast<float>(span);
  if (exact > 99 && exact < 100) return 99;
  return exact > 0 && exact < 1 ? 1 : exact;
}

int PointTrack::pointsMissing(int points) const {
  const int level = levelAt(points);
  return level < levels ? pointLev(level + 1) - points : 0;
}

int PointTrack::price(int points) const {
  return static_cast<int>(std::ceil(points * exchangeRate));
}

std::vector<PointTrack::Gift> PointTrack::due(int points, int paidNormal, int paidSpecial,
                                              bool hasItem) const {
  std::vector<Gift> gifts;
  for (int level = 1; level <= levelAt(points); ++level) {
    if (level > paidNormal) gifts.push_back(normal(level));
    if (level > paidSpecial && hasItem) gifts.push_back(special(level));
  }
  return gifts;
}

}  // namespace vyn
