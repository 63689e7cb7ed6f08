#pragma once

#include "base/data/config_table.h"
#include "base/requests/ask.h"

namespace vyn {

class Hero;

// Notes are items, each about one skill. A hero with a choice of skills (Silas Wick) can use any
// skill that the player has notes of, and in each slot the first one that the hero table names.
struct SkillNotesTable : ConfigTable {
  Column<int> slot{this, "slot"}, skill{this, "skill"};
  Index<int> ofSkill{&skill};
  SkillNotesTable() { parse("skill_notes"); }
};
TABLE(SkillNotesTable, skillNotes)

// Shows all skills that can take this slot, to choose one.
void chooseSkill(Object& asker, const Ref<Hero>& hero, int slot);

}  // namespace vyn
