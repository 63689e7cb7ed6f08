#include "base/tables/translation.h"
#include "game/activities/centre/activity.h"
#include "game/events/festivals/chocolate/map/chocolate_map_tables.h"
#include "names/Activities.h"

// The Cocoa Feast's page, and what client and server both know of it.
namespace vyn {
namespace {

constexpr int parcelStep = 101, parcelGift = 90'173'001;

// Each day brings what the games take.
AwardSteps parcel(const ActivityFacts&) {
  return {{.id = parcelStep,
           .text = tr("CHOCOLATE_PARCEL"),
           .gifts = {parcelGift},
           .isDaily = true,
           .counter = "parcel"}};
}

// Hard stages unlock by items that were got, or spent.
std::vector<ActivityCount> itemCounts() {
  const ChocolateCampaignTable& stages = *tables::chocolateCampaignTable;
  std::vector<ActivityCount> counts;
  for (int stage : stages.ids()) {
    if (stages.inCampNum(stage) == 0) continue;
    const std::string place = "map.items." + stages.itemKey(stage);
    if (std::ranges::count(counts, place, &ActivityCount::place) > 0) continue;
    counts.push_back({.place = place,
                      .deed = stages.inCampNum(stage) < 0 ? deed::itemSpent : deed::itemGot,
                      .id = stages.inCampItem(stage)});
  }
  return counts;
}

const Registered<Activity> feast{
    {.id = Activities::CHOCOLATE,
     .countsOfTable = itemCounts,
     .steps = parcel,
     .entries = {{.text = "CHOCOLATE_MAP", .feature = "chocolate_map"}}}};

}  // namespace
}  // namespace vyn
