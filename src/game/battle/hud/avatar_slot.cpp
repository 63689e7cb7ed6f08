#include "game/battle/hud/avatar_slot.h"

#include "base/pictures/sprite_loader.h"
#include "base/tables/battle_config.h"
#include "base/text/format.h"
#include "game/state/hero/unit.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/player_icon.h"

namespace vyn {

AvatarSlot::AvatarSlot(const char* layout, const std::string& avatarName) {
  setupContentView(layout);
  avatar_ = node("avatar");
  avatar_->setName(avatarName);
}

Ref<SpineEffect> AvatarSlot::addEffect(Node& place, const std::string& name) {
  Ref<SpineEffect> effect = createEffect("skeletons/ui_effect/common_effect_battle/" + name);
  if (effect) place.add(effect).setVisible(false);
  return effect;
}

void AvatarSlot::showEffect(const Ref<SpineEffect>& effect, bool on) {
  if (!effect || effect->visible() == on) return;
  effect->setVisible(on);
  if (on) return effect->play({}, true);
  effect->stop();
}

void AvatarSlot::setMPProgress(double fraction, BarMotion motion, Done done) {
  if (fraction < 1) node("full")->setVisible(false);
  slideBar(*mpBar(), fraction, motion, [this, fraction, done = std::move(done)] {
    node("full")->setVisible(fraction >= 1);
    if (done) done();
  });
}

void AvatarSlot::playCast() {
  if (!cast_) return;
  cast_->setVisible(true);
  cast_->play([this] { cast_->setVisible(false); });
}

HeroSlot::HeroSlot(const Unit& hero, int slot)
    : AvatarSlot("windows/battle/hero_slot", "click_node" + std::to_string(slot)) {
  setAvatarBorderNewUI(hero, *avatar_, {.hideHouse = true});
  warning_ = addEffect(*node("hp_effects"), "common_effect_battle6");
  ready_ = addEffect(*node("effects"), "common_effect_battle7");
  cast_ = addEffect(*node("effects"), "common_effect_battle5");
}

void HeroSlot::setHPProgress(double fraction, BarMotion motion, Done done) {
  slideBar(*hpBar(), fraction, false);
  slideBar(*node<Gauge>("hp_trail"), fraction, motion, [this, fraction, done = std::move(done)] {
    hpRedEffect(fraction > 0 && fraction < tables::battleConfig->redHpRate);
    if (done) done();
  });
}

void HeroSlot::showCharging(bool on) {
  if (on && !charging_) charging_ = addEffect(*node("effects"), "common_effect_battle9");
  showEffect(charging_, on);
}

void HeroSlot::updateBuffIconShow(const std::vector<int>& kinds, const std::vector<int>& deltas,
                                  bool nextPage, bool reset) {
  constexpr int columns = 4;
  if (reset) buffIconCounts_ = {};
  for (size_t i = 0; i < std::min(kinds.size(), deltas.size()); ++i) {
    if (kinds[i] < 1 || kinds[i] > buffKinds) continue;
    int& count = buffIconCounts_[static_cast<size_t>(kinds[i])];
    count = std::max(count + deltas[i], 0);
  }
  std::vector<int> active;
  for (int kind = 1; kind <= buffKinds; ++kind) {
    if (buffIconCounts_[static_cast<size_t>(kind)] > 0) active.push_back(kind);
  }
  if (nextPage) nowRound_ = nowRound_ * columns < std::ssize(active) ? nowRound_ + 1 : 1;
  for (int column = 1; column <= columns; ++column) {
    const int kind = nth(active, (nowRound_ - 1) * columns + column);
    const Ref<Sprite> icon = picture(format("buff%d", column));
    icon->setVisible(kind > 0);
    if (kind > 0 && kind != icon->tag()) {
      icon->setPicture(format("images/battle/buff_icon_%d.png", kind));
      icon->setTag(kind);
    }
  }
}

void HeroSlot::hideBar() { setShown({{"bars", false}, {"buffs", false}}); }

PetSlot::PetSlot(const Unit& pet) : AvatarSlot("windows/battle/pet_slot", "click_node_pet") {
  constexpr float starStep = 17;
  picture("border")->setPicture(format("images/battle/b_pet_%savatar_border_%d.png",
                                       pet.isAwaken() ? "awake_" : "",
                                       std::clamp(pet.getColor(), 1, 16)));
  if (pet.isPet()) {
    node("face")
        ->add(make<SpriteLoader>(pet.getAvatar(2), DefaultImageType::AVATAR))
        .setAnchor(0.5f, 0);
  } else {
    // The hero of an event has a square picture.
    Node& face = node("face")->add(make<Node>());
    face.setContentSize({82, 82});
    face.setPosition(-41, 9);
    setCircleClip(face, pet.getAvatar());
  }
  const int stars = std::clamp(pet.getStar(), 0, 5);
  for (int i = 0; i < stars; ++i) {
    Sprite& star = node("stars")->add(make<Sprite>("images/battle/star_small2.png"));
    star.setAnchor(0.5f, 0.5f);
    star.setPosition(starStep * static_cast<float>(2 * i + 1 - stars) / 2, 0);
  }
  ready_ = addEffect(*node("effects"), "effect_pet_battle1");
  cast_ = addEffect(*node("effects"), "effect_pet_battle2");
}

}  // namespace vyn
