#pragma once

#include <algorithm>

#include "base/data/bands.h"

// The market square: its places, notices, errands, the Rent Collector's fights, shop and prizes.
namespace vyn {

struct ActivityRichCampaignTable : ConfigTable {
  Column<std::string> campaignDes{this, "campaign_des"};
  Column<int> heroDisplay{this, "hero_display"}, monsterDisplay{this, "monster_display"},
      monsterPetDisplay{this, "monster_pet_display"};
  Column<std::vector<int>> monsterTeamDisplay{this, "monster_team_display"};
  Column<int> battleId{this, "battle_id"};
  Column<int> lastCampaignId{this, "last_campaign_id"}, nextCampaignId{this, "next_campaign_id"};
  Column<std::vector<int>> itemIds{this, "item_ids"}, itemNums{this, "item_nums"};
  ActivityRichCampaignTable() { parse("activity_rich_campaign"); }

  const std::vector<int>& campaignIds() const { return ids(); }
  // From 1; an unknown one counts as the first.
  int getIdxByCampaignId(int id) const {
    const auto place = std::ranges::find(ids(), id);
    return place == ids().end() ? 1 : static_cast<int>(place - ids().begin()) + 1;
  }
};
TABLE(ActivityRichCampaignTable, activityRichCampaign)

struct ActivityRichEventTable : ConfigTable {
  Column<std::string> event{this, "event"};  // stamps, move or dice
  Column<int> rate{this, "rate"}, value{this, "value"}, canUseCard{this, "can_use_card"};
  Column<std::string> desc{this, "desc"}, descUnhappend{this, "desc_unhappend"};
  ActivityRichEventTable() { parse("activity_rich_event"); }
};
TABLE(ActivityRichEventTable, activityRichEvent)

struct ActivityRichMapTable : ConfigTable {
  Column<int> type{this, "type"};    // of rich::Place
  Column<int> point{this, "point"};  // stamps for stopping there
  Column<std::string> icon1{this, "icon1"}, icon2{this, "icon2"}, icon3{this, "icon3"};
  Column<int> posType{this, "pos_type"};  // the side of the square, from the left clockwise
  Column<std::string> name{this, "name"}, desc{this, "desc"};
  ActivityRichMapTable() { parse("activity_rich_map"); }

  // The icon of a place by its level; a place without one looks like level 1.
  std::string getIconByLev(int id, std::optional<int> lev) const {
    switch (lev.value_or(1)) {
      case 1:
        return icon1(id);
      case 2:
        return icon2(id);
      case 3:
        return icon3(id);
      default:
        return {};
    }
  }
};
TABLE(ActivityRichMapTable, activityRichMap)

struct ActivityRichMissionTable : ConfigTable {
  Column<std::string> desc{this, "desc"};
  Column<std::vector<int>> req{this, "req"};  // shops, notices and rounds
  ActivityRichMissionTable() { parse("activity_rich_mission"); }

  std::string descOf(const std::vector<int>& reqs) const {
    const auto errand = std::ranges::find_if(ids(), [&](int id) { return req(id) == reqs; });
    return errand == ids().end() ? "" : desc(*errand);
  }
};
TABLE(ActivityRichMissionTable, activityRichMission)

struct ActivityRichRangeRewardTable : ConfigTable {
  Column<int> range{this, "range"};  // the last rank of the tier
  Column<int> crystal{this, "crystal"};
  Column<std::vector<int>> itemIds{this, "item_ids"}, itemNums{this, "item_nums"};
  Bands bands{&range};
  ActivityRichRangeRewardTable() { parse("activity_rich_range_reward"); }
  int getID(int rank) const { return bands.getID(rank); }
};
TABLE(ActivityRichRangeRewardTable, activityRichRangeReward)

struct ActivityRichShopTable : ConfigTable {
  enum CostType { Stamps = 1, Crystals };
  Column<int> item{this, "item"}, cost{this, "cost"}, costType{this, "cost_type", Stamps},
      itemNum{this, "item_num", 1}, buyLimit{this, "buy_limit"};
  ActivityRichShopTable() { parse("activity_rich_shop"); }
};
TABLE(ActivityRichShopTable, activityRichShop)

}  // namespace vyn
