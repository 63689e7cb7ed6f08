#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The levels of one of the event centre's buildings. A row describes the upgrade to the next level.
struct BuildingLevelTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> type{this, "type"};
  Column<std::vector<std::string>> desc{this, "desc"};
  Column<std::vector<int>> resourcesId{this, "resources_id"}, resourcesNum{this, "resources_num"};
  Column<int> time{this, "time"};
  // Another building must have reached a level first.
  Column<int> typeRequest{this, "type_request"};
  Column<int> functionRequestLevel{this, "function_request_level"};
};

// What the bookshelf gives all of the player's heroes.
struct EventCentreBookShelfTable : BuildingLevelTable {
  Column<std::vector<double>> attribute{this, "attribute"};  // per cent of each main growth
  Column<int> upperLimit{this, "upper_limit"};  // how far a skill may be above its hero's level
  EventCentreBookShelfTable() { parse("event_centre_bookshelf"); }
};

// What the cabinet's books teach. Each skill raises one attribute of one hero.
struct CabinetSkillTable : ConfigTable {
  Column<std::string> name{this, "name"}, icon{this, "icon"};
  Column<std::string> desc{this, "desc"}, desc2{this, "desc2", "%d"};  // before and once learned
  Column<int> skillbook{this, "skillbook"};
  Column<int> partner{this, "partner"};  // its id before awakening
  Column<std::vector<int>> time{this, "time"};
  Column<std::vector<int>> lastSkill{this, "last_skill", zeroIsNone};
  Column<std::vector<int>> afterSkill{this, "after_skill"};
  Column<double> posX{this, "x"}, posY{this, "y"};
  Column<int> attrIds{this, "attr_ids"};
  Column<double> attrValues{this, "attr_values"};  // for each level
  Column<int> costResType{this, "cost_res_type", 1}, actionType{this, "action_type"};
  Index<int> partnerSkills{&partner};
  CabinetSkillTable() { parse("event_centre_cabinetskill"); }
};

TABLE(EventCentreBookShelfTable, bookShelfTable)
TABLE(CabinetSkillTable, cabinetSkillTable)

}  // namespace vyn
