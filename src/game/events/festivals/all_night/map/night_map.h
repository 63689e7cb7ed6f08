#pragma once

#include "game/activities/maps/stage_map.h"
#include "game/modes/common/dialogue_table.h"

namespace vyn {

// The places of the hill town: 1001 to 1007 tell the story, 2001 to 2007 are the hard route. The
// thousands of a place are its map mode.
struct ActivityAllNightCampaignTable : MapStageTable {
  ActivityAllNightCampaignTable() { parse("activity_polar_night_campaign", "campaign_id"); }
  static constexpr int hardPoint = 2;  // a campaign_type here
  bool isHard(int stage) const { return campaignType(stage) == hardPoint; }
};
struct ActivityAllNightStarBonusTable : StarBonusTable {
  ActivityAllNightStarBonusTable() { parse("activity_polar_night_star_award", "bonus_id"); }
};
struct AllNightMapStoryTable : ChoiceTalkTable {
  AllNightMapStoryTable() { parse("story1199"); }
};
TABLE(ActivityAllNightCampaignTable, allNightCampaign)
TABLE(ActivityAllNightStarBonusTable, allNightCampaignStarBonus)
TABLE(AllNightMapStoryTable, allNightMapStoryTable)

// The event's page and the server go by the same rules. `campaigns` are the places that are open.
namespace nightMap {

bool isStory(int stage);
// The first place of the story that isn't open; 0 when all are.
int nextOfStory(const Value& campaigns);
// Whether the way to it is free, whatever the day.
bool isReached(const Value& campaigns, int stage);
// Whether fruit can open the next place of the story today, and how much of it that takes.
bool canOpenEarly(const Value& details);
int fruitCost();
int hardOpener();  // the place that opens the hard route
int sweepItem();

}  // namespace nightMap
}  // namespace vyn
