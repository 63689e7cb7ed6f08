#include "game/battle/hud/bottom_window.h"

#include "game/battle/hud/battle_sound.h"
#include "game/battle/rules/fighter/fighter.h"
#include "game/battle/view/fighter_model.h"
#include "game/state/hero/unit.h"
#include "game/ui/window.h"

namespace vyn {

WINDOW(BattleBottomWindow)

void BattleBottomWindow::willOpen(const Value& params) {
  heros_ = params["heros"];
  pets_ = params["pets"];
  optionHeros_ = params["optionHeros"];
  applyBattleSound();
  nextBattleBtn()->run(forever(sequence(ease(Ease::SineInOut, moveBy(1, {30, 0})),
                                        ease(Ease::SineInOut, moveBy(1, {-30, 0})))));
  stopNextBattle();
  if (!params["isUnlimit"]) {
    addSlots();
  } else if (!params["isAwakeSecond"]) {
    addUnlimitAvatars();
  }
}

void BattleBottomWindow::willClose(const Value&) {
  stopGuideMarks();
  restoreSound();
}

void BattleBottomWindow::addSlots() {
  const Ref<Node> panel = node("battle_bottom");
  const float count = static_cast<float>(heros_.size());
  const float spacing = heros_.size() >= 5 ? 142 : 182;
  for (const Value& hero : heros_) {
    const int number = static_cast<int>(slots_.size()) + 1;
    HeroSlot& slot = panel->add(make<HeroSlot>(*hero.as<Unit>(), number));
    const float fromMiddle = ((count + 1) / 2 - static_cast<float>(number)) * spacing;
    slot.setPosition(node("hero_pos")->position() + Point{fromMiddle, 0});
    addName(slot.avatar());
    slots_.push_back(slot);
  }
  if (const Ref<Unit> pet = pets_[0].as<Unit>()) {
    pet_ = panel->add(make<PetSlot>(*pet));
    pet_->setPosition(node("pet_pos")->position());
    addName(pet_->avatar());
  }
}

Ref<Node> BattleBottomWindow::getButtonByIndex(int slot) const {
  return heroSlot(slot) ? heroSlot(slot)->avatar() : nullptr;
}

Ref<Gauge> BattleBottomWindow::getHpBarByIndex(int slot) const {
  return heroSlot(slot) ? heroSlot(slot)->hpBar() : nullptr;
}

Ref<Gauge> BattleBottomWindow::getMpBarByIndex(int slot) const {
  return heroSlot(slot) ? heroSlot(slot)->mpBar() : nullptr;
}

void BattleBottomWindow::setSpTouchSwalled(bool swallows) {
  for (const Ref<HeroSlot>& slot : slots_) slot->avatar()->touch().setSwallow(swallows);
}

// -- Bars

void BattleBottomWindow::setHPProgress(double fraction, int slot, BarMotion motion, Done done) {
  if (heroSlot(slot)) heroSlot(slot)->setHPProgress(fraction, motion, std::move(done));
}

void BattleBottomWindow::setMPProgress(double fraction, int slot, BarMotion motion, Done done) {
  if (heroSlot(slot)) heroSlot(slot)->setMPProgress(fraction, motion, std::move(done));
}

void BattleBottomWindow::setPetMPProgress(double fraction, BarMotion motion, Done done) {
  if (pet_) pet_->setMPProgress(fraction, motion, std::move(done));
}

void BattleBottomWindow::updateBuffIconShow(const std::vector<int>& kinds,
                                            const std::vector<int>& deltas, int slot, bool nextPage,
                                            bool reset) {
  if (heroSlot(slot)) heroSlot(slot)->updateBuffIconShow(kinds, deltas, nextPage, reset);
}

void BattleBottomWindow::hideBar(int slot) {
  if (heroSlot(slot)) heroSlot(slot)->hideBar();
}

// -- Effects

Ref<AvatarSlot> BattleBottomWindow::slotOf(const Fighter* fighter, const Team& team) const {
  auto isPet = [this](const Fighter* member) { return pet_ && member->record().unit == pets_[0]; };
  int slot = 0;
  for (const Fighter* member : team) {
    const bool hasSlot = member->isHero() && !isPet(member);
    slot += hasSlot;
    if (member != fighter) continue;
    if (isPet(member)) return pet_;
    return hasSlot ? heroSlot(slot) : nullptr;
  }
  return {};
}

void BattleBottomWindow::hpRedEffect(int slot, bool on) {
  if (heroSlot(slot)) heroSlot(slot)->hpRedEffect(on);
}

void BattleBottomWindow::updateUIEffect(const Fighter* fighter, const Team& team, bool on) {
  if (Ref<AvatarSlot> slot = slotOf(fighter, team)) slot->showReady(on);
}

void BattleBottomWindow::setXuliSkillEffect(const Fighter* fighter, const Team& team, bool on) {
  if (Ref<HeroSlot> slot = slotOf(fighter, team).as<HeroSlot>()) slot->showCharging(on);
}

void BattleBottomWindow::energySkillEffect(const Fighter* fighter, const Team& team) {
  if (Ref<AvatarSlot> slot = slotOf(fighter, team)) slot->playCast();
}

void BattleBottomWindow::playNextBattle() {
  nextBattleBtn()->setVisible(true);
  nextBattleBtn()->resume();
}

void BattleBottomWindow::stopNextBattle() {
  nextBattleBtn()->setVisible(false);
  nextBattleBtn()->pause();
}

}  // namespace vyn
