#include "base/tables/misc.h"
#include "base/tables/translation.h"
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

int fruitCost() { return tables::misc->getValue("activity_polar_night_fruit_cost").toInt(); }

// Why the next place of the story can't be opened early; empty when it can.
std::string refusalOfNext(const Value& details) {
  const Value& places = details["map"]["campaign_list"];
  const int next = nightMap::nextOfStory(places);
  if (next == 0) return tr("ALL_NIGHT_OPEN_ALL");
  if (!nightMap::isReached(places, next)) return tr("ALL_NIGHT_OPEN_FIRST");
  if (details["AllNight_slot"].toInt() < 1) return tr("ALL_NIGHT_OPEN_LATER");
  if (details["fruit"].toInt() < fruitCost()) return tr("ALL_NIGHT_OPEN_FEW", fruitCost());
  return "";
}

void openNextPlace(const Value&, const Value&) {
  AllNight& night = model<AllNight>();
  if (const std::string refusal = refusalOfNext(night.details()); !refusal.empty()) {
    return toast(refusal);
  }
  const int next = nightMap::nextOfStory(night.mapInfo()["campaign_list"]);
  confirm(tr("ALL_NIGHT_OPEN_ASK", fruitCost()), [&night, next] {
    night.unlockCampaign(
        next, {night, [next](int code, const Value&) {
                 if (code != error::OK) return;
                 toast(tr("ALL_NIGHT_OPENED", tables::allNightCampaign->campaignName(next)));
               }});
  });
}

const Registered<Feature> nextPlace{{.name = "all_night_next_place", .open = openNextPlace}};
const Registered<Feature> map{{.name = "all_night_map", .open = [](const Value&, const Value&) {
                                 model<AllNight>().enterMap();
                               }}};
const Registered<Feature> lightMachine{
    {.name = "all_night_light_gacha",
     .open = [](const Value&, const Value&) { model<AllNight>().enterLightGacha(); }}};
const Registered<Feature> darkMachine{
    {.name = "all_night_dark_gacha",
     .open = [](const Value&, const Value&) { model<AllNight>().enterDarkGacha(); }}};

const Registered<Activity> whiteNight{
    {.id = Activities::AllNight,
     .counts = {{"stage", deed::daysPassed}},
     .entries = {{.text = "ALL_NIGHT_GO_MAP", .feature = "all_night_map"},
                 {.text = "ALL_NIGHT_GO_LIGHT", .feature = "all_night_light_gacha"},
                 {.text = "ALL_NIGHT_GO_DARK", .feature = "all_night_dark_gacha"},
                 {.text = "ALL_NIGHT_OPEN_EARLY",
                  .feature = "all_night_next_place",
                  .isShown =
                      [](const Value& details) {
                        return nightMap::nextOfStory(details["map"]["campaign_list"]) != 0;
                      }}},
     .status = [](const Value& details) { return tr("ALL_NIGHT_FRUIT", details["fruit"]); }}};

}  // namespace
}  // namespace vyn
