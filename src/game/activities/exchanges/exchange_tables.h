#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The steps of a date.
struct ActivityDateTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> cost{this, "cost"};  // crystals
  Column<std::optional<int>> giftID{this, "gift_id"};
  ActivityDateTable() { parse("activity_date"); }
};
TABLE(ActivityDateTable, activityDate)

// The heroes whose spare pieces can be exchanged for pacts.
struct ActivityDeExchangeTable : ConfigTable {
  Column<int> partnerId{this, "partner_id"};
  Column<int> limitTimes{this, "limit_times"};
  Column<int> isSx{this, "is_sx"};  // at the second rate
  ActivityDeExchangeTable() { parse("activity_de_exchange"); }
  int max() const { return static_cast<int>(size()); }
};
TABLE(ActivityDeExchangeTable, activityDeExchange)

struct ActivityTorvaneDollShopTable : ConfigTable {
  Column<int> itemID{this, "item_id"};
  Column<int> itemNum{this, "item_num"};
  Column<int> buyLimit{this, "buy_limit", -1};
  Column<int> dollCost{this, "doll_cost"};
  ActivityTorvaneDollShopTable() { parse("activity_torvane_doll_shop"); }
};
TABLE(ActivityTorvaneDollShopTable, activityTorvaneDollShop)

// Which heroes' skills an activity is about.
struct ActivityPartnerSkillTable : ConfigTable {
  Column<int> type{this, "type"};
  Column<int> from{this, "from"};
  Column<int> distanceType{this, "distance_type"};
  Column<int> partnerReq{this, "partner_req"};
  ActivityPartnerSkillTable() { parse("activity_partner_skill", "skill_id"); }
  const std::vector<int>& skillIDs() const { return ids(); }
};
TABLE(ActivityPartnerSkillTable, activityPartnerSkill)

}  // namespace vyn
