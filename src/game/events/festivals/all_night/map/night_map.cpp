#include "game/events/festivals/all_night/map/night_map.h"

#include <algorithm>

namespace vyn::nightMap {
namespace {

const ActivityAllNightCampaignTable& places() { return *tables::allNightCampaign; }

bool isStory(int stage) { return places().campaignType(stage) == ActivityCampaignType::STORY; }
const Value& recordOf(const Value& campaigns, int stage) {
  return campaigns[std::to_string(stage)];
}

}  // namespace

Value begin() {
  Value campaigns = Value::record();
  for (int start : places().startPoints()) campaigns.set(std::to_string(start), {{"star", 0}});
  return {{"base_info",
           {{"first_enter", 1},
            {"total_star", 0},
            {"star_award", std::vector<int>(tables::allNightCampaignStarBonus->size())}}},
          {"campaign_list", campaigns},
          {"early", 0}};
}

int storyPlaces() { return static_cast<int>(std::ranges::count_if(places().ids(), isStory)); }

// Two on the first day, so that one sees the road grow.
int openByNow(const Value& details) {
  const int open = details["stage"].toInt(1) + 1 + details["map"]["early"].toInt();
  return std::min(open, storyPlaces());
}

int nextOfStory(const Value& campaigns) {
  const std::vector<int>& all = places().ids();
  const auto next = std::ranges::find_if(
      all, [&](int stage) { return isStory(stage) && recordOf(campaigns, stage).empty(); });
  return next == all.end() ? 0 : *next;
}

bool isReached(const Value& campaigns, int stage) {
  const int last = places().lastCampaignId(stage);
  return last == 0 || recordOf(campaigns, last)["star"].toInt() > 0;
}

void open(Value& details) {
  int storyLeft = openByNow(details);
  Value& campaigns = details.edit("map").edit("campaign_list");
  for (int stage : places().ids()) {
    if (isStory(stage) && storyLeft-- <= 0) continue;
    if (recordOf(campaigns, stage).empty() && isReached(campaigns, stage)) {
      campaigns.set(std::to_string(stage), {{"star", 0}});
    }
  }
}

}  // namespace vyn::nightMap
