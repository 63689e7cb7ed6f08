#include "game/battle/rules/fighter/fighter.h"

#include "base/console.h"
#include "base/look_up.h"
#include "base/tables/battle_config.h"
#include "base/tables/hero.h"
#include "game/battle/rules/field.h"
#include "names/AttackType.h"
#include "names/HeroType.h"

namespace vyn {

Fighter::Fighter(Field& field, int id, FighterRecord record, int teamType)
    : entersFromLeft(teamType == TeamType::A),
      field_(field),
      id_(id),
      record_(std::move(record)),
      teamType_(teamType),
      figure_(figureRow(record_.modelID)),
      energySkill_(skillRow(record_.energySkill)),
      flipped_(teamType == TeamType::B),
      energy_(std::clamp(record_.energy, 0.0, ENERGY_DECIMAL_BASE)),
      hasReborn_(record_.hasReborn) {
  for (int skill : record_.circle) circle_.push_back(&skillRow(skill));
  init();
  hp_ = hpLimit_;
}

void Fighter::init() {
  isEnergySkill_ = isSelfEffectDue = buffMove = false;
  skillIndex_ = 0;
  startCircle_.clear();
  for (int skill : record_.startCircle) startCircle_.push_back(&skillRow(skill));
  leftInterval = specialInterval = 0;
  startAttackTime = {};
  preUnits.clear();
  specialSkills.clear();
  harmSaveSkills.clear();
  xixueSaveSkills.clear();
  summonMonster = nullptr;
  dropAim();

  walksUntil = adjustsYUntil = 0;
  unableMove = {};
  moveStack.clear();
  entry = Entry::Walking;
  if (initPosition) position.y = initPosition->y;

  while (!buffs_.empty()) dropBuff(buffs_.back());
  showDHarmbuff_ = nullptr;
  refreshAttributes();
}

// -- Where it is

Spot Fighter::attackPoint(const SkillRow& skill) const {
  const std::vector<Spot>& points = figure_.attackPoints;
  const bool hasOwn = skill.attackIndex >= 1 && skill.attackIndex <= std::ssize(points);
  if (!hasOwn && skill.attackIndex > 0) {
    console(tables::hero->name(getTableID()) + " " + std::to_string(skill.id) +
            " attackPoint is nil " + std::to_string(skill.attackIndex));
  }
  const Spot point = nth(points, hasOwn ? skill.attackIndex : 1);
  return position + Spot{point.x * facing(), point.y};
}

Spot Fighter::attackedPoint() const {
  return position + Spot{figure_.attackedPoint.x * facing(), figure_.attackedPoint.y};
}

void Fighter::setFormationDelay(double delay, double walkDistance) {
  formationDelay_ = delay;
  formationWalk2Position_ = walkDistance;
}

bool Fighter::isWalked2Position() const {
  return entersFromLeft ? getX() > formationWalk2Position_
                        : getX() < field_.rules.stage.x - formationWalk2Position_;
}

void Fighter::pushMoveStack(double ticks, double distance) {
  if (ticks < 1) return;
  const double step = distance / ticks;
  const auto steps = static_cast<size_t>(ticks);
  if (moveStack.size() < steps) moveStack.resize(steps);
  for (size_t i = 0; i < steps; ++i) {
    if (std::abs(moveStack[i]) < std::abs(step)) moveStack[i] = step;
  }
}

// -- Life and energy

void Fighter::updateHp(double hp) {
  if (minHpShare_ > 0) hp = std::max(hp, std::min(hp_, minHpShare_ * hpLimit_));
  if (hp <= 0 && record_.reportDieCount == -1) hp = std::min(hp_, 1.0);
  hp_ = hp;
  field_.tell(battleEvent::HpChanged{this});
}

void Fighter::revive() {
  if (reviveCount && *reviveCount < field_.frame) forceReborn();
}

void Fighter::forceReborn() {
  if (!isDeath() || !canReborn()) return;
  const std::shared_ptr<Buff> buff =
      *std::ranges::find_if(buffs_, [](auto& held) { return held->has(BuffFlag::Revives); });
  dropBuff(buff);
  reviveCount = {};
  hasReborn_ = true;
  updateHp(std::min(buff->getBaseHarm(), hpLimit_));
  if (isDeath()) return;
  field_.tell(battleEvent::Revived{this});
  resumeIdle();
  playAttack(skillRow(buff->getSkillID()).attackIndex);
}

void Fighter::updateEnergyTo(double energy) {
  const bool wasFull = energy_ >= ENERGY_DECIMAL_BASE;
  energy_ = std::clamp(energy, 0.0, ENERGY_DECIMAL_BASE);
  if (!wasFull && energy_ >= ENERGY_DECIMAL_BASE) field_.tell(battleEvent::EnergyFilled{this});
}

void Fighter::updateMP(double hpLost) {
  const double perBar = attributes_[AttributeType::GETMP] / DECIMAL_BASE * ENERGY_DECIMAL_BASE;
  addMp(shareOf(hpLost, hpLimit_) * perBar);
}

void Fighter::checkReHpMp() {
  heal(attributes_[AttributeType::REHP]);
  addMp(attributes_[AttributeType::REMP]);
}

double Fighter::getDmpRate() const {
  const Buff* moonLight = getBuffByID(MOON_LIGHT_SELF_BUFF);
  return moonLight ? moonLight->getDmpRate() : 0;
}

// -- Attributes

void Fighter::refreshAttributes() {
  using Type = AttributeType;
  decltype(attributes_) flat{}, percent{};
  flags_ = 0;
  for (const std::shared_ptr<Buff>& buff : buffs_) {
    const BuffRow& row = buff->row();
    flags_ |= row.flags;
    if (row.attr < 1 || row.attr > Type::TOTAL_ATTR_NUM) continue;
    (row.isRate ? percent : flat)[static_cast<size_t>(row.attr)] += buff->getAttr();
  }

  const double strength = flat[Type::STRENGTH], wise = flat[Type::WISE], agile = flat[Type::AGILE];
  const double main = record_.heroType == HeroType::STRENGTH ? strength
                      : record_.heroType == HeroType::WISE   ? wise
                                                             : agile;
  flat[Type::HP] += STRENGTH_HP_RATE * strength;
  flat[Type::AD] += main + AGILE_AD_RATE * agile;
  flat[Type::AP] += WISE_AP_RATE * wise;
  flat[Type::HUJIA] += AGILE_HUJIA_RATE * agile + STRENGTH_HUJIA_RATE * strength;
  flat[Type::MOKANG] += WISE_MOKANG_RATE * wise;
  flat[Type::AD_BAOJI] += AGILE_AD_BAOJI_RATE * agile;

  for (size_t type = 0; type < attributes_.size(); ++type) {
    const double factor = std::max(1 + percent[type], 0.0);
    attributes_[type] = std::max(factor * record_.attributes[type] + flat[type], 0.0);
  }
  hpLimit_ = attributes_[Type::HP];
  if (field_.rules.isArena) hpLimit_ *= tables::battleConfig->arenaHpIncrease;
}

double Fighter::getCurrentAckSpeed() const {
  return std::clamp(attributes_[AttributeType::ACK_SPEED] / DECIMAL_BASE, MIN_ATTACK_SPEED,
                    MAX_ATTACK_SPEED);
}

bool Fighter::isImmortal(int attackType) const {
  return isImmortal_ || (attackType == AttackType::AD ? isADImmortal_ || has(BuffFlag::AdImmortal)
                                                      : isAPImmortal_ || has(BuffFlag::ApImmortal));
}

// -- Animations

void Fighter::setPose(Pose pose, int ticks, int attackIndex) {
  pose_ = pose;
  poseTicks_ = ticks;
  posesForEnergySkill_ = false;
  field_.tell(battleEvent::Posed{this, pose, attackIndex});
}

void Fighter::advancePose() {
  const bool standsStill = isPause() || (field_.spotlight && !acttionInBlack);
  if (poseTicks_ == 0 || standsStill || --poseTicks_ > 0) return;
  const bool wasEnergySkill = posesForEnergySkill_;
  resumeIdle();
  if (wasEnergySkill) field_.tell(battleEvent::EnergySkillEnded{this});
}

void Fighter::resumeIdle() {
  if (!isDeath() && pose_ != Pose::Idle) setPose(Pose::Idle);
}

void Fighter::walk() {
  walksUntil = field_.frame + 1;
  if (pose_ != Pose::Run) setPose(Pose::Run);
}

void Fighter::playAttack(int index, bool isEnergySkill) {
  const int ticks = figure_.ticksOfAttack(index);
  unableMove = field_.frame + ticks;
  if (!figure_.hasAttack(index) || isDeath()) return;
  setPose(Pose::Attack, ticks, index);
  posesForEnergySkill_ = isEnergySkill;
}

void Fighter::attacked() {
  if (pose_ == Pose::Hurt) return;
  unableMove = field_.frame + figure_.hurtTicks;
  setPose(Pose::Hurt, std::max(figure_.hurtTicks, 1));
}

void Fighter::summon() {
  if (figure_.summonTicks <= 0) return;
  unableMove = field_.frame + figure_.summonTicks;
  setPose(Pose::Summon, figure_.summonTicks);
}

}  // namespace vyn
