#pragma once

#include "base/data/config_table.h"
#include "engine/core/value.h"

namespace vyn {

// The rules that take turns on a second ladder, by ArenaModeType.
struct ArenaModeTable : ConfigTable {
  Column<std::string> title{this, "title"};
  Column<std::string> desc{this, "desc"};  // that of BAN has a %s for the banned
  Column<int> heroNum{this, "partner_num", 5};
  Column<int> isPet{this, "can_pet_join"}, isLead{this, "can_leader_join"};
  Column<std::vector<int>> banList{this, "banned_partner"};
  Column<double> energyRate{this, "energy_rate", 1};
  ArenaModeTable() { parse("arena_mode"); }

  std::string rule(int id) const;
  std::string description(int id) const;  // as it is shown

 private:
  Column<std::string> rule_{this, "rule_text"};
};
TABLE(ArenaModeTable, arenaMode)

// Adds what the mode allows to the params of a team selection. `subMode` is the SelectSpType of the
// one house that may fight in CAMP, or 0 for any.
void addModeRules(engine::Value& params, int modeType, int subMode);

}  // namespace vyn
