#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The lands of the academy arena's map.
struct AcademyArenaMapTable : ConfigTable {
  static constexpr int firstHomeRegion = 12, lastRegion = 16;

  Column<int> type{this, "type"};                 // its region
  Column<int> cost{this, "action_cost"};          // for each team that is sent here
  Column<int> ceiling{this, "garrison_ceiling"};  // teams that it has room for
  Column<std::vector<int>> adj{this, "adjacent"};
  Column<std::vector<int>> move{this, "move"};  // where a move from here can lead
  Column<int> manor{this, "manor"};             // above 0 for a base, which nobody enters
  Column<std::string> name{this, "name"};
  Column<std::string> description{this, "description"};
  Column<int> score{this, "score"};  // breaks the tie between players with equally many lands
  Column<int> buff{this, "buff"};
  Column<int> resource{this, "resource"};  // the kind that the local server gives it

  const std::vector<int>& getIds() const { return ids(); }
  bool occupy(int land) const { return occupy_(land) > 0; }
  bool earth(int land) const { return earth_(land) > 0; }
  AcademyArenaMapTable() { parse("supremacy_map"); }

 private:
  Column<int> occupy_{this, "occupy"}, earth_{this, "earth"};
};
TABLE(AcademyArenaMapTable, academyArenaMap)

// What a kind of land produces.
struct AcademyArenaResourceTable : ConfigTable {
  Column<int> actionPoint{this, "action_point"};
  Column<int> summonPoint{this, "summon_point"};
  Column<int> agilityPoint{this, "agility_point"};
  AcademyArenaResourceTable() { parse("supremacy_resource"); }
};
TABLE(AcademyArenaResourceTable, academyArenaResource)

// The heroes that can be recruited for a season.
struct AcademyArenaHeroTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> lev{this, "level"};
  Column<int> color{this, "quality"};
  Column<int> commonCost{this, "common_cost"};  // in summon points
  Column<int> sxCost{this, "sx_cost"};          // in agility points

  const std::vector<int>& getIds() const { return ids(); }
  bool isSX(int hero) const { return type_(hero) > 0; }
  AcademyArenaHeroTable() { parse("supremacy_partner", "partner_id"); }

 private:
  Column<int> type_{this, "type"};
};
TABLE(AcademyArenaHeroTable, academyArenaHero)

}  // namespace vyn
