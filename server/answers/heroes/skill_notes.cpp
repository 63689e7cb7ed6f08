#include "game/heroes/detail/skills/skill_notes.h"

#include "base/tables/hero.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/growth.h"
#include "server/veteran.h"

namespace server {

// Puts the skill of these notes into its slot; without any notes, the one that is always known.
ANSWER(vyn::mid::CHOOSE_SKILL) {
  const int notes = request["id"].toInt();
  const Ref<Hero> hero = loadHero(player, request["partner_id"]);
  const int slot = notes == 0 ? request["slot"].toInt() : vyn::tables::skillNotes->slot(notes);
  const std::vector<int> choice = vyn::tables::hero->getSkillTable(hero->getTableID(), slot);
  const int skill = notes == 0 ? vyn::nth(choice, 1) : vyn::tables::skillNotes->skill(notes);
  if (choice.size() < 2 || !isInTable(choice, skill) ||
      (notes != 0 && itemCount(player, notes) == 0)) {
    throw Refusal{notPossible};
  }
  hero->setSkillIDByIndex(slot, skill);
  heroOf(player, request["partner_id"]).set("skill_ids", hero->toParams()["skill_ids"]);
  return Value::record();
}

// "given lighthouse_keeper": he has come, and brings the first of his notes.
PREPARATION(lighthouse_keeper) {
  grantHero(player, 10001144);
  grant(player, {{vyn::tables::skillNotes->ids().front(), 1}});
}

}  // namespace server
