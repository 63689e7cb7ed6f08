#pragma once

#include "game/activities/maps/stage_map.h"

// The stages on the map of the Cocoa Feast, and what their stars bring.
namespace vyn {

struct ChocolateCampaignTable : MapStageTable {
  ChocolateCampaignTable() {
    parse("activity_chocolate_campaign", "campaign_id",
          {{"next_story_campaign_id", "next_campaign_id"}});
  }
};
TABLE(ChocolateCampaignTable, chocolateCampaignTable)

struct ChocolateStarBonusTable : StarBonusTable {
  ChocolateStarBonusTable() { parse("activity_chocolate_star_bonus", "bonus_id"); }
};
TABLE(ChocolateStarBonusTable, chocolateStarBonusTable)

}  // namespace vyn
