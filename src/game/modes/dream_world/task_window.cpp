#include "base/text/progress.h"
#include "game/modes/dream_world/dream_world.h"
#include "game/state/player/avatar_table.h"
#include "game/ui/window.h"
#include "names/DreamWorldType.h"

namespace vyn {
namespace {

// The tasks of the story and of the challenge, side by side.
class DreamWorldTaskWindow : public BaseWindow {
  void loadState(Done loaded) override { dream_.getTaskList(loaded); }
  void showState() override {
    for (int kind : {DreamWorldType::STORY, DreamWorldType::CHALLENGE}) {
      list("list_" + std::to_string(kind))
          ->show(dream_.tasksOf(kind).items(),
                 [this, kind](LayoutHost& cell, const Value& task, size_t index) {
                   fill(cell, kind, task, static_cast<int>(index) + 1);
                 });
    }
  }

  void fill(LayoutHost& cell, int kind, const Value& task, int position) {
    const int id = task["task_id"].toInt();
    const bool isStory = kind == DreamWorldType::STORY;
    const bool isClaimed = task["is_award"].toInt() == 1;
    const bool isAvailable = !isClaimed && task["is_complete"].toInt() == 1;
    cell.setTexts({{"name", tasks_.name(id)},
                   {"desc", tasks_.desc(id) + "  " +
                                progressText(task["count"].toInt(), tasks_.taskNum(id))}});
    cell.label("name")->setTextColor(isStory ? Color{105, 73, 148} : Color{161, 73, 148});
    cell.setShown({{"bg_item_1", isStory},
                   {"bg_item_2", !isStory},
                   {"icon_recieved", isClaimed},
                   {"icon_available", isAvailable},
                   {"text_not_complete", !isClaimed && !isAvailable}});
    showAward(cell, id, kind);
    if (!isAvailable) return;
    cell.onTap("container",
               [this, kind, id, position] {
                 dream_.getTaskAward(kind, id, position, ifOk([this] { showState(); }));
               },
               {.swallow = false, .scale = PressScale(), .limit = {20, 20}});
  }

  void showAward(LayoutHost& cell, int id, int kind) {
    if (tasks_.item(id, kind) > 0 && tasks_.itemNum(id, kind) > 0) {
      setItemAndAddTips(*cell.node("award_item"), tasks_.item(id, kind), tasks_.itemNum(id, kind));
    }
    if (const int title = tasks_.title(id, kind); title > 0) {
      cell.picture("award_title")->setPicture(tables::titleSystemTable->bg(title));
    }
  }

  DreamWorld& dream_ = model<DreamWorld>();
  const DreamWorldTaskTable& tasks_ = *tables::dreamWorldTaskTable;
};
WINDOW(DreamWorldTaskWindow)

}  // namespace
}  // namespace vyn
