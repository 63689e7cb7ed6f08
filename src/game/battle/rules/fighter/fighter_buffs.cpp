#include "game/battle/rules/field.h"
#include "game/battle/rules/fighter/spirit_suits.h"
#include "names/AttackType.h"
#include "names/BuffType.h"
#include "names/HarmType.h"

// The buffs on a fighter: applying and ending them, shields, and damage over time.
namespace vyn {

static_assert(int{HarmType::All} != AttackType::AD && int{HarmType::All} != AttackType::AP,
              "a shield's column holds numbers of both enums, so they must not overlap");

const Buff* Fighter::getBuffByID(int buffID) const {
  auto found = std::ranges::find(buffs_, buffID, &Buff::getTableID);
  return found == buffs_.end() ? nullptr : found->get();
}

int Fighter::getBuffNumByID(int buffID) const {
  return static_cast<int>(std::ranges::count(buffs_, buffID, &Buff::getTableID));
}

bool Fighter::isHasBuffByType(int buffType) const {
  return std::ranges::any_of(buffs_, [&](const std::shared_ptr<Buff>& buff) {
    return !buff->isYongJiu() && buff->row().type == buffType &&
           field_.frame < buff->getStartTime() + buff->getTime();
  });
}

void Fighter::addBuff(Buff buff) {
  const int id = buff.getTableID();
  const bool isVip = id == VIP_BUFF1 || id == VIP_BUFF2;
  if (isVip) {
    for (const std::shared_ptr<Buff>& held : buffs_) {
      if (held->getTableID() == id) held->restart(buff.getStartTime());
    }
  }
  if (buff.has(BuffFlag::Moves) && !initPosition) initPosition = position;

  std::shared_ptr<Buff> laid;
  auto same = std::ranges::find(buffs_, id, &Buff::getTableID);
  if (buff.row().isCover && same != buffs_.end()) {
    laid = *same;
    laid->restart(buff.getStartTime());
  } else if (!isVip || getBuffNumByID(id) < VIP_BUFF_MAX_NUM) {
    const bool isShown = !isVip || same == buffs_.end();
    buff.serial = field_.nextSerial();
    laid = buffs_.emplace_back(std::make_shared<Buff>(buff));
    refreshAttributes();
    if (isShown) field_.tell(battleEvent::BuffAdded{this, id, buff.serial});
  }
  if (laid && laid->getDHarm() > 0) showDHarmbuff_ = laid;
}

void Fighter::dropBuff(const std::shared_ptr<Buff>& buff) {
  auto held = std::ranges::find(buffs_, buff);
  if (held == buffs_.end()) return;
  field_.tell(battleEvent::BuffRemoved{this, buff->getTableID(), buff->serial});
  buffs_.erase(held);
  refreshAttributes();
  if (!isBuffMove()) initPosition.reset();
}

void Fighter::endBuff(std::shared_ptr<Buff> buff) {
  dropBuff(buff);
  buff->playRemoveSkill();
}

void Fighter::removeBuffByID(int buffID) {
  for (size_t i = buffs_.size(); i-- > 0;) {
    if (buffs_[i]->getTableID() != buffID) continue;
    if (buffs_[i] == showDHarmbuff_) showDHarmbuff_ = nullptr;
    endBuff(buffs_[i]);
  }
}

void Fighter::cleanAllBuffs() {
  isEnergySkill_ = isSelfEffectDue = false;
  skillIndex_ = 0;
  walksUntil = adjustsYUntil = 0;
  unableMove = {};
  showDHarmbuff_ = nullptr;
  dropAim();
  while (!buffs_.empty()) endBuff(buffs_.back());
}

void Fighter::updateBuffEffect() {
  if (isDeath()) return;
  for (size_t i = buffs_.size(); i-- > 0;) {
    const Buff& buff = *buffs_[i];
    const bool isOver = buff.showEffect() && buff.isOver(field_.frame);
    if (!buff.isYongJiu() && (isOver || buff.isUsedUp())) endBuff(buffs_[i]);
  }
}

void Fighter::updateBuffState() {
  revive();
  if (!showDHarmbuff_) return;
  const bool isOver = !showDHarmbuff_->isYongJiu() && showDHarmbuff_->isOver(field_.frame);
  if (isOver || showDHarmbuff_->isUsedUp()) endBuff(std::exchange(showDHarmbuff_, nullptr));
}

Fighter::Absorbed Fighter::absorb(double harm, int attackType, bool lastStand) {
  Absorbed absorbed{harm, 0};
  for (size_t i = buffs_.size(); i-- > 0;) {
    Buff* buff = buffs_[i].get();
    const BuffRow& row = buff->row();
    const bool fits = row.dHarmType == attackType || row.dHarmType == HarmType::All;
    if (buff->getDHarm() <= 0 || !fits || row.isDHarmLast != lastStand) continue;
    const double before = absorbed.left;
    absorbed.left = buff->setDHarm(before);
    if (row.harmToHP > 0) absorbed.restored += row.harmToHP * (before - absorbed.left);
    if (absorbed.left <= 0) break;
  }
  return absorbed;
}

Fighter* Fighter::applyBuffHarm() {
  const bool isSpared = isImmortal_ || isAPImmortal_;
  double harm = 0, gain = regrownHp(*this);
  Fighter* caster = nullptr;
  for (size_t i = buffs_.size(); i-- > 0;) {
    Buff* buff = buffs_[i].get();
    if (buff->row().type == BuffType::GAIN) gain += buff->getHarm();
    if (buff->row().type != BuffType::CONTINUE_HARM || isSpared) continue;
    harm += buff->getHarm();
    caster = buff->fighter;
  }
  if (harm == 0 && gain == 0) return nullptr;

  const double before = hp_, after = std::max(hp_ - harm + gain, 0.0);
  updateHp(gain > harm ? std::min(after, hpLimit_) : after);
  if (harm <= gain) return caster;

  // The casters share the credit for the damage.
  const double lost = before - hp_;
  bearHarms += lost;
  hurtHp += lost;
  for (const std::shared_ptr<Buff>& buff : buffs_) {
    if (buff->row().type != BuffType::CONTINUE_HARM || !buff->fighter) continue;
    buff->fighter->harms += lost * shareOf(buff->getHarm(), harm);
  }
  return caster;
}

Spot Fighter::buffDisplacement() const {
  Spot step;
  if (isDeath() || !isBuffMove()) return step;
  for (const std::shared_ptr<Buff>& buff : buffs_) {
    step.x += buff->getMoveByX(field_.frame) * buff->getDirection();
    step.y += buff->getMoveByY(field_.frame);
  }
  return step;
}

}  // namespace vyn
