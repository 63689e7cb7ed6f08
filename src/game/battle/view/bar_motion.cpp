#include "game/battle/view/bar_motion.h"

#include <cmath>

#include "base/tables/battle_config.h"
#include "engine/scene/action.h"

namespace vyn {

void setBarProgress(Gauge& bar, double fraction, BarMotion motion, std::function<void()> done) {
  bar.stopActions();
  const double from = bar.percent(), to = std::clamp(fraction, 0.0, 1.0) * 100;
  auto fill = [&bar](double percent) { bar.setPercent(static_cast<float>(percent)); };
  auto arrive = [done = std::move(done)] {
    if (done) done();
  };
  if (const double* seconds = std::get_if<double>(&motion)) {
    bar.run(sequence(count(*seconds, from, to, fill), call(arrive)));
  } else if (std::get<bool>(motion)) {
    const BattleConfigTable& config = *tables::battleConfig;
    const double brake = from + (to - from) * (1 - config.hpProgressBrakePercent);
    const double rush = config.hpProgressMoveBase + config.hpProgressMoveStep * std::abs(to - from);
    bar.run(sequence(count(rush, from, brake, fill),
                     count(config.hpProgressBrakeBase, brake, to, fill), call(arrive)));
  } else {
    fill(to);
    arrive();
  }
}

void slideBar(Gauge& bar, double fraction, BarMotion motion, std::function<void()> done) {
  if (motion == BarMotion(false) && fraction * 100 > bar.percent()) motion = true;
  setBarProgress(bar, fraction, motion, std::move(done));
}

}  // namespace vyn
