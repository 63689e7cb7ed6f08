#include "game/battle/view/floating_text_layout.h"

#include <cmath>

#include "base/tables/battle_config.h"

namespace vyn {
namespace {

using FloatingText = FloatingTextLayout::FloatingText;

// A number pops up where it is, and rises after that.
double popSeconds() { return 1.5 * tables::battleConfig->battleFloatScaleDuration; }

float heightAt(const FloatingText& shown, double age) {
  const BattleConfigTable& times = *tables::battleConfig;
  const double share = std::max(age - popSeconds(), 0.0) / times.floatAnimationDuration;
  return shown.place.y + (shown.rises ? static_cast<float>(share * times.floatAnimationDeltaY) : 0);
}

// The largest overlap of a new number with an older one while that can be read.
float covered(const FloatingText& fresh, const FloatingText& older, double age, double life) {
  const float across =
      (fresh.size.width + older.size.width) / 2 - std::abs(fresh.place.x - older.place.x);
  if (across <= 0) return 0;
  float nearest = std::numeric_limits<float>::max();
  for (double later = 0; age + later <= life; later += life / 4) {
    nearest = std::min(nearest, std::abs(heightAt(fresh, later) - heightAt(older, age + later)));
  }
  return across * std::max((fresh.size.height + older.size.height) / 2 - nearest, 0.f);
}

}  // namespace

Point FloatingTextLayout::takeNear(FloatingText wish, float speed) {
  const double now = clock().seconds(), life = tables::battleConfig->floatAnimationDuration;
  std::erase_if(taken_, [&](const Taken& taken) { return (now - taken.since) * speed > life; });

  // Moving it up is cheapest: beside it are the neighbours, and below is the fighter's own face.
  FloatingText best = wish;
  float minCost = std::numeric_limits<float>::max();
  for (float up : {0.f, 20.f, 40.f, 60.f, 80.f, 100.f, 120.f, -20.f, -40.f}) {
    if (up > 0 && wish.place.y + up > ceiling_) continue;
    for (float aside : {0.f, 40.f, -40.f, 80.f, -80.f, 120.f, -120.f}) {
      const FloatingText tried{wish.place + Point{aside, up}, wish.size, wish.rises};
      float cost = (up > 0 ? up : -3 * up) + 1.5f * std::abs(aside);
      for (const Taken& taken : taken_) {
        cost += covered(tried, taken.shown, (now - taken.since) * speed, life);
      }
      if (cost < minCost) std::tie(best, minCost) = std::pair(tried, cost);
    }
  }
  return taken_.emplace_back(Taken{best, now}).shown.place;
}

}  // namespace vyn
