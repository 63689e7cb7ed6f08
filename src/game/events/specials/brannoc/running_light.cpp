#include "game/events/specials/brannoc/running_light.h"

#include "base/tables/media.h"
#include "engine/scene/action.h"

namespace vyn {

void runLight(Node& light, Point corner, const std::map<int, Point>& places, int drawn,
              std::function<void()> done) {
  constexpr size_t rounds = 3;
  std::vector<Point> way;
  for (size_t round = 0; round < rounds; ++round) {
    for (const auto& [row, place] : places) way.push_back(corner + place);
  }
  for (const auto& [row, place] : places) {
    way.push_back(corner + place);
    if (row == drawn) break;
  }
  std::vector<Action> steps{show()};
  for (size_t i = 0; i < way.size(); ++i) {
    const double part = static_cast<double>(i) / static_cast<double>(way.size());
    steps.push_back(moveTo(0, way[i]));
    steps.push_back(delay(0.03 + 0.25 * part * part * part));
  }
  steps.push_back(call([] { playSound("slot_stop"); }));
  steps.push_back(delay(0.4));
  steps.push_back(call(std::move(done)));
  light.run(sequence(steps));
}

}  // namespace vyn
