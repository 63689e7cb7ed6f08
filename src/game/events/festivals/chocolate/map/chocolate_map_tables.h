#pragma once

#include "game/activities/maps/stage_map.h"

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
