#include "engine/scene/input.h"
#include "game/events/festivals/dragon_boat/first/race_window.h"
#include "walks/features/boat_pilot.h"
#include "walks/walk.h"

// row SECONDS: strikes the paddles for that long, or until the race is over.
namespace vyn {
namespace {

void rowStep(Playthrough& game, Words words) {
  const auto window =
      WindowManager::get().getWindow("dragon_boat_boating").as<DragonBoatBoatingWindow>();
  BoatPilot pilot(BoatPilot::ordinary, 1);
  const auto isOver = [&] {
    const BoatRace::State state = window->race().state();
    return state == BoatRace::State::Finished || state == BoatRace::State::TimedOut;
  };
  for (double left = std::stod(words[0]); left > 0 && !isOver(); left -= 1. / 30) {
    if (const auto side = pilot.strike(window->race())) {
      const Ref<Node> paddle = window->node(*side == BoatRace::Left ? "knob_left" : "knob_right");
      const Point place = paddle->toWorld({100, 100});
      input().touchBegan(theFinger, place);
      input().touchEnded(theFinger, place);
    }
    game.passTime(1. / 30);
  }
}

const Registered<WalkStep> row{{"row", rowStep, 1}};

}  // namespace
}  // namespace vyn
