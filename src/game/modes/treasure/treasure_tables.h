#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What can be raided, by TreasureAwardType.
struct TreasureTable : ConfigTable {
  Column<std::string> name{this, "name"}, product{this, "product"};
  Column<std::string> map{this, "map_images"}, sound{this, "sound"};
  int openLv(int id) const { return openLv_(id).value_or(0); }
  int openTypeNum(int level) const {
    return static_cast<int>(
        std::ranges::count_if(ids(), [&](int id) { return openLv_(id) && *openLv_(id) <= level; }));
  }
  TreasureTable() { parse("treasure"); }

 private:
  Column<std::optional<int>> openLv_{this, "open_lv"};
};

// What a team can look for.
struct TreasureTypeTable : ConfigTable {
  enum Requirement { PlayerLevel = 1 };
  Column<std::string> name{this, "name"};
  Column<int> productType{this, "product_type"};  // of TreasureProductType
  Column<int> reqType{this, "req_type", PlayerLevel}, req{this, "req"};
  Column<int> fightId{this, "fight_id"};
  std::vector<int> chest(int id) const {
    return nth(chest_(id), 1) != 0 ? chest_(id) : TableList<int>();
  }
  TreasureTypeTable() { parse("treasure_type"); }

 private:
  Column<std::vector<int>> chest_{this, "chest"};
};

// Where teams are sent.
struct TreasureLocationTable : ConfigTable {
  Column<std::string> name{this, "name"}, icon{this, "icon"};
  Column<std::vector<int>> treasureType{this, "treasure_type"};
  Column<int> maxMember{this, "max_member"};
  Column<int> baseIce{this, "base_ice"};    // the search points that it costs
  Column<int> baseTime{this, "base_time"};  // in seconds
  Column<int> model{this, "model"}, tableID{this, "table_id"};
  Column<double> scale{this, "scale", 1}, offset{this, "offset"};
  const std::vector<int>& getAll() const { return ids(); }
  TreasureLocationTable() { parse("treasure_location"); }
};

// The names of the teams.
struct TreasureNameTable : ConfigTable {
  Column<std::string> name{this, "name"};
  TreasureNameTable() { parse("treasure_name"); }
};

// What a hero's treasure_skill adds to the loot, in per cent.
struct TreasureSkillTable : ConfigTable {
  Column<std::string> desc{this, "desc"};
  Column<double> num{this, "num"};
  TreasureSkillTable() { parse("treasure_skill"); }
};

TABLE(TreasureTable, treasure)
TABLE(TreasureTypeTable, treasureType)
TABLE(TreasureLocationTable, treasureLocation)
TABLE(TreasureNameTable, treasureName)
TABLE(TreasureSkillTable, treasureSkill)

}  // namespace vyn
