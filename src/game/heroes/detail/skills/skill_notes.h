#pragma once

#include "base/data/config_table.h"
#include "base/requests/ask.h"

namespace vyn {

class Hero;

// Notes are items, each about one skill. Whoever has a choice of skills (Silas Wick) can do
// whatever the player has notes of, and in each slot what the hero table names first.
struct SkillNotesTable : ConfigTable {
  Column<int> slot{this, "slot"}, skill{this, "skill"};
  Index<int> ofSkill{&skill};
  SkillNotesTable() { parse("skill_notes"); }
};
TABLE(SkillNotesTable, skillNotes)

// A board with all that could stand in this slot.
void chooseSkill(Object& asker, const Ref<Hero>& hero, int slot);

}  // namespace vyn
