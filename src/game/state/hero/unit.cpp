#include "game/state/hero/unit.h"

#include <algorithm>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/media.h"
#include "base/tables/skill.h"
#include "engine/core/fence.h"
#include "game/state/backpack/item.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/AttackType.h"
#include "names/AwakeTwiceStage.h"
#include "names/SKILL_INDEX.h"

namespace vyn {

Unit::Unit() = default;
Unit::~Unit() = default;

std::string Unit::toString() const { return toJson(toParams()); }

std::vector<int> Unit::firstOf(const Value& list, size_t count) {
  std::vector<int> numbers(count);
  for (size_t i = 0; i < count; ++i) update(numbers[i], list[i]);
  return numbers;
}

void Unit::reportFaults(const Value& record) const {
  if (tableID_ != 0 && !tables::hero->hasHero(tableID_)) {
    return reportError("the hero table has no row " + std::to_string(tableID_));
  }
  for (const auto& [field, count] :
       {std::pair("skills", skillSlots()), std::pair("equips", equipSlots()),
        std::pair("fumos", equipSlots())}) {
    const Value& list = record[field];
    const bool isNone = list.isNothing() || ((list.isList() || list.isRecord()) && list.empty());
    if (isNone || static_cast<int>(list.items().size()) >= count) continue;
    return reportError("a record of the hero " + std::to_string(tableID_) + " has too few " +
                       field);
  }
}

// -- From its row

const std::string& Unit::getName() const { return tables::hero->name(tableID_); }

const std::vector<std::string>& Unit::getSearchName() const {
  return tables::hero->searchName(tableID_);
}

const std::string& Unit::getDes() const { return tables::hero->getDes(tableID_); }

const std::string& Unit::getTalkText() const { return tables::hero->getTalkText(tableID_); }

const std::vector<int>& Unit::getModelIDs() const { return tables::hero->modelIDs(tableID_); }

const std::string& Unit::className() const { return tables::hero->className(tableID_); }

bool Unit::isShow() const { return tables::hero->isShow(tableID_); }

int Unit::getHeroType() const { return tables::hero->heroType(tableID_); }

int Unit::getFromType() const { return tables::hero->from(tableID_); }

int Unit::getDistanceType() const { return tables::hero->distanceType(tableID_); }

double Unit::getDistance() const { return tables::hero->distance(tableID_); }

double Unit::getSpeed() const { return tables::hero->speed(tableID_); }

std::vector<double> Unit::getAttrRates() const { return tables::hero->attrRates(tableID_); }

int Unit::enterSkill() const { return tables::hero->enterSkill(tableID_); }

double Unit::enterDuration() const { return tables::skill->enterDuration(enterSkill()); }

double Unit::enterSpeed() const { return tables::skill->enterSpeed(enterSkill()); }

double Unit::enterDelayDuration() const { return tables::skill->enterDelayDuration(enterSkill()); }

double Unit::getScale() const { return tables::model->scale(getModelID()); }

const std::string& Unit::getAvatar(int kind) const {
  return kind == 1 ? tables::model->avatar(getModelID()) : tables::model->avatar2(getModelID());
}

// -- Awakening

bool Unit::isCanAwaken() const { return tables::hero->isCanAwaken(tableID_) > 0; }

int Unit::awakenID() const { return tables::hero->awakenID(tableID_); }

int Unit::beforeAwakenID() const { return tables::hero->beforeAwaken(tableID_); }

int Unit::afterAwakenID() const { return tables::hero->afterAwaken(tableID_); }

bool Unit::isAwakeTwice() const { return awakeTwiceStage_ == AwakeTwiceStage::COMPLETE; }

// -- Pieces

int Unit::getSuiPianID() const { return tables::hero->stoneID(tableID_); }

int64_t Unit::getSuiPian() const { return itemCount(getSuiPianID()); }

// -- Level and experience

void Unit::setExp(int64_t total, int levelCap) {
  if (levelCap < level_) return;
  exp_ = std::min(total, totalExp(levelCap));
  setLevel(exp_, level_, levelCap);
}

void Unit::setLevel(int64_t total, int fromLevel, int levelCap) {
  level_ = std::max(fromLevel, 1);
  while (level_ < levelCap && total >= totalExp(level_)) ++level_;
}

// -- Skills

int Unit::getSkillId(int slot) const { return tables::hero->getSkill(tableID_, slot); }

std::vector<int> Unit::getSkillId() const {
  std::vector<int> skills;
  for (int slot = 1; slot <= SKILL_INDEX::TotalNum; ++slot) skills.push_back(getSkillId(slot));
  return skills;
}

int Unit::getSkillLevel(int slot) const { return nth(skillLev_, slot); }

void Unit::setSkillLevel(int slot, int level) {
  if (slot < 1 || slot > skillSlots()) return;
  skillLev_.resize(skillSlots());
  skillLev_[slot - 1] = level;
}

void Unit::setSkillLevels(const std::vector<int>& levels) {
  for (int slot = 1; slot <= skillSlots(); ++slot) {
    setSkillLevel(slot, isSkillOpen(slot) ? nth(levels, slot) + SKILL_EXTRA[slot] : 0);
  }
}

std::vector<int> Unit::getCircle() const { return tables::hero->circle(tableID_); }

std::vector<int> Unit::getStartCircle() const { return tables::hero->startCircle(tableID_); }

std::vector<int> Unit::changeQueueSkill(const std::vector<int>& slots, bool skipsEnter) const {
  const int plainAttack = tables::hero->pugong(tableID_);
  std::vector<int> skills;
  for (int slot : slots) {
    if (slot == 0) {
      skills.push_back(plainAttack);
    } else if (getSkillLevel(slot) > 1) {
      const int skill = getSkillId(slot);
      if (skipsEnter && skill == enterSkill()) continue;
      skills.push_back(tables::skill->type(skill) == AttackType::None ? plainAttack : skill);
    }
  }
  return skills;
}

bool Unit::isSkillOpen(int slot) const {
  switch (slot) {
    case SKILL_INDEX::Energy:
      return true;
    case SKILL_INDEX::Green:
      return color_ >= EquipQuality::GREEN;
    case SKILL_INDEX::Blue:
      return color_ >= EquipQuality::BLUE;
    case SKILL_INDEX::Purple:
      return color_ >= EquipQuality::PURPLE;
    case SKILL_INDEX::Awake:
      return isAwaken();
    default:
      return isAwakeTwice();
  }
}

int Unit::skillExtra(int slot) const { return SKILL_EXTRA[slot]; }

void Unit::readSkills(const Value& levels) {
  for (int slot = 1; slot <= skillSlots(); ++slot) {
    int level = 1;
    update(level, levels[slot - 1]);
    setSkillLevel(slot, isSkillOpen(slot) ? level + skillExtra(slot) : 0);
  }
}

Value Unit::writtenSkills() const {
  Value levels = Value::list();
  for (int slot = 1; slot <= skillSlots(); ++slot) {
    const int level = getSkillLevel(slot);
    levels.add(level > 0 ? level - skillExtra(slot) : 1);
  }
  return levels;
}

// -- Practice

void Unit::updatePractice(std::vector<int> points) {
  practice_attr_ = std::move(points);
  practice_attr_.resize(3);
  updatePracticeAwardAttr();
}

void Unit::updatePracticeAwardAttr() {
  const std::vector<double> needs = tables::hero->getPracticeNeeds(tableID_);
  const std::vector<double> types = tables::hero->getPracticeAttrType(tableID_);
  const std::vector<double> values = tables::hero->getPracticeAttrValue(tableID_);
  practiceAwardAttrs.clear();
  for (int i = 1; i <= 3; ++i) {
    if (nth(types, i) == 0 || nth(practice_attr_, i) < nth(needs, i)) continue;
    // If two awards are of the same kind, a hero gets both, but a pet only the later one.
    double& award = practiceAwardAttrs[static_cast<int>(nth(types, i))];
    award = nth(values, i) + (isPet() ? 0 : award);
  }
}

double Unit::getPracticeAttr(int type) const { return nth(practice_attr_, type); }

double Unit::getPracticeAwardAttr(int type) const { return lookUp(practiceAwardAttrs, type); }

double Unit::getTotalPracticeAttr(int type) const {
  return getPracticeAwardAttr(type) + getPracticeAttr(type);
}

}  // namespace vyn
