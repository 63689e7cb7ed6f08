#include "base/tables/translation.h"
#include "base/time/server_time.h"
#include "base/windows/features.h"
#include "base/windows/message_box.h"
#include "base/windows/toast.h"
#include "game/activities/centre/activity.h"
#include "game/events/festivals/all_night/all_night.h"
#include "game/events/festivals/all_night/map/night_map.h"
#include "names/Activities.h"

// The page of the Long White Night.
namespace vyn {
namespace {

void openNextPlace(const Value&, const Value&) {
  AllNight& night = model<AllNight>();
  const int next = nightMap::nextOfStory(night.mapInfo()["campaign_list"]);
  const std::string name = tables::allNightCampaign->campaignName(next);
  const auto open = [&night, next, name] {
    night.unlockCampaign(next, doneIfOk(night, [name] { toast(tr("ALL_NIGHT_OPENED", name)); }));
  };
  confirm(tr("ALL_NIGHT_OPEN_ASK", nightMap::fruitCost(), name), open,
          {{"until", serverTime().nextDay()}});  // then it opens by itself
}

const Registered<Feature> nextPlace{{.name = "all_night_next_place", .open = openNextPlace}};
const Registered<Feature> map{{.name = "all_night_map", .open = [](const Value&, const Value&) {
                                 model<AllNight>().enterMap();
                               }}};
void loadMachines(Done done) { model<AllNight>().AllNightInfo(std::move(done)); }
const Registered<Feature> lightMachine{{.name = "all_night_light_gacha", .load = loadMachines}};
const Registered<Feature> darkMachine{{.name = "all_night_dark_gacha", .load = loadMachines}};

bool isStarAwardDue(const ActivityFacts& facts) {
  const Value& base = facts["map"]["base_info"];
  return tables::allNightCampaignStarBonus->isOneDue(base["total_star"].integer(),
                                                     base["star_award"]);
}

const Registered<Activity> whiteNight{
    {.id = Activities::AllNight,
     .counts = {{"stage", deed::daysPassed}},
     .entries = {{.text = "ALL_NIGHT_GO_MAP",
                  .feature = "all_night_map",
                  .hasNews = isStarAwardDue},
                 {.text = "ALL_NIGHT_GO_LIGHT", .feature = "all_night_light_gacha"},
                 {.text = "ALL_NIGHT_GO_DARK", .feature = "all_night_dark_gacha"},
                 {.text = "ALL_NIGHT_OPEN_EARLY",
                  .feature = "all_night_next_place",
                  .isShown = nightMap::canOpenEarly}},
     .status = [](const Value& details) -> std::string {
       const Value& places = details["map"]["campaign_list"];
       const bool areAllOpen = !places.empty() && nightMap::nextOfStory(places) == 0;
       return areAllOpen ? ""
                         : statusText("ALL_NIGHT_FRUIT", details["fruit"], nightMap::fruitCost());
     }}};

}  // namespace
}  // namespace vyn
