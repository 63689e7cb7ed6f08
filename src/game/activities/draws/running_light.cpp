#include "game/activities/draws/running_light.h"

#include "base/tables/media.h"
#include "engine/scene/action.h"

namespace vyn {

void runLight(Node& light, const std::vector<Point>& places, size_t drawn,
              std::function<void()> done) {
  constexpr size_t rounds = 3;
  const size_t length = rounds * places.size() + drawn + 1;
  std::vector<Action> steps{show()};
  for (size_t i = 0; i < length; ++i) {
    const double part = static_cast<double>(i) / static_cast<double>(length);
    steps.push_back(moveTo(0, places[i % places.size()]));
    steps.push_back(delay(0.03 + 0.25 * part * part * part));
  }
  steps.push_back(call([] { playSound("slot_stop"); }));
  steps.push_back(delay(0.4));
  steps.push_back(call(std::move(done)));
  light.run(sequence(steps));
}

}  // namespace vyn
