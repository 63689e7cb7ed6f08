#pragma once

#include <optional>

#include "base/data/bands.h"
#include "game/activities/centre/award_step.h"
#include "game/activities/maps/stage_map.h"
#include "game/modes/common/dialogue_table.h"
#include "game/tasks/missions/goal_columns.h"

// The tables of the fjord, its three giants and its shops.
namespace vyn {

// The fights against the giants, by their positions from 1 on. A player alone meets weaker ones.
class RagnarokBossTable {
 public:
  // `type` is a RagnarokType; nothing for any other.
  std::optional<int> battleId(int type, int position) const;
  std::optional<int> monsterId(int type, int position) const;

 private:
  struct Giants : ConfigTable {
    explicit Giants(const char* file) { parse(file); }
    Column<int> battleId{this, "battle_id"}, monsterId{this, "monster_id"};
  };
  const Giants* ofType(int type) const;

  Giants single_{"activity_ragnarok_boss_single"}, team_{"activity_ragnarok_boss_team"};
};

// What the ice holds. Rows count from 1.
struct RagnarokGachaTable : ConfigTable {
  Column<int> getItemIdById{this, "item_id"}, getItemNumById{this, "item_num"};
  Column<int> isPrevisible{this, "is_previsible"};  // listed before anything is drawn
  Column<int> balloonType{this, "balloon_type"};    // the colour of its ice, from 1 on
  Column<int> rate{this, "rate"};                   // its share among all
  RagnarokGachaTable() { parse("activity_ragnarok_gacha"); }

  // The last row with this item and count; nothing without one.
  std::optional<int> getIdByInfo(int item, int count) const;
};

struct RagnarokMapCampaignTable : MapStageTable {
  RagnarokMapCampaignTable() { parse("activity_ragnarok_campaign", "campaign_id"); }
};
struct RagnarokMapStoryTable : ChoiceTalkTable {
  RagnarokMapStoryTable() { parse("story1203"); }
};

// The prizes of the two rankings, by the last place that gets them: for helping others to win, and
// for damage.
struct RagnarokRankTable {
  struct Prizes : ConfigTable {
    explicit Prizes(const char* file) { parse(file); }
    Column<int> range{this, "range"}, gift{this, "gift"};
    Bands bands{&range};
  };
  const Prizes carry{"activity_ragnarok_rank_carry"}, score{"activity_ragnarok_rank_score"};
};

// Both sell for runes. What stands in the second has to be earned first.
struct RagnarokShopTable : ConfigTable {
  Column<int> itemID{this, "item_id"}, num{this, "num"};
  Column<int> limitNum{this, "limit_num"}, price{this, "price"};
  explicit RagnarokShopTable(const char* file = "activity_ragnarok_shop") { parse(file); }
};
struct RagnarokShop2Table : RagnarokShopTable {
  Column<int> condition{this, "condition"};  // the wins over the giants that it takes
  Column<std::string> conditionDesc{this, "condition_desc"};
  RagnarokShop2Table() : RagnarokShopTable("activity_ragnarok_shop2") {}
};

struct RagnarokTaskTable : ConfigTable {
  enum Type { Once = 1, Daily = 2 };
  Column<std::string> getDescById{this, "desc"};
  Column<int> getTypeById{this, "mission_type"};
  Column<std::vector<int>> getCondition{this, "condition"};  // the target
  Column<int> gift{this, "gift"};
  GoalColumns goal{this};
  RagnarokTaskTable() { parse("activity_ragnarok_mission"); }
};

TABLE(RagnarokBossTable, ragnarokBoss)
TABLE(RagnarokGachaTable, ragnarokGacha)
TABLE(RagnarokMapCampaignTable, ragnarokMapCampaign)
TABLE(RagnarokMapStoryTable, ragnarokMapStory)
TABLE(RagnarokRankTable, ragnarokRank)
TABLE(RagnarokShopTable, ragnarokShop)
TABLE(RagnarokShop2Table, ragnarokShop2)
TABLE(RagnarokTaskTable, ragnarokTask)

}  // namespace vyn
