#pragma once

#include "base/data/config_table.h"
#include "engine/core/value.h"

namespace vyn {
using engine::Value;

// -- Cooking

// Dishes, and what goes into them.
struct CookTable : ConfigTable {
  Column<std::vector<int>> material{this, "material"};

  // The first dish whose ingredients are all among the selected ones; 0 for none.
  int canCompose(const std::vector<int>& selected) const;
};

struct ActivitySakura2CookTable : CookTable {
  Column<std::vector<double>> caseRate{this, "case_rate"};  // who comes to eat it, by their row
  ActivitySakura2CookTable() { parse("activity_sakura2_cook", "food"); }
};
TABLE(ActivitySakura2CookTable, activitySakura2Cook)

struct ActivitySakura3CookTable : CookTable {
  Column<int> satisfaction{this, "satisfaction"};
  ActivitySakura3CookTable() { parse("activity_sakura3_cook", "food"); }
};
TABLE(ActivitySakura3CookTable, activitySakura3Cook)

// -- Blossom Kitchen

// Who comes. Guests have a gift with them, and a rival has none.
struct ActivitySakura2CaseTable : ConfigTable {
  Column<std::string> desc{this, "desc"};
  Column<std::vector<int>> model{this, "model"};
  Column<int> gift{this, "gift"};
  Column<std::vector<int>> rivals{this, "rivals"};  // who have to be fought
  ActivitySakura2CaseTable() { parse("activity_sakura2_case"); }

  bool isRival(int id) const { return has(id) && gift(id) == 0; }
  int getRandomModel(int id) const;
};
TABLE(ActivitySakura2CaseTable, activitySakura2Case)

// The chain of fights.
struct ActivitySakura2CampaignTable : ConfigTable {
  Column<std::string> campaignName{this, "campaign_name"}, campaignDes{this, "campaign_des"};
  Column<int> avatar{this, "avatar"};
  Column<std::vector<int>> monsterDisplay{this, "monster_display"};
  Column<int> fightId{this, "fight_id"};
  Column<std::vector<int>> itemDisplay{this, "item_display"};
  Column<int> dropbox{this, "dropbox"};
  Column<int> lastCampaignId{this, "last_campaign_id"}, nextCampaignId{this, "next_campaign_id"};
  Column<std::string> preWarStory{this, "prewar_story"}, victoryStory{this, "victory_story"};
  ActivitySakura2CampaignTable() { parse("activity_sakura2_campaign"); }

  int first() const;
};
TABLE(ActivitySakura2CampaignTable, activitySakura2Campaign)

// Whom the blossoms make stronger in the chain.
struct ActivitySakura2BuffTable : ConfigTable {
  Column<std::vector<int>> buff{this, "buff"};
  ActivitySakura2BuffTable() { parse("activity_sakura2_buff", "partner"); }
};
TABLE(ActivitySakura2BuffTable, activitySakura2Buff)

// The stars of rivals by their colour, and up to which `level` of the player they have it.
struct ActivitySakura2MonsterTable : ConfigTable {
  Column<int> level{this, "level"}, star{this, "star"};
  ActivitySakura2MonsterTable() { parse("activity_sakura2_monster", "color"); }

  int getColorByLevel(int lev) const;
};
TABLE(ActivitySakura2MonsterTable, activitySakura2Monster)

// -- Harvest Kitchen

// Guests who give something from their box in thanks for a dish. Their type depends on how many
// ingredients it has.
struct ActivitySakura3DropsTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> type{this, "type"}, dropbox{this, "dropbox"};
  Index<int> ofType{&type};
  ActivitySakura3DropsTable() { parse("activity_sakura3_drops"); }

  static int typeFor(size_t ingredients) {
    return std::clamp(static_cast<int>(ingredients) - 1, 1, 3);
  }
};
TABLE(ActivitySakura3DropsTable, activitySakura3Drops)

struct ActivitySakura3ShopTable : ConfigTable {
  Column<int> itemId{this, "item_id"}, itemNum{this, "item_num"};
  Column<int> buyLimit{this, "buy_limit"}, cost{this, "cost"};
  ActivitySakura3ShopTable() { parse("activity_sakura3_shop"); }
};
TABLE(ActivitySakura3ShopTable, activitySakura3Shop)

}  // namespace vyn
