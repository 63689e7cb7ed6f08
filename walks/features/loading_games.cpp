#include "base/windows/scenes.h"
#include "walks/walk.h"

// loading_game TYPE: plays it over a simulated update.
namespace vyn {
namespace {

void loadingGameStep(Playthrough& game, Words words) {
  director().pushScene(makeScene("LoadingGameScene", {{"type", std::stoi(words[0])}}));
  game.settle();
}

const Registered<WalkStep> loadingGame{{"loading_game", loadingGameStep, 1}};

}  // namespace
}  // namespace vyn
