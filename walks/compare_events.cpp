#include "walks/compare_events.h"

#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "names/Activities.h"
#include "server/answers/activities/activity_rounds.h"
#include "walks/compare_belongings.h"

namespace vyn {
namespace {

// What deeds elsewhere have counted meanwhile.
void takeCounts(int activity, Value& known, const Value& kept) {
  const auto takeCount = [&](const ActivityCount& count) {
    const Value now = fieldAt(kept, count.place);
    if (!now.isNothing()) setField(known, count.place, now);
  };
  for (const Activity* row : Activity::rowsOf(activity)) {
    std::ranges::for_each(row->counts, takeCount);
    if (row->countsOfTable) std::ranges::for_each(row->countsOfTable(), takeCount);
  }
}

// What changes without the player's doing in the event: cities that others take, and a card that is
// found elsewhere.
constexpr std::pair<int, const char*> changedElsewhere[] = {{Activities::WarCamp, "map_infos"},
                                                            {Activities::Wufu, "special_fu"}};

// Of what the client knows, what the server has kept. What it doesn't keep, or tells with an
// addition such as the deeds of others, changes by itself.
Value keptPart(const Value& kept, const Value& told, const Value& known) {
  if (kept.isRecord() && told.isRecord() && known.isRecord()) {
    Value part = Value::record();
    for (const auto& [field, value] : known.fields()) {
      part.set(field, keptPart(kept[field], told[field], value));
    }
    return part;
  }
  return kept.isNothing() || kept != told ? known : kept;
}

}  // namespace

std::vector<std::string> eventDifferences(server::World& world) {
  std::vector<std::string> all;
  const Value before = world.player;
  for (const Value& record : activityList().getActivitiesList()) {
    const int activity = activityOf(record);
    if (!activityList().isActivityOpen(activity)) continue;
    const Value told = server::activityRecord(world, activity)["details"],
                kept = world.player["activities"][std::to_string(activity)]["details"];
    Value known = record["details"];
    takeCounts(activity, known, kept);
    for (const auto& [event, field] : changedElsewhere) {
      if (event == activity) known.remove(field);
    }
    const std::vector<std::string> found = differencesBetween(
        known, keptPart(kept, told, known), "event " + std::to_string(activity) + " ");
    all.insert(all.end(), found.begin(), found.end());
  }
  world.player = before;
  return all;
}

}  // namespace vyn
