#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What awakening changes, by the hero's id before it.
struct AwakeChangeTable : ConfigTable {
  Column<int> awakeType{this, "awake_type"};  // SKILL_CHANGE, NEW_SKILL or ATTR_UPGRADE
  Column<int> newSkill{this, "new_skill"};
  Column<int> originSkill{this, "origin_skill"}, updateSkill{this, "update_skill"};
  Column<int> attrID{this, "attr_id"}, attrUpgradeNum{this, "attr_upgrade_num"};
  AwakeChangeTable() { parse("hero_awake_change"); }
};

// What heroes awaken with.
struct EssenceTable : ConfigTable {
  Column<std::string> name{this, "name"}, desc{this, "desc"}, icon{this, "icon"};
  EssenceTable() { parse("essence"); }
};

// What only the classic view shows of a skill.
struct SkillNoteTable : ConfigTable {
  Column<int> cd{this, "cd"}, isLeaderSkill{this, "is_leader"};
  SkillNoteTable() { parse("skill_note"); }
};

TABLE(AwakeChangeTable, awakeChange)
TABLE(EssenceTable, essence)
TABLE(SkillNoteTable, skillNote)

}  // namespace vyn
