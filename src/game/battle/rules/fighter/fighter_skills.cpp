#include "base/console.h"
#include "base/tables/hero.h"
#include "game/battle/rules/field.h"
#include "names/AttackType.h"

// Which skill a fighter plays next, and when.
namespace vyn {
namespace {

bool isMagic(const SkillRow& skill) {
  return skill.type == AttackType::AP || skill.type == AttackType::CURE;
}

}  // namespace

bool Fighter::mayCast(const SkillRow& skill) const {
  return !(skill.type == AttackType::AD && isAdUnable()) && !(isMagic(skill) && isApUnable());
}

const SkillRow& Fighter::variantOf(const SkillRow& skill) {
  if (skill.randomOrb.empty()) return skill;
  const int count = static_cast<int>(skill.randomOrb.size());
  return skillRow(nth(skill.randomOrb, field_.dice.whole(1, count)));
}

const SkillRow& Fighter::getCurrentSkill() {
  const SkillRow& base = !startCircle_.empty() ? *startCircle_.front()
                         : circle_.empty()     ? skillRow(0)
                                               : *circle_[skillIndex_];
  if (!base.randomOrb.empty()) return variantOf(base);
  if (base.orb > 0 && canUseSkill(skillRow(base.orb))) return skillRow(base.orb);
  if (base.buffOrb > 0 && isHasBuffByID(base.buffOrb)) {
    const SkillRow& charged = skillRow(base.buffOrbSkill);
    if (hasSkill(charged.father) && mayCast(charged)) return charged;
  }
  return base;
}

const SkillRow& Fighter::getNextSkill() {
  if (isEnergySkill_ && energySkill_.id > 0) return variantOf(energySkill_);
  const SkillRow& current = getCurrentSkill();
  if (!isLocked(current.father)) return current;
  setSkillIndex();
  return getCurrentSkill();
}

void Fighter::setSkillIndex() {
  if (std::exchange(isEnergySkill_, false)) return;
  if (!startCircle_.empty()) {
    do {
      startCircle_.pop_front();
    } while (!startCircle_.empty() && isLocked(startCircle_.front()->id));
    return;
  }
  // One turn at most: all of them may be locked.
  for (size_t turn = 0; turn < circle_.size(); ++turn) {
    skillIndex_ = (skillIndex_ + 1) % circle_.size();
    if (!isLocked(circle_[skillIndex_]->id)) return;
  }
}

void Fighter::skillIsBreak() {
  if (!startCircle_.empty()) {
    startCircle_.pop_front();
  } else if (!circle_.empty()) {
    skillIndex_ = (skillIndex_ + 1) % circle_.size();
  }
  preUnits.clear();
  startAttackTime = {};
  isEnergySkill_ = isSelfEffectDue = false;
  // Otherwise the next attack could go to the fighters chosen for a cure.
  dropAim();
}

void Fighter::dropAim() {
  manualTargets.reset();
  manualPosition.reset();
  manualDirection = false;
}

const SkillRow& Fighter::checkNextSkill() {
  if (isApUnable() || isAttackFriend()) {
    skipToKind(true);
  } else if (isAdUnable() && !has(BuffFlag::ExcuteAdCircle)) {
    skipToKind(false);
  }
  return getNextSkill();
}

void Fighter::skipToKind(bool physical) {
  auto fits = [physical](const SkillRow* skill) {
    return physical ? skill->type == AttackType::AD : isMagic(*skill);
  };
  for (; !startCircle_.empty(); startCircle_.pop_front()) {
    if (fits(startCircle_.front())) return;
  }
  for (size_t turn = 0; turn < circle_.size(); ++turn) {
    if (fits(circle_[skillIndex_])) return;
    skillIndex_ = (skillIndex_ + 1) % circle_.size();
  }
  console(tables::hero->name(getTableID()) + ": the skill sequence holds no " +
          (physical ? "physical-harm skill" : "magic skill"));
  skillIndex_ = 0;
}

double Fighter::getDistance() {
  const SkillRow& next = getNextSkill();
  if (next.id != JUMO_ORB) return limited(next.distance);
  const bool isCovered = std::ranges::any_of(field_.own(*this), [this](const Fighter* other) {
    return other->isTargetable() && (other->getX() - getX()) * facing() > 0;
  });
  return limited(isCovered ? next.distance : skillRow(JUMO_JINZHAN).distance);
}

bool Fighter::initEnergySkill() {
  if (isEnergySkill_) return false;
  isEnergySkill_ = true;
  leftInterval = 0;
  startAttackTime = {};
  return true;
}

void Fighter::queueSpecialSkill(int skillID, Fighter* buffTarget) {
  specialSkills.push_back({&skillRow(skillID), buffTarget, {}});
}

// -- The time until the next attack

void Fighter::updateLeftInterval() {
  specialInterval = std::max(specialInterval - 1, 0.0);
  if (!isBattleUnable()) leftInterval -= getCurrentAckSpeed();
}

void Fighter::delayLeftInterval(double ticks) {
  leftInterval = std::max(leftInterval + ticks, record_.interval);
}

void Fighter::setBreakInterval() {
  leftInterval = std::min(std::max(leftInterval, 0.0) + figure_.hurtTicks, record_.interval);
}

}  // namespace vyn
