#include "game/state/hero/arena_standard.h"

#include <algorithm>

#include "base/names/constants.h"
#include "base/tables/hero_ids.h"
#include "base/tables/misc.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "names/AwakeTwiceStage.h"

namespace vyn {
namespace {

// How many awakenings have a skill.
BySlot standardSkills(int awakenings) {
  return {100, 100, 80, 60, awakenings >= 1 ? 40 : 0, awakenings >= 2 ? 40 : 0};
}

// The first slot is that of the awakening item.
BySlot standardSlots(int count, bool withFirst) {
  BySlot slots(count, 1);
  slots.front() = withFirst;
  return slots;
}

void awakenIfItCan(Unit& unit) {
  if (unit.isCanAwaken() && !unit.isAwaken()) unit.setTableID(unit.afterAwakenID());
}

void bringToStandard(Unit& unit, const BySlot& skills, const BySlot& equips) {
  unit.setLevel(static_cast<int>(tables::misc->regionHeroLevel));
  unit.setColor(static_cast<int>(tables::misc->regionHeroColor));
  unit.setSkillLevels(skills);
  unit.setEquips(equips);
}

void forgetTraining(Hero& hero) {
  hero.updatePractice({0, 0, 0});
  hero.clearSkillBook();
  hero.setConquerSchoolLev(0);
}

}  // namespace

void formatAcademyArenaHero(Hero& hero) {
  awakenIfItCan(hero);
  const bool isSuper = isSuperHero(hero.getTableID());
  hero.setLevel(100);
  hero.setColor(isSuper ? 1 : MAX_HERO_COLOR);
  hero.setStar(std::max(hero.getStar(), isSuper ? SUPER_HERO_TOTAL_STARS : 3));
}

void formatRegionArenaHeros(const std::vector<Ref<Hero>>& heroes) {
  const BySlot unenchanted(MAX_ITEM_NUM, 0);
  for (const Ref<Hero>& hero : heroes) {
    if (isSuperHero(hero->getTableID())) {
      renewSuperHeroInfo(*hero, unenchanted);
    } else {
      hero->setAwakeTwiceStage(AwakeTwiceStage::UNSTART);
      const BySlot worn = standardSlots(MAX_ITEM_NUM, hero->isAwaken() || hero->isHaveAwakenItem());
      renewHeroInfo(*hero, standardSkills(hero->isAwaken()), worn, worn, unenchanted);
      forgetTraining(*hero);
    }
    hero->setInscriptItems({});
  }
}

void formatRegionArenaHerosAwake(const std::vector<Ref<Hero>>& heroes) {
  for (const Ref<Hero>& hero : heroes) {
    hero->populate(hero->toParams());
    const bool awakens = hero->isCanAwaken() || hero->isAwaken();
    const BySlot worn = standardSlots(MAX_ITEM_NUM, awakens);
    renewHeroInfoAwake(*hero, standardSkills(awakens), worn, worn);
    forgetTraining(*hero);
    hero->setInscriptItems({});
  }
}

void formatRegionArenaPets(const std::vector<Ref<Pet>>& pets) {
  for (const Ref<Pet>& pet : pets) {
    renewPetInfo(*pet, standardSkills(pet->isAwaken()),
                 standardSlots(3, pet->isAwaken() || pet->isHaveAwakenItem()));
    pet->updatePractice({0, 0, 0});
  }
}

void formatRegionArenaPetsAwake(const std::vector<Ref<Pet>>& pets) {
  for (const Ref<Pet>& pet : pets) {
    renewPetInfoAwake(*pet, standardSkills(pet->isCanAwaken()),
                      standardSlots(3, pet->isCanAwaken()));
    pet->updatePractice({0, 0, 0});
  }
}

void renewHeroInfo(Hero& hero, const BySlot& skills, const BySlot& fumos, const BySlot& equips,
                   const BySlot& fumoLevels) {
  bringToStandard(hero, skills, equips);
  hero.setFumos(fumos);
  hero.setFumoLevels(fumoLevels);
  hero.setBookshelfLevel(0);
}

void renewSuperHeroInfo(Hero& hero, const BySlot& fumoLevels) {
  hero.setColor(1);
  hero.setFumoLevels(fumoLevels);
}

void renewHeroInfoAwake(Hero& hero, const BySlot& skills, const BySlot& fumos,
                        const BySlot& equips) {
  awakenIfItCan(hero);
  if (hero.isCanAwakeTwice()) hero.setAwakeTwiceStage(AwakeTwiceStage::COMPLETE);
  renewHeroInfo(hero, hero.isCanAwakeTwice() ? standardSkills(2) : skills, fumos, equips, {});
  hero.maxOutFumoLevels();
}

void renewPetInfo(Pet& pet, const BySlot& skills, const BySlot& equips) {
  bringToStandard(pet, skills, equips);
}

void renewPetInfoAwake(Pet& pet, const BySlot& skills, const BySlot& equips) {
  awakenIfItCan(pet);
  renewPetInfo(pet, skills, equips);
}

}  // namespace vyn
