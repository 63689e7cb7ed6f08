#pragma once

#include "base/data/config_table.h"
#include "engine/core/value.h"
#include "names/ActivityCampaignType.h"

// The stages on an event's map, and how a fight changes them. The map's window and the server use
// the same rules.
namespace vyn {
using engine::Value;

// The stages of an event. Columns that a table lacks return their defaults.
struct MapStageTable : ConfigTable {
  Column<std::string> campaignName{this, "campaign_name"}, campaignDes{this, "campaign_des"},
      campaignTips{this, "camp_tips"};
  Column<int> campaignType{this, "campaign_type", ActivityCampaignType::ITEM};

  // Monsters are rows of the hero table; the last one is the boss.
  Column<std::vector<int>> monsterDisplay{this, "monster_display"},
      monsterStar{this, "monster_star"}, monsterQuality{this, "monster_quality"},
      monsterLevel{this, "monster_level"}, element{this, "element"};
  Column<int> fightId{this, "fight_id"};
  Column<int> costType{this, "cost_type", 3};  // of EconomicType
  const char* money(int stage) const;          // the same by its name
  Column<int> winCost{this, "win_cost_num"}, loseCost{this, "lose_cost_num"};

  Column<std::vector<int>> itemDisplay{this, "item_display"}, firstDisplay{this, "first_item"},
      firstNumber{this, "first_num"};
  Column<int> dropbox{this, "dropbox"}, dropGiftId{this, "gift_id"};
  Column<int> preWarStory{this, "prewar_story"}, victoryStory{this, "victory_story"};

  Column<int> posX{this, "x"}, posY{this, "y"};
  Column<std::string> avatar{this, "avatar"}, smallBg{this, "small_bg"};

  Column<int> lastCampaignId{this, "last_campaign_id"};               // 0 for a start point
  Column<std::vector<int>> nextCampaignId{this, "next_campaign_id"};  // a 0 ends the list
  // A story stage that was won turns into its item stage, and that opens hard ones. These unlock
  // once in_camp_num of an item were collected or, if the number is below 0, spent.
  Column<int> itemCampaignId{this, "item_campaign_id"};
  Column<std::vector<int>> nextHardCampaignId{this, "next_hard_campaign_id"};
  Column<int> inCampItem{this, "in_camp_item"}, inCampNum{this, "in_camp_num"};

  // A character says something before the next stages appear.
  Column<int> isGuide{this, "is_guide"}, isDynamic{this, "is_dynamic"};
  Column<std::string> content{this, "content"}, npcRes{this, "path"};
  Column<std::vector<int>> contentLocation{this, "content_location"},
      npcLocation{this, "guide_location"};
  Column<double> scaling{this, "scaling", 1};

  std::vector<int> startPoints() const;  // those whose cell says 0, in the order of the file
  // The key under which `act_item_change_` counts the item that unlocks a hard stage.
  std::string itemKey(int stage) const;

 private:
  Column<int> lastOrNone_{this, "last_campaign_id", -1};
};

// The stars that bring an award, step by step from 1.
struct StarBonusTable : ConfigTable {
  Column<int> starNums{this, "star_num"};
  Column<std::vector<int>> awardIDs{this, "award_id"}, awardNums{this, "award_num"};

  // Whether these stars are enough for it, and the flags say that it is still to be claimed.
  bool isDue(int bonus, int64_t stars, const Value& taken) const;
  bool isOneDue(int64_t stars, const Value& taken) const;
};

// The rules of a map whose story stages turn into item stages. `stages` is what the server sends as
// campaign_list: the number of a stage as text, and {count, star, is_open}. One that isn't there
// isn't on the map yet.
namespace stageMap {

Value initialStages(const MapStageTable& table);
// In the order in which they are drawn. A story stage that was won is replaced by its item stage.
std::vector<int> visibleStages(const MapStageTable& table, const Value& stages);
// Counts a fight, keeps the best stars, and returns the stages that have appeared behind it.
std::vector<int> recordResult(const MapStageTable& table, Value& stages, int stage, int star);
int64_t stars(const MapStageTable& table, const Value& stages);  // story stages have none
// Whether this amount of the item unlocks a hard stage.
bool canUnlock(const MapStageTable& table, int stage, int64_t count);

}  // namespace stageMap
}  // namespace vyn
