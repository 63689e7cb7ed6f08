#include "game/events/minigames/fish/fights/fish_fighter.h"

#include <algorithm>
#include <cmath>

#include "game/events/minigames/fish/fights/fish_table.h"
#include "names/FishAttributeType.h"
#include "names/FishEvent.h"

namespace vyn {
namespace {

constexpr double ticksAtSpeedOne = 1600;
constexpr double fullPower = 100, powerOfBlow = 11, powerOfPain = 9;
constexpr double criticalHarm = 1.7, maxDodging = 0.6, counterForce = 0.5;
constexpr double minForm = 0.8, maxForm = 1.2;    // no fish is the same every day
constexpr double warmth = 0.015, numbness = 0.1;  // regained, and the chance to lose a turn

}  // namespace

double ActivityFishTable::attr(int id, int type) const {
  switch (type) {
    case FishAttributeType::HP:
      return hp(id);
    case FishAttributeType::AD:
      return atk(id);
    case FishAttributeType::HUJIA:
      return def(id);
    case FishAttributeType::SPEED:
      return spd(id);
    case FishAttributeType::BAOJI:
      return crt(id) / 100;
    case FishAttributeType::SHANBI:
      return evd(id) / 100;
  }
  return 0;
}

FishFighter::FishFighter(int fish, std::string kind, int side, int seed)
    : fish_(fish),
      side_(side),
      maxHp_(std::max(tables::activityFish->hp(fish), 1)),
      kind_(std::move(kind)),
      seed_(seed),
      hp_(maxHp_) {
  wakeUp();
}

void FishFighter::wakeUp() {
  dice_.setSeed(static_cast<uint64_t>(seed_));
  fury_ = minForm + (maxForm - minForm) * dice_.real();
  left_ = interval();
}

const std::string& FishFighter::getName() const { return tables::activityFish->name(fish_); }

int FishFighter::form() const { return tables::fishKind->fish(kind_); }

void FishFighter::updateHp(int hp) { hp_ = std::clamp(hp, 0, maxHp_); }

double FishFighter::attr(int type) const {
  const auto buff = sceneBuffs_.find(type);
  return tables::activityFish->attr(fish_, type) + (buff == sceneBuffs_.end() ? 0 : buff->second);
}

double FishFighter::interval() const {
  return ticksAtSpeedOne / std::max(attr(FishAttributeType::SPEED) * haste_, 0.01);
}

void FishFighter::addSceneBuff(int event, int attribute, double value) {
  isWarm_ |= event == FishEvent::NUAN_LIU;
  isNumb_ |= event == FishEvent::BING_HE;
  if (attribute) sceneBuffs_[attribute] += value;
}

// -- Turns

void FishFighter::beginAttack(double heat, FishActions& actions) {
  const FishKindTable& kinds = *tables::fishKind;
  left_ += interval();
  if (doses_ > 0) {
    --doses_;
    lose(poison_ * maxHp_, actions);
    if (isDeath()) return;
  }
  regain(kinds.regrow(kind_) + (isWarm_ ? warmth : 0), 0, actions);
  const bool isNumbed = isNumb_ && dice_.chance(numbness);
  if (std::exchange(isStunned_, false) || isNumbed) {
    return actions.push_back({FishAction::Changed, side_, 0, FishEvent::XING_DONG});
  }
  power_ += powerOfBlow;
  actions.push_back({FishAction::Blow, side_});
  strike(kinds.blow(kind_), heat, actions);
  if (isDeath() || target_->isDeath()) return;
  if (!target_->dice_.chance(kinds.counter(target_->kind_))) return;
  actions.push_back({FishAction::Blow, target_->side_});
  target_->strike(kinds.blow(target_->kind_), heat * counterForce, actions);
}

bool FishFighter::isReady() const { return power_ >= fullPower; }

int FishFighter::skillID() const { return tables::fishKind->skill(kind_); }

void FishFighter::beginSpecialSkill(int id, int tick, double heat, FishActions& actions) {
  power_ = 0;
  skills_[tick] = id;
  actions.push_back({FishAction::Skill, side_});
  strike(id, heat, actions);
}

void FishFighter::strike(int move, double force, FishActions& actions) {
  const FishMoveTable& moves = *tables::fishMove;
  const double lost = 1 - static_cast<double>(target_->hp_) / target_->maxHp_;
  const double harm = moves.harm(move) * attr(FishAttributeType::AD) * fury_ * force *
                      (1 + moves.scent(move) * lost);
  bool hasHit = false;
  for (int i = 0; harm > 0 && i < moves.bites(move); ++i) {
    if (isDeath() || target_->isDeath()) return;
    hasHit |= bite(move, harm, actions);
  }
  if (hasHit) target_->suffer(move);
  regain(moves.heal(move), FishEvent::HUI_XUE, actions);
  if (moves.shield(move) > 0) {
    shield_ = moves.shield(move) * maxHp_;
    actions.push_back({FishAction::Shielded, side_, static_cast<int>(shield_)});
  }
  slip_ += moves.slip(move);
  fury_ += moves.fury(move);
  haste_ += moves.haste(move);
  if (moves.fury(move) > 0) actions.push_back({FishAction::Changed, side_, 0, FishEvent::GONG_JI});
  if (moves.haste(move) > 0) actions.push_back({FishAction::Changed, side_, 0, FishEvent::SU_DU});
}

// Returns whether it has hit.
bool FishFighter::bite(int move, double harm, FishActions& actions) {
  const FishMoveTable& moves = *tables::fishMove;
  FishFighter& other = *target_;
  const double dodging = other.attr(FishAttributeType::SHANBI) + other.slip_;
  if (dice_.chance(std::min(dodging, maxDodging))) {
    actions.push_back({FishAction::Dodged, other.side_});
    return false;
  }
  const bool isCritical = dice_.chance(attr(FishAttributeType::BAOJI));
  const double armour =
      other.attr(FishAttributeType::HUJIA) * other.hardness_ * (1 - moves.pierce(move));
  harm *= (1 + moves.spread(move) * (2 * dice_.real() - 1)) * 100 / (100 + armour);
  if (isCritical) harm *= criticalHarm;
  const int before = other.hp_;
  other.lose(harm, actions, isCritical ? FishAction::Critical : FishAction::Hit);
  const double taken = std::max(before - other.hp_, 0);
  regain(taken * moves.drain(move) / maxHp_, FishEvent::HUI_XUE, actions);
  // A fish that has just lost doesn't hurt the winner with its thorns.
  const double thorns = taken * tables::fishKind->thorns(other.kind_);
  if (!other.isDeath() && thorns > 0) lose(thorns, actions);
  return true;
}

void FishFighter::suffer(int move) {
  const FishMoveTable& moves = *tables::fishMove;
  power_ += powerOfPain;
  hardness_ += tables::fishKind->harden(kind_);
  fury_ *= 1 - moves.weaken(move);
  isStunned_ |= dice_.chance(moves.stun(move));
  if (moves.poison(move) * moves.doses(move) < poison_ * doses_) return;  // the stronger one stays
  poison_ = moves.poison(move);
  doses_ = moves.doses(move);
}

void FishFighter::lose(double harm, FishActions& actions, FishAction::Kind how) {
  const double caught = std::min(shield_, harm);
  shield_ -= caught;
  const int amount = static_cast<int>(std::lround(harm - caught));
  if (amount == 0) return actions.push_back({FishAction::Blocked, side_});
  updateHp(hp_ - amount);
  actions.push_back({how, side_, amount, FishEvent::KOU_XUE});
  if (!isDeath() || std::exchange(hasComeBack_, true)) return;
  regain(tables::fishKind->revive(kind_), FishEvent::HUI_XUE, actions);
}

void FishFighter::regain(double share, int event, FishActions& actions) {
  const int amount = std::min(static_cast<int>(std::lround(share * maxHp_)), maxHp_ - hp_);
  if (amount <= 0) return;
  hp_ += amount;
  actions.push_back({FishAction::Healed, side_, amount, event});
}

// -- Reports

Value FishFighter::writeReport() const {
  Value skills = Value::record();
  for (const auto& [tick, id] : skills_) skills.set(std::to_string(tick), id);
  return {{"seed", seed_}, {"skills", skills}};
}

void FishFighter::setupReport(const Value& report) {
  seed_ = report["seed"].toInt();
  wakeUp();
  for (const auto& [tick, id] : report["skills"].fields()) {
    reportSpecialSkills_[Value(tick).toInt()] = id.toInt();
  }
}

int FishFighter::reportSpecialSkill(int tick) const {
  const auto found = reportSpecialSkills_.find(tick);
  return found == reportSpecialSkills_.end() ? 0 : found->second;
}

}  // namespace vyn
