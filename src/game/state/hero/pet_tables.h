#pragma once

#include "game/state/hero/growth_tables.h"

namespace vyn {

struct PetExpTable : ExpTable {
  PetExpTable() : ExpTable("pet_exp") {}
};

// What a pet does for its team in one kind of fight.
struct PetHolyAttrTable : ConfigTable {
  Column<std::string> name{this, "name"}, desc{this, "desc"}, icon{this, "icon"};
  Column<std::vector<int>> addBuff{this, "add_buff"};
  Column<int> campaignType{this, "campaign_type"};
  PetHolyAttrTable() { parse("pet_holyattr"); }
};

// The books that raise a pet's skill from a level.
struct PetSkillBookTable : ConfigTable {
  Column<int> getBookNum{this, "skillbook"};
  PetSkillBookTable() { parse("pet_skillbook", "skill_level"); }
};

TABLE(PetExpTable, petExp)
TABLE(PetHolyAttrTable, petHolyAttr)
TABLE(PetSkillBookTable, petSkillBook)

}  // namespace vyn
