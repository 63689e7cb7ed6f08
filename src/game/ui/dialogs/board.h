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
  int max = 1;            // so often it can be chosen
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
  std::function<std::vector<BoardCell>()> cells;  // as they are now; asked again after each action
  std::function<void(const BoardCell& cell, Done done)> tap = {};  // without the button

  // One more than `max` takes the place of the oldest choice. The ids come oldest first, and one
  // that was chosen twice comes twice.
  int min = 1, max = 1;
  std::vector<int> chosen = {};  // so far, where an earlier choice may be changed
  std::function<void(const std::vector<int>& ids, Done done)> choose = {};
  std::string caption = "CONFIRM_TEXT";  // of the button
  std::string incomplete = {};           // what it says below `min`, where it isn't grey then
  bool closesAfter = false;              // once what was chosen has been done, or may have been
  // What the choice brings or costs, in place of the frame's note.
  std::function<std::string(const std::vector<int>& ids)> preview = {};

  std::string cell = "windows/dialogs/board_cell";
  int columns = 5;
  std::function<void(LayoutHost& cell, const BoardCell& shown)> decorate = {};  // comes last
};
Ref<BaseWindow> openBoard(Object& asker, ReadyFrame frame, Board board);

}  // namespace vyn
