#include "game/activities/centre/activity_page.h"

#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_list.h"

namespace vyn {

bool ActivityPage::isShownByTable(int activity) {
  return ActivityList::isLevelReached(activity) && tables::activities->isShow(activity) == 1;
}

const Value& ActivityPage::activity() const { return activityList().getActivityInfo(tableID()); }

}  // namespace vyn
