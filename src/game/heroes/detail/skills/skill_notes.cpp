#include "game/heroes/detail/skills/skill_notes.h"

#include "base/tables/hero.h"
#include "base/tables/skill.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/hero.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/window.h"
#include "names/mid.h"

namespace vyn {
namespace {

int notesOf(int skill) { return nth(tables::skillNotes->ofSkill(skill), 1); }

// One that has no notes is always known.
bool isKnown(int skill) { return notesOf(skill) == 0 || itemCount(notesOf(skill)) > 0; }

void change(const Ref<Hero>& hero, int slot, int skill, Done done) {
  Ask(selfPlayer(), mid::CHOOSE_SKILL,
      {{"id", notesOf(skill)}, {"slot", slot}, {"partner_id", hero->getHeroID()}})
      .onOk([hero, slot, skill](const Value&) { hero->setSkillIDByIndex(slot, skill); })
      .then(std::move(done));
}

}  // namespace

void chooseSkill(Object& asker, const Ref<Hero>& hero, int slot) {
  const std::vector<int> skills = tables::hero->getSkillTable(hero->getTableID(), slot);
  openBoard(
      asker, {.title = "SKILL_CHOICE"},
      {.cells =
           [hero, slot, skills] {
             std::vector<BoardCell> cells;
             for (int skill : skills) {
               const bool isUsed = hero->getSkillId(slot) == skill;
               cells.push_back({.id = skill,
                                .name = tables::skill->name(skill),
                                .lock = isKnown(skill) ? std::string() : tr("SKILL_NO_NOTES"),
                                .isDone = isUsed});
             }
             return cells;
           },
       .choose = [hero, slot](const std::vector<int>& chosen,
                              Done done) { change(hero, slot, chosen.front(), std::move(done)); },
       .preview =
           [](const std::vector<int>& chosen) {
             return chosen.empty() ? std::string() : tables::skill->desc(chosen.front());
           },
       .decorate = [](LayoutHost& cell,
                      const BoardCell& shown) { setSkillBorder(*cell.node("icon"), shown.id); }});
}

}  // namespace vyn
