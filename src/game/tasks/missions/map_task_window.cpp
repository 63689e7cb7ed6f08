#include "game/guide/guide_window.h"
#include "game/guide/guided_heroes.h"
#include "game/modes/campaign/map_page.h"
#include "game/state/progress/story_data.h"
#include "game/tasks/missions/mission_cell.h"
#include "game/ui/window.h"
#include "names/GuideStoryType.h"
#include "names/event.h"

namespace vyn {
namespace {

// "map_task": the missions of the story, over the campaign's map.
class MapTaskWindow : public BaseWindow {
  using Step = GuideStoryType;

  void willOpen(const Value&) override { follow(model<Task>()); }

  void didOpen(const Value&) override { playGuide(); }

  void showState() override {
    missions_ = model<Task>().getTaskByType(TaskType::STORY);
    if (areNormalStagesWon()) list("missions")->setEmptyText(tr("MAP_TASK_TOLD"));
    list("missions")->show(missions_, [](LayoutHost& cell, const MissionRecord& mission) {
      DailyMissionItemCell(mission, TaskType::STORY).layout(cell);
    });
  }

  void playGuide() override {
    const int step = story_.getGuideID();
    if (step < Step::GUIDE_MISSION_START || step >= Step::GUIDE_MISSION_END) return;
    closeWindow("guide");
    if (step > Step::GUIDE_MISSION_TWO || !claimButton()) return leadOn();
    story_.setGuideID(Step::GUIDE_MISSION_ONE, true);
    showGuideWnd([this, self = Weak<Node>(this)] { return self.lock() ? claimButton() : nullptr; },
                 {.hand = Side::Below, .tip = {560, 250}, .isRound = false});
  }

  Ref<Node> claimButton() const {
    const bool isReady = !missions_.empty() && missions_.front().is_complete;
    const Ref<LayoutHost> cell = isReady ? list("missions")->cell(0) : nullptr;
    return cell ? cell->node("claim") : nullptr;
  }

  // To the hero whose pieces the reward has brought, or else on down the road.
  void leadOn() {
    if (!canSummonPieceHero()) {
      story_.setGuideID(Step::GUIDE_MISSION_END);
      return close([] { withWindow("map_window", [](BaseWindow& map) { map.playGuide(); }); });
    }
    story_.setGuideID(Step::GUIDE_MISSION_THREE);
    openWindow("guide_only_dialog", {{"callback", [this] { goHome(); }}});
  }

  void goHome() {
    story_.setGuideID(Step::GUIDE_STONE_START);
    story_.persist();
    close([] {
      closeWindow(
          "map_window", {.closed = [] {
            dispatchEvent(event::PLAY_GUIDE, {{"params", {{"guide_id", Step::GUIDE_STONE_START}}}});
          }});
    });
  }

  StoryData& story_ = StoryData::get();
  Task::Missions missions_;
};
WINDOW(MapTaskWindow)

const Registered<Feature> mapTaskFeature{{.name = "map_task", .load = [](Done done) {
                                            model<Task>().loadTaskByType(TaskType::STORY, done);
                                          }}};

}  // namespace
}  // namespace vyn
