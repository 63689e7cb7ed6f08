#include "game/modes/common/dialogue_window.h"
#include "game/modes/dream_world/dream_world.h"
#include "game/modes/dream_world/explore_window.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// A dialogue of the dream world. At the end it reports the lines that were shown as the outcome of
// the map's event, unless it belongs to none (`notSendMid`).
class DreamWorldStoryWindow : public DialogueWindow {
 public:
  DreamWorldStoryWindow() : DialogueWindow(*tables::dreamWorldStoryTable) {}

 private:
  void willOpen(const Value& params) override {
    DialogueWindow::willOpen(params);
    params_ = params;
  }

  void finished() override {
    DreamWorld& dream = model<DreamWorld>();
    DreamWorld::MapInfo& info = dream.getMapInfo();
    if (params_["notSendMid"] || !info.grid_id) return;
    info.extra_data = {{"dialogue_ids", playedLines()}, {"story_id", params_["dialogueID"]}};
    dream.dealEvent(info, {dream, [] {
                             withWindow<DreamWorldExploreWindow>(
                                 "dream_world_explore", [](auto& map) { map.gridEvent(); });
                           }});
  }

  Value params_;
};
WINDOW(DreamWorldStoryWindow)

}  // namespace
}  // namespace vyn
