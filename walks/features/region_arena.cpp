#include "base/windows/window_manager.h"
#include "game/arenas/region/live_match.h"
#include "game/arenas/region/region_rules.h"
#include "game/state/player/self_player.h"
#include "walks/walk.h"

// A step in the choice of a live match's teams:
//
//   draft_until TURN [weakest]    takes the first of those on offer, or the last, in each of the
//                                 player's turns before this one, and waits for the player's next
namespace vyn {
namespace {

int shownTurn() {
  int turn = -1;
  withWindow<LiveDraft>("sync_select_team", [&](LiveDraft& draft) { turn = draft.stage; });
  return turn;
}

void draftUntilStep(Playthrough& game, Words words) {
  const int last = std::stoi(words[0]);
  const auto isOwnTurn = [] {
    const Ref<Node> button = findPlace("sync_select_team/confirm_btn");
    return button && button->isShown();
  };
  size_t chosen = 0;
  while (true) {
    game.waitUntil([&] { return isOwnTurn() || shownTurn() == draftTurnCount; },
                   "the player's turn", 20);
    const int turn = shownTurn();
    if (turn >= last) return;
    const size_t left = selfPlayer().getHeros().size() - chosen;
    const size_t count = draftTurns[turn].heroes;
    for (size_t pick = 0; pick < count; ++pick) {
      const size_t place = words.size() > 1 ? left - pick : pick + 1;
      game.tap("choices[" + std::to_string(place) + "]");
    }
    chosen += count;
    if (count == 0 && words.size() == 1) game.tap("choices[1]");
    game.tap("confirm_btn");
    game.waitUntil([turn] { return shownTurn() != turn; }, "the next turn");
  }
}
const Registered<WalkStep> draftUntil{{"draft_until", draftUntilStep, 1}};

}  // namespace
}  // namespace vyn
