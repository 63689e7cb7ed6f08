#include "engine/scene/input.h"
#include "game/events/minigames/flight/flappy/flappy_scene.h"
#include "walks/features/flappy_pilot.h"
#include "walks/walk.h"

// fly GATES: taps through this many gates, or until the hero falls.
namespace vyn {
namespace {

// It flies on while the next steps are taken.
void flyStep(Playthrough& game, Words words) {
  const auto running = [] { return director().runningScene().as<FlappyBirdScene>(); };
  game.waitUntil([&] { return running() && running()->course().isFlying(); }, "a flight");
  const Ref<FlappyBirdScene> scene = running();
  const auto pilot = std::make_shared<FlappyPilot>(FlappyPilot::practised);
  scene->every(1.0 / FlappyCourse::stepsPerSecond, [pilot, &scene = *scene] {
    if (!pilot->taps(scene.course())) return;
    const Point sky{200, 300};
    input().touchBegan(theFinger + 1, sky);
    input().touchEnded(theFinger + 1, sky);
  });
  game.waitUntil(
      [&, gates = std::stoi(words[0])] {
        return scene->course().crossNum() >= gates || scene->course().gameOver();
      },
      "the last gate", 120);
}

const Registered<WalkStep> fly{{"fly", flyStep, 1}};

}  // namespace
}  // namespace vyn
