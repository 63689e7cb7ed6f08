#include <cmath>

#include "base/tables/hero.h"
#include "base/tables/skill.h"
#include "game/state/attributes/derived.h"
#include "game/state/attributes/sources.h"
#include "game/state/hero/pet.h"
#include "names/SKILL_INDEX.h"

// A pet's attributes and power: like a hero's, from fewer sources. The order of the terms affects
// the result.
namespace vyn {
namespace {

double petGrowth(const Pet& pet, int type) {
  return tables::hero->getHeroMainAttr(pet.getTableID(), type, pet.getStar(), pet.getLevel()) +
         sources::colorTerm(pet.getColor());
}

// All sources of a pet, each worked out once.
struct PetSheet {
  const Pet& pet;
  const AttrValues initial = sources::initial(pet), lower = sources::previousEquipment(pet),
                   equip = sources::equipment(pet), skill = sources::skills(pet),
                   practice = sources::practice(pet);

  double main(int t) const {
    return petGrowth(pet, t) + initial[t] + lower[t] + equip[t] + practice[t];
  }

  double derived(int t) const {
    return std::floor(derivedForPet(t, [this](int type) { return main(type); }) + initial[t]);
  }

  double derivedFromSkills(int t) const {
    return derivedForPet(t, [this](int type) { return skill[type]; });
  }

  double total(int t) const {
    if (isMainAttr(t)) return main(t) + skill[t];
    if (isDerivedAttr(t)) {
      return derived(t) + lower[t] + equip[t] + skill[t] + derivedFromSkills(t) + practice[t];
    }
    if (t == AttributeType::ENERGY_RATE) return 1;
    if (t <= AttributeType::TOTAL_NUM) {
      return lower[t] + initial[t] + equip[t] + skill[t] + practice[t];
    }
    return initial[t] + skill[t] + practice[t];
  }
};

}  // namespace

AttrValues Pet::getTotalAttrs() const {
  const PetSheet sheet{*this};
  AttrValues totals;
  for (int type = 1; type <= AttrValues::lastType; ++type) totals.set(type, sheet.total(type));
  return totals;
}

double Pet::getMainAttr(int type) const { return PetSheet{*this}.main(type); }

double Pet::getDerivedAttr(int type) const { return PetSheet{*this}.derived(type); }

double Pet::getSkill2Attr(int type) const { return PetSheet{*this}.derivedFromSkills(type); }

int Pet::getExtraSkillLevel() const {
  return static_cast<int>(getEquipAttr(AttributeType::ADD_SKILL) +
                          getJinjieEquipAttr(AttributeType::ADD_SKILL));
}

// -- Power

int64_t Pet::getZhandouli() const {
  return Value(std::ceil(getBasicForce() + getEquipForce() + getSkillForce())).integer();
}

double Pet::getBasicForce() const {
  AttrValues values = sources::initial(*this);
  for (int type = 1; type <= AttributeType::AGILE; ++type) {
    values.set(type, petGrowth(*this, type) + values[type]);
  }
  return values.score(AttributeType::TOTAL_NUM);
}

double Pet::getEquipForce() const {
  return (sources::previousEquipment(*this) + sources::equipment(*this) + sources::practice(*this))
      .score(AttributeType::TOTAL_NUM);
}

double Pet::getSkillForce() const {
  double power = 0;
  for (int slot = 1; slot <= SKILL_INDEX::Awake; ++slot) {
    const int level = getSkillLevel(slot), skill = getSkillId(slot);
    if (level <= 0 || skill <= 0) continue;
    power += tables::skill->initPower(skill) + tables::skill->stepPower(skill) * level;
  }
  return power;
}

}  // namespace vyn
