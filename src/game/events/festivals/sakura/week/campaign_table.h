#pragma once

#include "base/data/config_table.h"
#include "base/tables/misc.h"
#include "game/activities/centre/bought_tries.h"

namespace vyn {

// Which fight waits under the blossoms: for each level one on each day of the event.
struct ActivitySakuraSecurityTable : ConfigTable {
  static constexpr int days = 7;
  NumberedColumn<int> campaign{this, "day", days};
  ActivitySakuraSecurityTable() { parse("activity_sakura_security", "level"); }
};
TABLE(ActivitySakuraSecurityTable, activitySakuraSecurity)

struct ActivitySakuraCampaignTable : ConfigTable {
  ActivitySakuraCampaignTable() { parse("activity_sakura_campaign", "campaign_id"); }

  int campaignId(int lev, int day) const {
    return tables::activitySakuraSecurity->campaign(lev, day);
  }
  int energyCost(int lev, int day) const { return energyCost_(campaignId(lev, day)); }
  const std::vector<int>& items(int lev, int day) const { return items_(campaignId(lev, day)); }
  const std::vector<int>& itemNums(int lev, int day) const {
    return itemNums_(campaignId(lev, day));
  }
  int fightId(int lev, int day) const { return fightId_(campaignId(lev, day)); }

 private:
  Column<int> energyCost_{this, "energy_cost"}, fightId_{this, "fight_id"};
  Column<std::vector<int>> items_{this, "items"}, itemNums_{this, "item_nums"};
};
TABLE(ActivitySakuraCampaignTable, activitySakuraCampaign)

// In the event's details.
inline const BoughtTries boughtBlossomFights{"bought_fights"};
// How many of today's free fights are left.
inline int64_t freeBlossomFights(const Value& details) {
  return tables::misc->sakuraSecurityFightLimit - details["won"].integer();
}

}  // namespace vyn
