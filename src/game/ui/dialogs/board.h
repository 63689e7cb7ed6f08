#pragma once

#include "game/ui/dialogs/ready_window.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

struct BoardCell {
  int id = 0;
  Reward reward = {};     // what the cell shows; its `picture` may be any
  std::string name = {};  // if not that of the reward
  std::string note = {};  // below the name
  int stars = 0;          // on its upper edge
  int max = 1;            // how often it can be chosen
  std::string lock = {};  // why it can't be; empty when it can
  bool isDone = false;    // ticked off: it can't be chosen any more
};

// A board of cells. The player taps one, or chooses some and then a button, or only looks at them:
//
//   openBoard(*this, {.title = "PRESENT_MAKE"},
//             {.cells = [this] { return event_.materials(); },
//              .max = 3,
//              .choose = [this](const std::vector<int>& ids, Done done) {
//                event_.make(ids, done);
//              }});
struct Board {
  std::function<std::vector<BoardCell>()> cells;                   // called again after each action
  std::function<void(const BoardCell& cell, Done done)> tap = {};  // without the button

  // One choice above `max` replaces the oldest one. The ids are in the order of choice, and one
  // that was chosen twice is there twice.
  int min = 1, max = 1;
  std::vector<int> chosen = {};  // the initial choice
  std::function<void(const std::vector<int>& ids, Done done)> choose = {};
  std::string caption = "CONFIRM_TEXT";  // of the button
  std::string incomplete = {};           // what it says below `min`, instead of being grey
  bool closesAfter = false;              // once the action has succeeded, or may have
  // What the choice brings or costs, in place of the frame's note.
  std::function<std::string(const std::vector<int>& ids)> preview = {};

  std::string cell = "windows/dialogs/board_cell";
  int columns = 5;
  std::function<void(LayoutHost& cell, const BoardCell& shown)> decorate = {};  // called last
};
Ref<BaseWindow> openBoard(Object& asker, ReadyFrame frame, Board board);

}  // namespace vyn
