#pragma once

#include "game/activities/maps/stage_map.h"
#include "game/modes/common/dialogue_table.h"

namespace vyn {

// The points of the balloon trip, first those of the normal mode. The hundreds digit of an id is
// its branch: 0 for those that all players pass, 1 and 2 for the two ways.
struct ActivityAnni4thCampaignTable : MapStageTable {
  Column<std::vector<int>> linkCampaign{this, "link_campaign_id"};  // the hard ones linked to it
  ActivityAnni4thCampaignTable() {
    parse("activity_anni4_campaign", "campaign_id",
          {{"battle_id", "fight_id"},
           {"front_dialogue_id", "prewar_story"},
           {"behind_dialogue_id", "victory_story"}});
  }
};

// The awards for progress in the normal mode, and for stars in the hard one. Both count from 1.
struct ActivityAnni4thCampaignProcessTable : ConfigTable {
  Column<int> process{this, "process"}, giftId{this, "gift_id"};
  ActivityAnni4thCampaignProcessTable() { parse("activity_anni4_campaign_process"); }
};
struct ActivityAnni4thCampaignStarsTable : ConfigTable {
  Column<int> starNum{this, "star_num"}, giftId{this, "gift_id"};
  ActivityAnni4thCampaignStarsTable() { parse("activity_anni4_campaign_star"); }
};

struct ActivityAnni4thCampaignStoryTable : ChoiceTalkTable {
  enum Type { ChoosesFirst = 2, ChoosesSecond = 3 };  // of options
  ActivityAnni4thCampaignStoryTable() { parse("story1194"); }
};

// What the map's shop sells for its coins.
struct ActivityAnni4thMapShopTable : ConfigTable {
  Column<int> giftId{this, "gift_id"}, limitNum{this, "buy_limit"}, price{this, "price"};
  ActivityAnni4thMapShopTable() { parse("activity_anni4_campaign_shop"); }
};

TABLE(ActivityAnni4thCampaignTable, activityAnni4thCampaignTable)
TABLE(ActivityAnni4thCampaignProcessTable, activityAnni4thCampaignProcessTable)
TABLE(ActivityAnni4thCampaignStarsTable, activityAnni4thCampaignStarsTable)
TABLE(ActivityAnni4thCampaignStoryTable, activityAnni4thCampaignStoryTable)
TABLE(ActivityAnni4thMapShopTable, activityAnni4thMapShopTable)

}  // namespace vyn
