#include "game/battle/rules/units.h"

#include <cmath>
#include <numbers>

#include "base/look_up.h"
#include "base/tables/battle_config.h"
#include "game/battle/rules/field.h"
#include "game/battle/rules/fighter/spirit_suits.h"
#include "names/AttackType.h"
#include "names/SkillType.h"
#include "names/YXType.h"

namespace vyn {
namespace {

double ticksOfThrow() {
  const BattleConfigTable& config = *tables::battleConfig;
  return std::max(shareOf(config.attackunitPaowuxianDuration, config.interval), 1.0);
}

int levelOfSkill(const Fighter& fighter, const SkillRow& skill) {
  if (skillRow(skill.father).skillType == SkillType::PU_GONG) return fighter.getLevel();
  return fighter.getSkillLvByID(skill.father).value_or(fighter.getLevel());
}

// The fraction that a rating is worth against an opponent of `level`, with diminishing returns.
double worthOf(double rating, double base, double perLevel, int level) {
  return shareOf(rating, base + rating + perLevel * level);
}

}  // namespace

// -- Flight

void Flight::aim(Spot from, Spot to) {
  start = at = from;
  destination = to;
  arrived = false;
  const bool isThrown = skill_->yx == YXType::Paowuxian_Duration;
  speed = isThrown ? std::abs(way().x) / ticksOfThrow() : skill_->speed;
}

double Flight::speedX(int frame) const {
  if (way().x == 0 || arrived) return 0;
  if (skill_->yx != YXType::Yunsu) return speed;

  const std::vector<double>&times = skill_->aTime, &gains = skill_->accelerate;
  if (gains.size() < times.size() || gains.size() > times.size() + 1) {
    throw engine::Error("skill " + std::to_string(skill_->id) + " acceleration " +
                        (gains.size() < times.size() ? "is nil" : "time is nil"));
  }
  const double now = passed(frame);
  double reached = speed, since = 0;
  for (size_t i = 0; i < gains.size() && since < now; ++i) {
    const double until = i < times.size() ? std::min(times[i], now) : now;
    reached += (until - since) * gains[i];
    since = until;
  }
  return reached;
}

double Flight::arcSpeedY(int frame) const {
  if (way().x == 0 || speed == 0) return 0;
  const double height = skill_->y, rise = way().y, ticks = std::abs(way().x / speed);
  const double root = std::sqrt(std::max(height * height - height * rise, 0.0));
  const double gravity = -(4 * height - 2 * rise + 4 * root) / (ticks * ticks);
  return std::sqrt(std::max(-2 * gravity * height, 0.0)) + gravity * passed(frame);
}

void Flight::advance(int frame, double speedY, Spot goal) {
  const double step = speedX(frame);
  if (skill_->isRotate) rotation = -std::atan2(speedY, step * direction()) * 180 / std::numbers::pi;
  // A goal that has moved behind it counts as reached.
  arrived = (goal.x - at.x) * direction() <= step;
  at = arrived ? goal : at + Spot{step * direction(), speedY};
}

// -- AttackUnit

AttackUnit::AttackUnit(Field& field, Fighter& fighter, Fighter& target, const SkillRow& skill,
                       int count)
    : id(field.nextSerial()),
      fighter(fighter),
      skill(skill),
      target(&target),
      targets{&target},
      flight(skill, count),
      collisionNum(skill.collisionNum),
      field_(field),
      startCount_(count),
      skillLv_(levelOfSkill(fighter, skill)) {
  init(fighter.attackPoint(skill));
}

void AttackUnit::init(Spot from) {
  basicHarm_ = fighter.getAD() * (skill.ad + skill.adStep * skillLv_) / DECIMAL_BASE +
               fighter.getAP() * (skill.ap + skill.apStep * skillLv_) / DECIMAL_BASE + skill.init +
               skill.step * skillLv_ + attachedHarm();
  flight.aim(from, target->attackedPoint());
  applyCount = startCount_ + skill.timeout;
}

double AttackUnit::attachedHarm() const {
  const std::string& source = skill.attachAttr;
  if (source.empty()) return 0;
  const Fighter& whose = source.find('B') != source.npos ? *target : fighter;
  const double amount = source.size() > 1 ? whose.getAttachAttr(source[1] - '0') : 0;
  double bonus = amount * (skillLv_ * skill.attachStep + skill.attrToHarm);
  if (skill.attachLimit.size() > 1) bonus = std::min(bonus, skill.attachLimit[1] * skillLv_);
  return std::max(bonus, nth(skill.attachLimit, 1) * skillLv_);
}

void AttackUnit::resetTarget(Fighter& next) {
  target = &next;
  targets.push_back(&next);
  init(flight.at);
}

double AttackUnit::speedY(int frame) const {
  switch (skill.yx) {
    case YXType::Paowuxian:
    case YXType::Paowuxian_Duration:
      return flight.arcSpeedY(frame);
    case YXType::Yunsu: {
      const Spot left = target->attackedPoint() - flight.at;
      return left.y / (left.x == 0 ? 1 : std::abs(left.x)) * flight.speedX(frame);
    }
    default:
      return 0;
  }
}

void AttackUnit::movePosition(int frame) {
  const bool isStuck = field_.rules.isStory && (flight.way().x == 0 || !skill.hasUnitEffect);
  if (flight.arrived || isStuck) return;
  const Spot goal = skill.isResetToXY ? target->attackedPoint() : flight.destination;
  flight.advance(frame, speedY(frame), flight.way().x == 0 ? flight.destination : goal);
}

double AttackUnit::getCollisionCount() const {
  return startCount_ + static_cast<double>(targets.size()) * skill.collisionTimeout;
}

AttackUnit::Result AttackUnit::calculate() {
  using Type = AttributeType;
  const double lead =
      std::max(target->getAttrByType(Type::SHANBI) - fighter.getAttrByType(Type::MINGZHONG), 0.0);
  const double hitChance = (1 - lead / (100 + lead)) * fighter.getAttrByType(Type::AD_HIT_RATE);

  Result result;
  result.isShanBi = field_.dice.chance(1 - hitChance) && skill.beMiss;
  result.mp = skill.mp + skill.mpStep * skillLv_;
  if (basicHarm_ > 0) strike(result);
  saveAndRelease(result);
  return result;
}

void AttackUnit::strike(Result& result) {
  using Type = AttributeType;
  const BattleConfigTable& config = *tables::battleConfig;
  const int level = target->getLevel();
  auto against = [this](double defence) {
    return basicHarm_ * basicHarm_ / (basicHarm_ + std::max(defence, 0.0));
  };
  double& harm = result.harm;

  if (skill.type == AttackType::AD) {
    harm =
        against(8 * (target->getHuJia() * (1 - armourPenetration(fighter)) - fighter.getDHuJia()));
    result.isBaoJi = field_.dice.chance(
        worthOf(fighter.getAttrByType(Type::AD_BAOJI), config.adBaojiParam1,
                config.adBaojiLevelParam1, level) -
        worthOf(target->getHuJia(), config.hujiaBaojiParam1, config.hujiaBaojiParam2, level) +
        config.hujiaBaojiParam3);
    harm *= target->getAttrByType(Type::AD_JIANSHANG);
    if (result.isBaoJi) harm *= fighter.getAttrByType(Type::AD_BAOJIHARM) / DECIMAL_BASE;
  } else if (skill.type == AttackType::AP) {
    harm = against(skill.ignoreDefence ? 0 : 12 * (target->getMoKang() - fighter.getDMoKang()));
    result.isBaoJi = field_.dice.chance(
        worthOf(fighter.getAttrByType(Type::AP_BAOJI), config.apBaojiParam1,
                config.apBaojiLevelParam1, level) -
        worthOf(target->getMoKang(), config.mokangBaojiParam1, config.mokangBaojiParam2, level) +
        config.mokangBaojiParam3);
    harm *= target->getAttrByType(Type::AP_JIANSHANG);
    if (result.isBaoJi) harm *= fighter.getAttrByType(Type::AP_BAOJIHARM) / DECIMAL_BASE;
  } else if (skill.type == AttackType::CURE) {
    result.isShanBi = false;
    harm = basicHarm_;
  }

  result.cure = harm * fighter.getAttrByType(Type::CURE) * (1 + fighter.getAddCure());
  if (skill.type == AttackType::CURE) harm = 0;
  if (skill.id == AXE_SKILL && target->hpRatio() <= config.axeSkillHpLimit) {
    harm *= config.axeSkillHarmRate;
  }
  // A loop, since std::pow gives different results from phone to phone.
  for (int made = collisionNum; made < skill.collisionNum; ++made) harm *= skill.collisionWeaken;

  const double drain = skill.type == AttackType::AP
                           ? 1 + fighter.getAddCure()
                           : worthOf(fighter.getAttrByType(Type::XIXUE), 100, 1, level);
  result.xixue = drain * std::min(target->getHp(), harm) * skill.xixue / DECIMAL_BASE;
  if (harm > 0) harm = std::max(harm, 1.0);
}

void AttackUnit::saveAndRelease(Result& result) {
  auto pass = [this](double& amount, int savedFor, std::map<int, double>& saved) {
    if (savedFor > 0 && amount > 0) saved[savedFor] += std::exchange(amount, 0);
    if (auto own = saved.extract(skill.id)) amount += own.mapped();
  };
  pass(result.harm, skill.harmSaveSkill, fighter.harmSaveSkills);
  pass(result.xixue, skill.xixueSaveSkill, fighter.xixueSaveSkills);
}

Buff AttackUnit::makeBuff(int buffID, int level, bool isHit) const {
  Buff buff(buffID, field_.frame, level, skill.id, &fighter, target);
  buff.setIsHit(isHit);
  buff.setShowEffect();
  buff.setDirection(fighter.getFlipX());
  return buff;
}

AttackUnit::BuffInfo AttackUnit::getBuffInfo() {
  constexpr double minLevel = 20;
  const double chance = std::max<double>(skillLv_, minLevel) / std::max(target->getLevel(), 1);
  BuffInfo info{field_.dice.chance(chance), {}};
  for (int buffID : skill.buffs) {
    Buff& buff = info.buffs.emplace_back(makeBuff(buffID, skillLv_, info.isBuffHit));
    const bool isAimed = buff.row().removeSkill > 0 && buff.has(BuffFlag::Moves);
    if (isAimed && manualPosition) buff.resetYXChange(manualPosition->x);
  }
  info.isBuffHit = std::ranges::all_of(info.buffs, &Buff::isHit);
  return info;
}

std::vector<Buff> AttackUnit::getExtraBuffs() const {
  std::vector<Buff> buffs;
  for (const CopiedBuff& copy : extraBuffs) buffs.push_back(makeBuff(copy.id, copy.level, true));
  return buffs;
}

// -- MoveUnit

MoveUnit::MoveUnit(Field& field, Fighter& fighter, const SkillRow& skill)
    : id(field.nextSerial()),
      fighter(&fighter),
      skill(&skill),
      flight(skill, field.frame),
      travels_(skill.hasUnitEffect || !field.rules.isStory),
      isOnItsWay_(skill.hasUnitEffect || (travels_ && skill.speed > 0)) {
  const Spot start = fighter.attackPoint(skill);
  flight.aim(start, start + Spot{skill.distance * fighter.facing(), 0});
}

void MoveUnit::setDesition(std::optional<double> x, std::optional<double> y) {
  flight.aim(flight.start, {x.value_or(flight.destination.x), y.value_or(flight.destination.y)});
}

void MoveUnit::movePosition(int frame) {
  if (flight.arrived || !travels_) return;
  const bool isLate = flight.passed(frame) * flight.speed > std::abs(flight.way().x);
  const bool isLevel = skill->yx == YXType::Yunsu || isLate;
  flight.advance(frame, isLevel ? 0 : flight.arcSpeedY(frame), flight.destination);
}

}  // namespace vyn
