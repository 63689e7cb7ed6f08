#include "game/battle/view/float_places.h"

#include <cmath>

#include "base/tables/battle_config.h"

namespace vyn {

Point FloatPlaces::takeNear(Point wish, float speed) {
  constexpr Size room{120, 42};
  constexpr Point steps[] = {{0, 14},   {0, -28},   {0, -70},  {0, 56},   {70, -7},  {-70, -7},
                             {70, -49}, {-70, -49}, {0, -112}, {106, 35}, {-106, 35}};
  const BattleConfigTable& times = *tables::battleConfig;
  const double now = clock().seconds(), life = times.floatAnimationDuration;
  std::erase_if(taken_, [&](const Taken& taken) { return (now - taken.since) * speed > life; });

  auto overlap = [&](Point step) {
    float covered = 0;
    for (const Taken& taken : taken_) {
      const double risen = times.floatAnimationDeltaY * (now - taken.since) * speed / life;
      const Point apart = wish + step - taken.place - Point{0, static_cast<float>(risen)};
      covered += std::max(room.width - std::abs(apart.x), 0.f) *
                 std::max(room.height - std::abs(apart.y), 0.f);
    }
    return covered;
  };
  return taken_.emplace_back(Taken{wish + std::ranges::min(steps, {}, overlap), now}).place;
}

}  // namespace vyn
