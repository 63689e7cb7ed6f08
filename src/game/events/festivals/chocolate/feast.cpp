#include "base/data/lists.h"
#include "base/windows/features.h"
#include "game/activities/centre/activity.h"
#include "game/events/festivals/chocolate/chocolate.h"
#include "game/events/festivals/chocolate/map/chocolate_map_tables.h"
#include "names/Activities.h"

// The Cocoa Feast's page, and what client and server both know of it.
namespace vyn {
namespace {

// Hard stages unlock by items that were got, or spent.
std::vector<ActivityCount> itemCounts() {
  const ChocolateCampaignTable& stages = *tables::chocolateCampaignTable;
  std::vector<ActivityCount> counts;
  for (int stage : stages.ids()) {
    if (stages.inCampNum(stage) == 0) continue;
    const std::string place = "map.items." + stages.itemKey(stage);
    if (isInTable(counts, place, &ActivityCount::place)) continue;
    counts.push_back({.place = place,
                      .deed = stages.inCampNum(stage) < 0 ? deed::itemSpent : deed::itemGot,
                      .id = stages.inCampItem(stage)});
  }
  return counts;
}

const Registered<Activity> feast{
    {.id = Activities::CHOCOLATE,
     .countsOfTable = itemCounts,
     .entries = {
         {.text = "CHOCOLATE_GO", .feature = "chocolate_main", .hasNews = hasNewsIn<Chocolate>}}}};

const Registered<Feature> isle{{.name = "chocolate_main", .load = [](Done done) {
                                  model<Chocolate>().chocolateInfo(std::move(done));
                                }}};

}  // namespace
}  // namespace vyn
