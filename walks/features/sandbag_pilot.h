#pragma once

#include <cmath>

#include "game/events/minigames/flight/sandbag/sandbag_field.h"

namespace vyn {

// Where a careful player goes: to the lane that stays free the longest, past no pillow on the way
// there, and of several such to one with something to catch.
inline float laneToDodge(const SandbagField& field) {
  using Field = SandbagField;
  constexpr float body = 74, speed = 900;
  // How long it takes the next pillow of a lane to be where the hero is; 2 when none is near.
  const auto freeFor = [&](int lane) {
    float seconds = 2;
    for (const Field::Thing& thing : field.things()) {
      const float front = (thing.x - body - Field::heroX) / thing.speed;
      const bool isPast = thing.x + body < Field::heroX;
      if (thing.kind != Field::Thing::Pillow || thing.lane != lane || isPast) continue;
      seconds = std::min(seconds, std::max(front, 0.f));
    }
    return seconds;
  };
  float best = field.heroY(), bestWorth = -1;
  for (int lane = 0; lane < Field::lanes; ++lane) {
    float worth = std::min(freeFor(lane), 1.2f);
    for (int between = 0; between < Field::lanes; ++between) {
      const float y = Field::laneY(between);
      const bool isOnTheWay = (y - field.heroY()) * (y - Field::laneY(lane)) < 0;
      const float there = (std::abs(y - field.heroY()) + body) / speed;
      if (isOnTheWay && freeFor(between) < there) worth = 0;
    }
    for (const Field::Thing& thing : field.things()) {
      const bool isWanted = thing.kind != Field::Thing::Pillow && thing.x > Field::heroX - 40;
      if (isWanted && thing.lane == lane && thing.x < 700 && worth > 0.6f) worth += 1;
    }
    if (std::abs(Field::laneY(lane) - field.heroY()) < 60) worth += 0.1f;
    if (worth > bestWorth) {
      bestWorth = worth;
      best = Field::laneY(lane);
    }
  }
  return best;
}

}  // namespace vyn
