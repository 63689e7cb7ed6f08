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

// What enhancing adds to the equipment of super heroes: a row for every ten levels.
struct SuperEquipEnhanceTable : ConfigTable {
  Column<double> attrIncrRatio{this, "attr_incr_ratio"};
  Column<int> needStar{this, "need_star"}, needNum{this, "need_num"};
  SuperEquipEnhanceTable() { parse("super_equip_enhance"); }

  double getRate(int level) const {
    double rate = level < 1 ? 1 : 2;
    for (int i = 1; i <= level; ++i) rate += attrIncrRatio((i + 9) / 10);
    return rate;
  }
};

TABLE(SuperEquipEnhanceTable, superEquipEnhance)
TABLE(PartnerExpTable, partnerExp)
TABLE(PetExpTable, petExp)

}  // namespace vyn
