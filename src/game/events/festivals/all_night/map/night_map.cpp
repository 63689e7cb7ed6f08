#include "game/events/festivals/all_night/map/night_map.h"

#include <algorithm>

#include "base/tables/misc.h"

namespace vyn::nightMap {

static Value setting(const char* key) { return tables::misc->getValue(key); }

bool isStory(int stage) {
  return tables::allNightCampaign->campaignType(stage) == ActivityCampaignType::STORY;
}

int nextOfStory(const Value& campaigns) {
  const std::vector<int>& all = tables::allNightCampaign->ids();
  const auto next = std::ranges::find_if(
      all, [&](int stage) { return isStory(stage) && campaigns[std::to_string(stage)].empty(); });
  return next == all.end() ? 0 : *next;
}

bool isReached(const Value& campaigns, int stage) {
  const int last = tables::allNightCampaign->lastCampaignId(stage);
  return last == 0 || campaigns[std::to_string(last)]["star"].toInt() > 0;
}

bool canOpenEarly(const Value& details) {
  const Value& places = details["map"]["campaign_list"];
  const int next = places.empty() ? 0 : nextOfStory(places);
  return next != 0 && isReached(places, next) && details["AllNight_slot"].toInt() > 0 &&
         details["fruit"].toInt() >= fruitCost();
}

int fruitCost() { return setting("activity_polar_night_fruit_cost").toInt(); }
int hardOpener() { return nth(setting("activity_polar_night_campaign_unlock").integers(), 1); }
int sweepItem() { return setting("activity_anni4_campaign_sweep_item").toInt(); }

}  // namespace vyn::nightMap
