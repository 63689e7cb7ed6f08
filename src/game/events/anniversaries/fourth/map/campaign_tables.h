#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The points of the anniversary's map. The hundreds digit of an id is its branch: 0 for those that
// all players pass, 1 and 2 for the two ways.
struct ActivityAnni4thCampaignTable : ConfigTable {
  Column<std::string> campaignName{this, "campaign_name"}, campaignDes{this, "campaign_des"};
  Column<std::vector<int>> linkCampaign{this, "link_campaign_id"};  // the hard ones that hang on it
  Column<int> lastCampaign{this, "last_campaign_id"};               // 0 at a start
  Column<std::vector<int>> nextCampaign{this, "next_campaign_id"};  // 0 at an end
  Column<int> campaignType{this, "campaign_type", 2};               // of ActivityCampaignType
  Column<int> storyType{this, "story_type"};
  Column<std::vector<int>> itemDisplay{this, "item_display"};
  Column<int> dropGiftId{this, "gift_id"}, fightId{this, "battle_id"};
  Column<std::vector<int>> monsterDisplay{this, "monster_display"};  // the boss comes last
  Column<std::vector<int>> monsterStar{this, "monster_star"},
      monsterQuality{this, "monster_quality"}, monsterLevel{this, "monster_level"};
  Column<int> costType{this, "cost_type", 3};  // of EconomicType
  Column<int> winCost{this, "win_cost_num"}, loseCost{this, "lose_cost_num"};
  Column<std::string> smallBg{this, "small_bg"}, avatar{this, "avatar"};
  Column<int> frontStory{this, "front_dialogue_id"}, behindStory{this, "behind_dialogue_id"};
  ActivityAnni4thCampaignTable() { parse("activity_anni4_campaign", "campaign_id"); }

  // The first is that of the normal mode, the second that of the hard one.
  std::vector<int> startPoints() const {
    return those([this](int id) { return lastCampaign(id) == 0; });
  }
  // The first two end the two ways.
  std::vector<int> endPoints() const {
    return those([this](int id) { return !nextCampaign(id).empty() && nextCampaign(id)[0] == 0; });
  }

 private:
  template <class Test>
  std::vector<int> those(Test test) const {
    std::vector<int> found;
    std::ranges::copy_if(ids(), std::back_inserter(found), test);
    return found;
  }
};

// What the map's shop sells for its coins.
struct ActivityAnni4thMapShopTable : ConfigTable {
  Column<int> giftId{this, "gift_id"}, limitNum{this, "buy_limit"}, price{this, "price"};
  ActivityAnni4thMapShopTable() { parse("activity_anni4_campaign_shop"); }
};

TABLE(ActivityAnni4thCampaignTable, activityAnni4thCampaignTable)
TABLE(ActivityAnni4thMapShopTable, activityAnni4thMapShopTable)

}  // namespace vyn
