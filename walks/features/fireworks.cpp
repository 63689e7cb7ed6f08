#include "game/events/festivals/fireworks/firework_sky.h"
#include "walks/walk.h"

// photograph COUNT: waits until exactly this many bursts are in full bloom, and takes a photo. 0
// takes one at the beginning of a show.
namespace vyn {
namespace {

void photographStep(Playthrough& game, Words words) {
  const int wanted = Value(words[0]).toInt();
  game.waitUntil(
      [&] {
        const Ref<FireworkSky> sky = findPlace("firework_show[1]").as<FireworkSky>();
        const std::vector<double> times = sky->burstTimes();
        const auto blooming =
            std::ranges::count_if(times, [](double time) { return time >= 1 && time <= 2; });
        return sky->isShowing() && blooming >= wanted;
      },
      "a sky to photograph", 90);
  game.tap("btn_photo");
  game.waitUntil([] { return WindowManager::get().isWindowOpen("firework_result"); }, "the photo");
  game.passTime(0.5);
}

const Registered<WalkStep> photograph{{"photograph", photographStep, 1}};

}  // namespace
}  // namespace vyn
