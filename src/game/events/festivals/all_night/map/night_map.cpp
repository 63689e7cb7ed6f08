#include "game/events/festivals/all_night/map/night_map.h"

#include <algorithm>

namespace vyn::nightMap {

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

}  // namespace vyn::nightMap
