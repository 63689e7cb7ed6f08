#include "game/activities/centre/welfare.h"

#include "base/windows/window_manager.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/home/bars/home_window.h"
#include "names/Activities.h"

namespace vyn {

MODEL(Welfare)

void Welfare::refreshWalfareRedMark() {
  for (const Value& record : activityList().getActivitiesList()) getWalfareActivityRedMark(record);
  withWindow<HomeWindow>("main_scene_top", [](HomeWindow& top) { top.updateButtons(); });
  withWindow<WelfareView>("walfare_activities", [](WelfareView& view) { view.updateRedMark(); });
}

bool Welfare::walfareRedMark() const {
  return std::ranges::any_of(walfareRedMarkMap_, [](const auto& mark) { return mark.second; });
}

void Welfare::setSeen(int activity) {
  walfareRedMarkMap_[activity] = false;
  refreshWalfareRedMark();
}

void Welfare::getWalfareActivityRedMark(const Value& record) {
  const int id = activityOf(record);
  if (tables::activities->walfareShow(id) != 1) return;
  if (id != Activities::NewSevenDayLogin && id != Activities::MysteryGift) {
    walfareRedMarkMap_[id] = false;
    return;
  }
  const AwardSteps steps = awardStepsOf(ActivityFacts::of(record));
  const bool isComing =
      id == Activities::MysteryGift && !steps.empty() && steps[0].state() == AwardStep::Locked;
  if (isComing) {
    walfareRedMarkMap_.try_emplace(id, true);
  } else {
    walfareRedMarkMap_[id] = hasReadyStep(steps);
  }
}

}  // namespace vyn
