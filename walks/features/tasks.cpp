// "task_go 10004": taps the button of that task in the open list, wherever it stands.

#include "engine/core/value.h"
#include "game/tasks/missions/mission_table.h"
#include "walks/finger.h"
#include "walks/walk.h"

namespace vyn {
namespace {

void goToTask(Playthrough& game, Words words) {
  const std::string& title = tables::mission->name(Value(words[0]).toInt());
  // Past the last row textAt() throws.
  for (int i = 1;; ++i) {
    const std::string row = "task/missions[" + std::to_string(i) + "]/";
    if (textAt(row + "title") == title) return game.tap(row + "go");
  }
}

const Registered<WalkStep> taskStep{{"task_go", goToTask, 1}};

}  // namespace
}  // namespace vyn
