#include "game/events/common/point_track_table.h"

namespace vyn {

int PointTrackTable::pointLev(int level) const {
  int points = 0;
  for (int id = 1; has(level) && id <= level; ++id) points += scorePoint(id);
  return points;
}

PointTrack PointTrackTable::track(PointTrack track) const {
  track.pointLev = [this](int level) { return pointLev(level); };
  track.normal = [this](int level) -> PointTrack::Gift {
    return {normalGift(level), numNormal(level)};
  };
  track.special = [this](int level) -> PointTrack::Gift {
    return {specialGift(level), numSpecial(level)};
  };
  return track;
}

}  // namespace vyn
