#include "game/events/festivals/fireworks/firework_sky.h"

#include <cmath>
#include <numeric>

#include "base/pictures/effect.h"
#include "base/tables/media.h"
#include "engine/core/random.h"
#include "engine/scene/action.h"
#include "game/events/festivals/fireworks/firework.h"

namespace vyn {

double FireworkSky::launch(int type) {
  stop();
  std::vector<int> columns(Firework::bursts);  // none hides another
  std::iota(columns.begin(), columns.end(), 0);
  dice().shuffle(columns);
  double last = 0;
  for (int column : columns) {
    const double wait = dice().whole(1, 50) / 10.0;
    const Point place{
        contentSize().width * static_cast<float>((column + dice().real()) / Firework::bursts),
        contentSize().height * static_cast<float>(dice().real())};
    bursts_.push_back(
        {clock().seconds() + wait, after(wait, [this, type, place] { burst(type, place); })});
    last = std::max(last, wait);
  }
  return last;
}

void FireworkSky::burst(int type, Point place) {
  const auto burst =
      createEffect("skeletons/ui_effect/activity_firework/yanhua0" + std::to_string(type));
  if (!burst) return;
  burst->setPosition(place);
  addChild(burst);
  burst->play();
  burst->run(sequence(delay(burst->duration("texiao")), removeSelf()));
  playSound("firework_burst");
}

std::vector<double> FireworkSky::burstTimes() const {
  std::vector<double> times;
  for (const Burst& burst : bursts_) {
    const double tenths = std::floor((clock().seconds() - burst.launch) * 10);
    if (tenths >= 0) times.push_back(std::min(tenths / 10, Firework::longestBurst));
  }
  return times;
}

void FireworkSky::stop() {
  for (Burst& burst : bursts_) burst.waiting.cancel();
  bursts_.clear();
}

}  // namespace vyn
