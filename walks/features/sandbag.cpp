#include <algorithm>
#include <cmath>

#include "engine/scene/input.h"
#include "game/events/minigames/flight/sandbag/sandbag_window.h"
#include "walks/features/sandbag_pilot.h"
#include "walks/walk.h"

// dodge SECONDS: plays the pillow fight for that long, or until its end.
namespace vyn {
namespace {

void dodgeStep(Playthrough& game, Words words) {
  const auto window = WindowManager::get().getWindow("throw_sandbag").as<ThrowSandbagWindow>();
  game.waitUntil([&] { return window && window->field(); }, "a pillow fight");
  const Point start{SandbagField::heroX, SandbagField::laneY(1)};
  input().touchBegan(theFinger, start);
  for (double left = std::stod(words[0]); left > 0 && window->field(); left -= 1. / 60) {
    input().touchMoved(theFinger, {start.x, laneToDodge(*window->field())});
    game.passTime(1. / 60);
  }
  input().touchEnded(theFinger, start);
}

const Registered<WalkStep> dodge{{"dodge", dodgeStep, 1}};

}  // namespace
}  // namespace vyn
