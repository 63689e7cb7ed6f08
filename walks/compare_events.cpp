#include "walks/compare_events.h"

#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "names/Activities.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/events/specials/war_camp/war.h"
#include "walks/compare_belongings.h"

namespace vyn {
namespace {

// What changes without the player's doing: cities that others take, a card that is found elsewhere,
// somebody who wants to be the player's companion.
constexpr std::pair<int, const char*> changedElsewhere[] = {
    {Activities::WarCamp, "map_infos"},
    {Activities::Wufu, "special_fu"},
    {Activities::SingleDay, "self_base_info.has_new_apply"}};

// A team that stands in a city has to hold it when the other camp comes, and may fall there.
bool hasHeldCity(const Value& player) {
  return std::ranges::any_of(server::war::records.all(player),
                             [](const Value& fight) { return fight["is_attack"].toInt() == 0; });
}

// Takes over what has changed by itself, and what actions outside the event have counted.
void takeNews(int activity, Value& known, const Value& kept, const Value& player) {
  const auto take = [&](std::string_view place) {
    const Value now = fieldAt(kept, place);
    if (!now.isNothing()) setField(known, place, now);
  };
  const auto takeCount = [&](const ActivityCount& count) { take(count.place); };
  for (const Activity* row : Activity::rowsOf(activity)) {
    std::ranges::for_each(row->counts, takeCount);
    if (row->countsOfTable) std::ranges::for_each(row->countsOfTable(), takeCount);
  }
  for (const auto& [event, place] : changedElsewhere) {
    if (event == activity) take(place);
  }
  if (activity == Activities::WarCamp && hasHeldCity(player)) {
    for (const char* place : {"partner_infos", "team_infos"}) take(place);
  }
}

// What the server has kept of the fields that the client knows. Those that it doesn't keep, or
// sends with additions such as the actions of others, stay as the client knows them.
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
    takeNews(activity, known, kept, world.player);
    const std::vector<std::string> found = differencesBetween(
        known, keptPart(kept, told, known), "event " + std::to_string(activity) + " ");
    all.insert(all.end(), found.begin(), found.end());
  }
  world.player = before;
  return all;
}

}  // namespace vyn
