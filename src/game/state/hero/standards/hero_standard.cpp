#include "game/state/hero/standards/hero_standard.h"

#include <algorithm>

#include "base/names/constants.h"
#include "game/state/hero/hero.h"
#include "names/AwakeTwiceStage.h"
#include "names/SKILL_INDEX.h"

namespace vyn {
namespace {

using Row = HeroStandard::Row;
using BySlot = HeroStandard::BySlot;

constexpr size_t petGear = 3;

void settleAwakening(Unit& unit, const HeroStandard& standard) {
  if (standard.first == HeroStandard::Never && unit.isAwaken()) {
    unit.setTableID(unit.beforeAwakenID());
  }
  if (standard.first == HeroStandard::IfPossible && unit.isCanAwaken() && !unit.isAwaken()) {
    unit.setTableID(unit.afterAwakenID());
  }
  Hero* hero = dynamic_cast<Hero*>(&unit);
  if (!hero) return;
  if (standard.second == HeroStandard::Never) hero->setAwakeTwiceStage(AwakeTwiceStage::UNSTART);
  if (standard.second == HeroStandard::IfPossible && hero->isCanAwakeTwice()) {
    hero->setAwakeTwiceStage(AwakeTwiceStage::COMPLETE);
  }
}

// The greater value for each slot.
BySlot betterOf(BySlot one, const BySlot& other) {
  for (size_t slot = 0; slot < std::min(one.size(), other.size()); ++slot) {
    one[slot] = std::max(one[slot], other[slot]);
  }
  return one;
}

// A row that names a level for an awakening's skill opens it.
void train(Unit& unit, const BySlot& levels, bool areWhole) {
  unit.setSkillLevels(levels);
  for (int slot = 1; slot <= std::ssize(unit.getSkillLevel()); ++slot) {
    const bool isOpen =
        unit.getSkillLevel(slot) > 0 || (slot >= SKILL_INDEX::Awake && nth(levels, slot) > 0);
    if (!isOpen) continue;
    unit.setSkillLevel(slot, nth(levels, slot) + (areWhole ? 0 : SKILL_EXTRA[slot]));
  }
}

void resetTraining(Unit& unit) {
  unit.updatePractice({0, 0, 0});
  Hero* hero = dynamic_cast<Hero*>(&unit);
  if (!hero) return;
  hero->clearSkillBook();
  hero->setConquerSchoolLev(0);
  hero->setBookshelfLevel(0);
  hero->setInscriptItems({});
}

}  // namespace

const std::vector<Row>& HeroStandard::byAwakening() {
  static const std::vector<Row> rows = {{[](const Unit& unit) { return unit.isAwakeTwice(); },
                                         {100, 100, 80, 60, 40, 40},
                                         {1, 1, 1, 1, 1, 1}},
                                        {[](const Unit& unit) { return unit.isAwaken(); },
                                         {100, 100, 80, 60, 40, 0},
                                         {1, 1, 1, 1, 1, 1}},
                                        {[](const Unit& unit) { return unit.isHaveAwakenItem(); },
                                         {100, 100, 80, 60, 0, 0},
                                         {1, 1, 1, 1, 1, 1}},
                                        {{}, {100, 100, 80, 60, 0, 0}, {0, 1, 1, 1, 1, 1}}};
  return rows;
}

void HeroStandard::apply(Unit& unit) const {
  const BySlot ownSkills = unit.getSkillLevel(), ownGear = unit.getEquips();
  settleAwakening(unit, *this);
  const auto row =
      std::ranges::find_if(rows, [&](const Row& some) { return !some.fits || some.fits(unit); });
  if (level > 0) unit.setLevel(level);
  if (color > 0) unit.setColor(color);
  if (star > 0) unit.setStar(star);

  if (row != rows.end()) {
    train(unit, row->skills, includesSkillExtra);
    if (keepsBetterSkills) {
      const BySlot best = betterOf(unit.getSkillLevel(), ownSkills);
      for (int slot = 1; slot <= std::ssize(best); ++slot) {
        unit.setSkillLevel(slot, nth(best, slot));
      }
    }
    BySlot gear = row->gear;
    gear.resize(unit.isPet() ? petGear : MAX_ITEM_NUM);
    unit.setEquips(keepsBetterGear ? betterOf(gear, ownGear) : gear);
    if (!unit.isPet() && enchanting != Kept) unit.setFumos(gear);
  }
  if (!unit.isPet() && enchanting == Highest) unit.maxOutFumoLevels();
  if (!unit.isPet() && enchanting == None) unit.setFumoLevels(BySlot(MAX_ITEM_NUM, 0));
  if (resetsTraining) resetTraining(unit);
  unit.updatePracticeAwardAttr();
}

}  // namespace vyn
