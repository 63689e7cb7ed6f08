#include "game/activities/centre/activity_list.h"

#include "base/requests/push.h"
#include "game/activities/centre/activities_table.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"

namespace vyn {

MODEL(ActivityList)

static const OnPush loginPart{Push::LoginPart, mid::ACTIVITIES, [](const Value& reply) {
                                model<ActivityList>().takeActivities(reply);
                              }};

const Value& ActivityList::getActivityInfo(int activity) const {
  static const Value none;
  const Value::List& all = activities_.items();
  const auto found = std::ranges::find_if(
      all, [activity](const Value& record) { return record["table_id"] == Value(activity); });
  return found == all.end() ? none : *found;
}

bool ActivityList::isActivityOpen(int activity) const {
  return getActivityInfo(activity)["is_open"].integer() == 1 &&
         selfPlayer().lev >= tables::activities->levelReq(activity);
}

}  // namespace vyn
