#include "game/state/hero/unit.h"

#include <algorithm>

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/tables/skill.h"
#include "game/state/player/self_player.h"
#include "names/SKILL_INDEX.h"

namespace vyn {
namespace {

bool isAwakenItem(int item) { return tables::item->isAwakenItem(item) == 1; }
bool isAwakenItemOrNone(int item) { return item == 0 || isAwakenItem(item); }

}  // namespace

// -- From its row

const std::string& Unit::getName() const { return tables::hero->name(tableID_); }

const std::vector<std::string>& Unit::getSearchName() const {
  return tables::hero->searchName(tableID_);
}

const std::vector<int>& Unit::getModelIDs() const { return tables::hero->modelIDs(tableID_); }

const std::string& Unit::className() const { return tables::hero->className(tableID_); }

bool Unit::isShow() const { return tables::hero->isShow(tableID_); }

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

int Unit::beforeAwakenID() const { return tables::hero->beforeAwaken(tableID_); }

int Unit::afterAwakenID() const { return tables::hero->afterAwaken(tableID_); }

bool Unit::isInAwakingPeriod() const {
  return !isAwaken() &&
         std::ranges::any_of(tables::hero->equipList(tableID_, color_), isAwakenItemOrNone);
}

bool Unit::isHaveAwakenItem() const {
  return std::ranges::any_of(tables::hero->equipList(tableID_, color_), isAwakenItem);
}

bool Unit::isLastColorHasAwakeItem() const {
  return std::ranges::any_of(tables::hero->equipList(tableID_, color_ - 1), isAwakenItemOrNone);
}

// -- What it wears

bool Unit::getItemHeroHasNotEquip(int itemID) const {
  const std::vector<int>& wanted = tables::hero->equipList(tableID_, color_);
  for (int slot = 1; slot <= static_cast<int>(wanted.size()); ++slot) {
    if (nth(wanted, slot) == itemID && nth(equips_, slot) == 0) return true;
  }
  return false;
}

// -- Pieces

int Unit::getSuiPianID() const { return tables::hero->stoneID(tableID_); }

int64_t Unit::getSuiPian() const {
  return selfPlayer().getBackpack().getItemNumByID(getSuiPianID());
}

// -- Experience

void Unit::setExp(int64_t total, int levelCap) {
  if (levelCap < level_) return;
  exp_ = std::min(total, totalExp(levelCap));
  while (level_ < levelCap && exp_ >= totalExp(level_)) ++level_;
}

// -- Skills

int Unit::getSkillLevel(int skill) const { return nth(skillLev_, skill); }

bool Unit::isSkillOpen(int skill) const {
  switch (skill) {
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
      return false;
  }
}

void Unit::readSkills(const Value& levels, int count) {
  skillLev_.clear();
  for (int skill = 1; skill <= count; ++skill) {
    int level = levels[skill - 1].toInt(1);
    skillLev_.push_back(isSkillOpen(skill) ? level + skillExtra(skill) : 0);
  }
}

Value Unit::writtenSkills() const {
  Value levels = Value::list();
  for (int skill = 1; skill <= static_cast<int>(skillLev_.size()); ++skill) {
    int level = getSkillLevel(skill);
    levels.add(level > 0 ? level - skillExtra(skill) : 1);
  }
  return levels;
}

std::vector<int> Unit::firstOf(const Value& list, size_t count) {
  std::vector<int> numbers = list.integers();
  numbers.resize(count);
  return numbers;
}

}  // namespace vyn
