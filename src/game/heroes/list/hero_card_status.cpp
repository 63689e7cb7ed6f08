#include "game/heroes/list/hero_card_status.h"

#include "base/names/constants.h"
#include "base/tables/hero_ids.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/format.h"
#include "game/state/backpack/item.h"
#include "game/state/player/self_player.h"
#include "game/tasks/missions/task.h"

namespace vyn {

EquipSlotStatus EquipSlotStatus::of(const Hero& hero, int slot, Rules rules) {
  constexpr int awakeningTeamLevel = 90;
  const Ref<Item> shown = hero.getEquipByIndexShow(slot);
  const int item = shown ? shown->getTableID() : 0;
  if (item == 0) return {};

  const Task& missions = model<Task>();
  const bool awakens =
      tables::item->isAwakenItem(item) == 1 && (rules.awakensInAnySlot || slot == 1);
  if (shown->isCollected()) {
    return {Worn, item,
            awakens && hero.canOpenAwakeTwiceMission() &&
                !missions.isHasAwakeOpen(AwakeType::HERO_TWICE)};
  }
  if (awakens && hero.isCanAwaken() && selfPlayer().maxTeamLev >= awakeningTeamLevel &&
      !missions.isAwaking(hero.getTableID(), AwakeType::HERO)) {
    return {Hidden, item,
            hero.getLevel() >= tables::misc->awakenOpenLev + rules.levelsAboveOpening &&
                !missions.isHasAwakeOpen(AwakeType::HERO)};
  }
  if (!hero.isHasItem(slot) && !hero.canComposeItem(slot)) return {Missing, item};
  return {hero.getLevel() >= tables::item->level(item) ? CanWear : TooLow, item};
}

PieceStatus PieceStatus::of(const Hero& hero) {
  const int star = hero.getStar();
  const bool isSuper = isSuperHero(hero.getTableID());
  if (!isSuper && !hero.isCollected()) {
    return {hero.canSummon() ? CanSummon : Gathering, hero.getSuiPian(), TotalStarSuipian[star]};
  }
  if (star >= (isSuper ? SUPER_HERO_TOTAL_STARS : MAX_STAR_LEVEL)) return {AllStars};
  if (isSuper && star <= MAX_STAR_LEVEL) return {ByItsHeroes};
  return {Gathering, hero.getSuiPian(), StarLevelSuipian[star + 1]};
}

float PieceStatus::percent() const {
  return held >= needed ? 100 : 100 * static_cast<float>(held) / static_cast<float>(needed);
}

std::string PieceStatus::count() const { return format("%'d/%'d", held, needed); }

}  // namespace vyn
