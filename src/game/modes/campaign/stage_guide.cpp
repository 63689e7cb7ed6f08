#include "game/modes/campaign/stage_guide.h"

#include "base/tables/translation.h"
#include "base/windows/window_manager.h"
#include "game/state/backpack/local_guides.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"

namespace vyn::stageGuide {
namespace {
using Step = GuideStoryType;

struct Way {
  int map, panel, team;
};
constexpr Way ways[] = {
    {Step::GUIDE_CAMPAIGN_START, Step::GUIDE_CAMPAIGN_MAP_DETAIL,
     Step::GUIDE_CAMPAIGN_SELECT_TEAM_ONE},
    {Step::GUIDE_FIGHT_2_ONE, Step::GUIDE_FIGHT_2_TWO, Step::GUIDE_FIGHT_2_THREE},
    {Step::GUIDE_FIGHT_3_START, Step::GUIDE_FIGHT_3_ONE, Step::GUIDE_FIGHT_3_TWO},
    {Step::GUIDE_MISSION_END, Step::GUIDE_MISSION_END, Step::GUIDE_MISSION_END},
    {Step::GUIDE_FIGHT_4_ONE, Step::GUIDE_FIGHT_4_TWO, Step::GUIDE_FIGHT_4_THREE}};

const Way* currentWay() {
  const Way* found = std::ranges::find_if(
      ways, [](const Way& way) { return guideStep() == way.map || guideStep() == way.panel; });
  return found == std::end(ways) ? nullptr : found;
}

// Looks the node up each time, since every update of the map rebuilds its isles.
void pointAt(BaseWindow& map, const char* name, const GuideOptions& how) {
  showGuideWnd([map = Weak<BaseWindow>(&map),
                name] { return map.lock() ? map.lock()->find(name) : nullptr; },
               how);
}

void sayGoodbye(BaseWindow& map, int lastStep, int then) {
  closeWindow("guide");
  StoryData::get().setGuideID(lastStep);
  map.openWindow("guide_only_dialog");
  StoryData::get().setGuideID(then);
  StoryData::get().persist();
}

}  // namespace

void playOnMap(BaseWindow& map) {
  StoryData& story = StoryData::get();
  if (guideStep() == Step::GUIDE_FIGHT_2_END) story.setGuideID(Step::GUIDE_FIGHT_3_START);
  if (const Way* way = currentWay()) {
    story.setGuideID(way->map, true);
    // At these steps the home screen has already shown the step's own text.
    const bool isShared =
        way->map != Step::GUIDE_FIGHT_2_ONE && way->map != Step::GUIDE_FIGHT_4_ONE;
    pointAt(map, "current", {.hand = Side::Right, .text = isShared ? tr("GUIDE_NEXT_STOP") : ""});
  } else if (guideStep() == Step::GUIDE_MISSION_START) {
    pointAt(map, "tasks", {.hand = Side::Left, .tip = {760, 380}, .text = tr("GUIDE_MAP_TASKS")});
  } else if (guideStep() == Step::GUIDE_FIGHT_5_START) {
    sayGoodbye(map, Step::GUIDE_FIGHT_5_END, Step::GUIDE_FIGHT_5_END);
  } else if (guideStep() == Step::GUIDE_FIGHT_6_ONE) {
    sayGoodbye(map, Step::GUIDE_FIGHT_6_END, Step::GUIDE_END);
  }
}

void playOnPanel(Node& start) {
  const Way* way = currentWay();
  if (!way) return;
  StoryData::get().setGuideID(way->panel);
  showGuideWnd(start, {.hand = Side::Left, .tip = {320, 460}, .isRound = false});
}

void onTeamSelectionOpened() {
  const Way* way = currentWay();
  if (!way) return;
  closeWindow("guide");
  StoryData::get().setGuideID(way->team);
}

void startBossGuide(int chapter) {
  LocalGuides& shown = db::record<LocalGuides>();
  const int64_t player = selfPlayer().playerID;
  if (guideStep() < Step::GUIDE_END || tables::chapter->eventGuide(chapter) == 0) return;
  if (shown.getLocalGuideID(player, Step::GUIDE_CHAPTER_BOSS_START) > 0) return;
  if (StoryData::get().awaitsVisit()) return;  // the next boss will do
  shown.setLocalGuideID(player, Step::GUIDE_CHAPTER_BOSS_START);
  StoryData::get().setGuideID(Step::GUIDE_CHAPTER_BOSS_START, true);
}

}  // namespace vyn::stageGuide
