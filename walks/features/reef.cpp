#include "engine/scene/input.h"
#include "game/events/festivals/beach/beach.h"
#include "game/events/festivals/beach/fish_board.h"
#include "walks/features/reef_player.h"
#include "walks/walk.h"

// join_fish [COUNT]: draws the best path of the board, or only this many fish of it.
namespace vyn {
namespace {

void joinFishStep(Playthrough& game, Words words) {
  std::vector<int> path = bestPath(FishShoal::of(model<BeachActivity>().matrixID()));
  if (!words.empty())
    path.resize(std::min(path.size(), static_cast<size_t>(Value(words[0]).integer())));
  const Ref<Node> board = findPlace("beach_main_wnd/fish_board");
  const auto middle = [&](int place) { return board->toWorld(FishBoard::middleOf(place)); };
  input().touchBegan(theFinger, middle(path.front()));
  for (int place : path) {
    input().touchMoved(theFinger, middle(place));
    game.passTime(0.05);
  }
  input().touchEnded(theFinger, middle(path.back()));
}

const Registered<WalkStep> joinFish{{"join_fish", joinFishStep}};

}  // namespace
}  // namespace vyn
