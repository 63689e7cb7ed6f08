#pragma once

#include "game/state/attributes/book_tables.h"
#include "game/state/attributes/cabinet_book_table.h"

// The event centre's buildings, and what is done in them. The tables that the heroes' attributes
// read as well lie beside those.
namespace vyn {

// By EventCentreBuildingType.
struct EventCentreTable : ConfigTable {
  Column<std::string> name{this, "name"}, icon{this, "icon"};
  Column<int> maxLev{this, "max_level"};
  EventCentreTable() { parse("event_centre"); }
};

struct EventAdminTable : BuildingLevelTable {
  Column<std::vector<int>> unlock{this, "unlock"};  // the kinds of money that it takes
  EventAdminTable() { parse("event_centre_administrator"); }
};

struct EventCentreNoticeBoardTable : BuildingLevelTable {
  Column<int> taskLimit{this, "task_limit"}, goldTask{this, "gold_task"};  // offered each day
  EventCentreNoticeBoardTable() { parse("event_centre_notice_board"); }
};

struct EventCentrePetRoomTable : BuildingLevelTable {
  Column<std::vector<int>> makeItem{this, "item_id"};
  EventCentrePetRoomTable() { parse("event_centre_pet_table"); }
};

struct EventCentreProductionTable : BuildingLevelTable {
  Column<std::vector<int>> makeItem{this, "item_id"};
  Column<int> cutMakeTime{this, "cut_maketime"};  // per cent
  EventCentreProductionTable() { parse("event_centre_table"); }
};

struct EventCentreRecycleTable : BuildingLevelTable {
  Column<std::vector<int>> recountItem{this, "recount_item"};  // what it takes apart
  Column<int> energyLimit{this, "energy_limit"};               // the work of one day
  Column<int> cutCostEnergy{this, "cut_cost_energy"}, critUp{this, "crit_up"};  // per cent
  EventCentreRecycleTable() {
    parse("event_centre_recycle", "id", {{"function_request", "type_request"}});
  }
};

struct CabinetTable : BuildingLevelTable {
  Column<int> itemLevel{this, "item_level"};  // books of more stars can't be studied yet
  Column<int> cutTime{this, "cut_time"};      // per cent
  CabinetTable() { parse("event_centre_cabinet"); }
};

// What a level of a book's skill costs, by the skill's kind of cost.
struct CabinetSkillCostTable : ConfigTable {
  NumberedColumn<std::vector<int>> types{this, "cost_res_type", 4}, nums{this, "cost_res_num", 4};
  CabinetSkillCostTable() { parse("event_centre_skillcost"); }

  const std::vector<int>& getResType(int kind, int level) const { return types(level, kind); }
  const std::vector<int>& getResNum(int kind, int level) const { return nums(level, kind); }
};

// What the desk and the pet room make, by the item.
struct EventCentreRecipeTable : ConfigTable {
  Column<int> count{this, "num", 1}, time{this, "time"};
  Column<std::vector<int>> resourcesId{this, "resources_id"}, resourcesNum{this, "resources_num"};
  EventCentreRecipeTable() { parse("event_centre_recipe"); }
};

// What is left of an item that was recycled, and how much work that is.
struct EventCentreResolveTable : ConfigTable {
  Column<int> resource{this, "resource"}, amount{this, "num"}, energy{this, "energy"};
  EventCentreResolveTable() { parse("event_centre_resolve"); }
};

// The administration's prices, which rise with each conversion of a pair.
struct ConversionTable : ConfigTable {
  static constexpr int limit = 60;  // conversions of one pair
  static int rowOf(int target, int made) { return target * 100 + made + 1; }

  Column<int> resource{this, "c_resource"};
  Column<int> dust{this, "dust"}, liquor{this, "liquor"}, power{this, "power"};
  Column<int> gold{this, "gold"}, diamond{this, "diamond"};
  ConversionTable() { parse("event_centre_conversion"); }

  int from(int id, int currency) const;  // the price in a currencyType
};

// The notice board's missions.
struct EventCentreMissionTable : ConfigTable {
  Column<std::string> name{this, "name"}, desc{this, "desc"}, hero{this, "hero"};
  Column<int> heroId{this, "hero_id"};  // who asks for help, and leads it best
  Column<std::vector<int>> enemy{this, "enemy"}, monsterStar{this, "monster_star"},
      monsterQuality{this, "monster_quality"}, monsterLevel{this, "monster_level"};
  Column<int> fighting{this, "fighting"};  // the power that it asks for
  Column<int> time{this, "time"}, deposit{this, "deposit"}, fightId{this, "fight_id"};
  EventCentreMissionTable() { parse("event_centre_mission"); }
};

struct EventCentreMissionAwardTable : ConfigTable {
  Column<std::string> grade{this, "grade"};
  Column<int> itemId{this, "item_id"}, itemNumber{this, "item_number"};
  Column<std::vector<int>> rewardId{this, "reward_id"}, rewardResource{this, "reward_resource"};
  Column<int> rewardGold{this, "reward_gold"};
  EventCentreMissionAwardTable() { parse("event_centre_mission_award"); }
};

// The missions that a hero pins to the board.
struct EventCentreHeroTable : ConfigTable {
  Column<std::string> partner{this, "partner"};
  Column<std::vector<int>> missionId{this, "mission_id"};
  Column<int> upperLimitFighting{this, "upper_limit_fighting"};
  EventCentreHeroTable() { parse("event_centre_hero", "hero_id"); }
};

TABLE(EventCentreTable, eventCentreTable)
TABLE(EventAdminTable, eventAdminTable)
TABLE(EventCentreNoticeBoardTable, eventCentreNoticeBoardTable)
TABLE(EventCentrePetRoomTable, eventCentrePetRoom)
TABLE(EventCentreProductionTable, eventCentreProductionTable)
TABLE(EventCentreRecycleTable, eventCentreRecycleTable)
TABLE(CabinetTable, cabinetTable)
TABLE(CabinetSkillCostTable, cabinetSkillCostTable)
TABLE(EventCentreRecipeTable, eventCentreRecipeTable)
TABLE(EventCentreResolveTable, eventCentreResolveTable)
TABLE(ConversionTable, conversionTable)
TABLE(EventCentreMissionTable, eventCentreMissionTable)
TABLE(EventCentreMissionAwardTable, eventCentreMissionAwardTable)
TABLE(EventCentreHeroTable, eventCentreHeroTable)

// Throws for a number that is no building.
const BuildingLevelTable& buildingLevels(int building);

}  // namespace vyn
