#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The experience that each level takes.
struct ExpTable : ConfigTable {
  Column<int64_t> exp{this, "exp"};
  Column<int64_t> totalExp{this, "total_exp"};  // from the first level to the end of this one
  explicit ExpTable(const std::string& name) { parse(name, "lv"); }
};
struct PartnerExpTable : ExpTable {
  PartnerExpTable() : ExpTable("partner_exp") {}
};
struct PetExpTable : ExpTable {
  PetExpTable() : ExpTable("pet_exp") {}
};

TABLE(PartnerExpTable, partnerExp)
TABLE(PetExpTable, petExp)

}  // namespace vyn
