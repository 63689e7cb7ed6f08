#include "game/battle/view/fighter_model.h"

#include "base/console.h"
#include "base/figures/floats.h"
#include "base/tables/battle_config.h"
#include "base/text/format.h"
#include "engine/graphics/material.h"
#include "game/battle/rules/fighter/buff_table.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/skins/skin_tables.h"
#include "names/AttackType.h"
#include "names/BattleFloatType.h"
#include "names/BuffPosition.h"

namespace vyn {
namespace {

constexpr float heldGray = 0.7f;
constexpr float numberScale = 0.82f;
constexpr float aboveBars = 46;

std::vector<int> shapesOf(const Unit& unit) {
  std::vector<int> shapes = unit.getModelIDs();
  const auto* hero = dynamic_cast<const Hero*>(&unit);
  if (hero && hero->isSkinOn()) {
    const SkinSkillTable& skins = *tables::skinSkill;
    for (int skin : skins.ids()) {
      const int wearer = skins.getHeroID(skin);
      const bool isItsOwn = wearer == unit.getTableID() || wearer == unit.beforeAwakenID();
      if (isItsOwn && skins.getModelID(skin) == unit.getModelID()) shapes = skins.getModelIDs(skin);
    }
  }
  // A pet's list shows how it grows, not what it can turn into.
  if (shapes.empty() || unit.isPet()) shapes.resize(1);
  shapes[0] = unit.getModelID();
  return shapes;
}

std::string floatedNumber(double amount) {
  return std::to_string(static_cast<int64_t>(std::min(std::abs(amount), 1e15)));
}

}  // namespace

FighterModel::FighterModel(const Unit& hero, float scale) {
  effectLayer_ = addLayer("effect_layer", -2);
  buffLayerBack_ = addLayer("buff_layer_back", 0);
  buffLayer_ = addLayer("buff_layer", 10);
  floatLayer_ = addLayer("float_layer", 11);
  for (int modelID : shapesOf(hero)) {
    // Without a hero the figure starts no effects itself: the battle says which skill it is.
    models_.push_back(add(make<HeroAnimation>(0, modelID, scale, true), 1));
    models_.back()->setVisible(models_.size() == 1);
  }
  setContentSize(models_[0]->contentSize());
  setCascadeOpacity(true);
}

Node& FighterModel::addLayer(const char* name, int z) {
  Node& layer = add(make<Node>(), z);
  layer.setName(name);
  layer.setCascadeOpacity(true);
  return layer;
}

// -- The figure

void FighterModel::transformModel(int index) {
  if (index < 1 || index > std::ssize(models_)) {
    return console(format("model index is invalid %d", index));
  }
  getHeroAnimation().setVisible(false);
  currentModel_ = static_cast<size_t>(index - 1);
  getHeroAnimation().setVisible(true);
  refreshFigure();
}

void FighterModel::flipX(bool flipped) {
  if (flipped == getHeroAnimation().getFlipX()) return;
  for (const Ref<HeroAnimation>& model : models_) model->flipX(flipped);
  for (const ShownEffect& shown : buffs_) placeBuffEffect(shown);
  if (headerView_) headerView_->setPosition(getHeroAnimation().headPoint());
}

void FighterModel::setTimeScale(float factor) {
  timeScale_ = factor;
  for (const Ref<HeroAnimation>& model : models_) model->setTimeScale(factor);
  for (const ShownEffect& shown : buffs_) {
    if (shown.effect) shown.effect->setTimeScale(factor);
  }
}

void FighterModel::setStopped(bool stopped) {
  if (std::exchange(isStopped_, stopped) == stopped) return;
  refreshFigure();
  refreshLayers();
}

void FighterModel::refreshFigure() {
  std::optional<Mask> tint;
  uint8_t opacity = 255;
  bool isHeld = false;
  for (const ShownEffect& shown : buffs_) {
    const DBuffTable::Filter filter = tables::dbuff->getFilter(shown.buffID);
    if (filter.color) tint = filter.color;
    opacity = filter.transparent.value_or(opacity);
    isHeld = isHeld || tables::dbuff->pause(shown.buffID);
  }
  if (flashing_.running()) tint = Mask{1.35f, 1.25f, 1.25f, 1};
  if (mask_) tint = mask_;

  HeroAnimation& figure = getHeroAnimation();
  if (tint) {
    figure.setMaskColor(*tint);
  } else {
    figure.unsetMaskColor();
  }
  if (gray_ || isHeld) {
    figure.setGrayScale(gray_.value_or(heldGray));
  } else {
    figure.unsetGrayScale();
  }
  if (isStopped_ || isHeld) {
    figure.pause();
  } else {
    figure.resume();
  }
  figure.setOpacity(opacity);
  if (headerView_) headerView_->setVisible(isHeaderWanted_ && opacity == 255);
}

void FighterModel::refreshLayers() {
  Material look;
  if (backMask_) look = Material::mask((*backMask_)[0], (*backMask_)[1], (*backMask_)[2], 1);
  if (gray_) look = look.over(Material::gray(*gray_));
  for (const Ref<Node>& layer : {buffLayer_, buffLayerBack_}) {
    if (backMask_ || gray_) {
      layer->setMaterial(look, true);
    } else {
      layer->clearMaterial();
    }
    for (const Ref<Node>& effect : layer->children()) {
      if (isStopped_) {
        effect->pause();
      } else {
        effect->resume();
      }
    }
  }
  if (headerView_) {
    if (backMask_) {
      headerView_->setDuskMask();
    } else {
      headerView_->unsetDuskMask();
    }
  }
}

// -- Marks

void FighterModel::playTargetCircle(bool on) {
  if (on && !targetCircle_) {
    targetCircle_ = createEffect("skeletons/ui_effect/common_effect_aim/common_effect_aim");
    if (targetCircle_) effectLayer_->add(targetCircle_).play({}, true);
  }
  if (targetCircle_) targetCircle_->setVisible(on);
}

void FighterModel::playDuskEffect(bool on) {
  if (!duskEffect_) {
    duskEffect_ = createEffect("skeletons/ui_effect/effect_skill/effect_skill2");
    if (!duskEffect_) return;
    effectLayer_->addChild(duskEffect_);
  }
  duskEffect_->setVisible(on);
  if (on) return duskEffect_->play({}, true);
  duskEffect_->stop();
}

void FighterModel::setLeader() {
  if (leaderEffect_) return;
  leaderEffect_ = effectLayer_->add(make<Sprite>("images/battle_manual_1_2.png"));
  leaderEffect_->setAnchor(0.5f, 0.5f);
  leaderEffect_->setOpacity(150);
}

void FighterModel::updateStateNumber(std::optional<int> number, float scale, bool still) {
  if (stateView_) std::exchange(stateView_, {})->removeFromParent();
  if (!number) return;
  stateView_ = floatLayer_->add(floatingNumber(std::to_string(*number), "rankFonts", {30, 20}));
  stateView_->setScale(scale);
  if (still) return;
  stateView_->run(sequence(scaleTo(0.5, 1.5f * scale), scaleTo(0.3, 0.8f * scale),
                           scaleTo(0.2, scale), forever(sequence(fadeOut(1), fadeIn(1)))));
}

// -- Buffs

void FighterModel::addBuff(int buffID, int serial) {
  takeOff(std::ranges::find(buffs_, buffID, &ShownEffect::buffID));
  ShownEffect& shown = buffs_.emplace_back(ShownEffect{buffID, serial, {}});
  const DBuffTable& table = *tables::dbuff;
  if (const SkeletonFiles files = table.effectResource(buffID); !files.skeleton.empty()) {
    const float scale = static_cast<float>(table.scale(buffID).value_or(1));
    shown.effect = make<Skeleton>(files.skeleton, files.atlas, scale);
    shown.effect->play(table.isAct(buffID) ? format("texiao%02d", table.actNum(buffID)) : "texiao",
                       true);
    shown.effect->setTimeScale(timeScale_);
    (table.isBack(buffID) ? buffLayerBack_ : buffLayer_)->addChild(shown.effect);
    placeBuffEffect(shown);
    refreshLayers();
  }
  refreshFigure();
}

void FighterModel::placeBuffEffect(const ShownEffect& shown) {
  if (!shown.effect) return;
  const HeroAnimation& figure = getHeroAnimation();
  const int position = tables::dbuff->position(shown.buffID);
  shown.effect->setPosition(position == BuffPosition::Head   ? figure.headPoint()
                            : position == BuffPosition::Foot ? figure.footPoint()
                                                             : figure.chestPoint());
  shown.effect->setFlippedX(figure.getFlipX() && tables::dbuff->ignoreFlip(shown.buffID) == 0);
}

void FighterModel::takeOff(std::vector<ShownEffect>::iterator shown) {
  if (shown == buffs_.end()) return;
  if (shown->effect) shown->effect->removeFromParent();
  buffs_.erase(shown);
  refreshFigure();
}

void FighterModel::removeBuff(int serial) {
  takeOff(std::ranges::find(buffs_, serial, &ShownEffect::serial));
}

void FighterModel::cleanAllBuffs() {
  while (!buffs_.empty()) takeOff(buffs_.begin());
}

// -- What floats

void FighterModel::liftFloatsTo(Node& layer, Ref<FloatingTextLayout> places) {
  layer.addChild(floatLayer_);
  floatingTextLayout_ = std::move(places);
}

void FighterModel::placeFloat(Node& shown, float aboveHead, Size size, bool rises) {
  const Point wish = position() + getHeroAnimation().headPoint() + Point{0, aboveHead};
  shown.setPosition(floatingTextLayout_->takeNear({wish, size, rises}, timeScale_) - position());
}

Ref<Node> FighterModel::placedNumber(std::string_view text, std::string_view font, float higher) {
  Ref<Node> number = floatingNumber(text, font, {});
  constexpr float gap = 24;  // two side by side must not read as one
  const Size size = number->contentSize();
  placeFloat(*number, aboveBars + higher,
             {size.width * numberScale + gap, size.height * numberScale}, true);
  return number;
}

void FighterModel::playNumberFloats(const std::vector<Ref<Node>>& numbers, Done done) {
  playFloats(*floatLayer_, numbers, speed(timeScale_, popAndRise(numberScale)), std::move(done));
}

void FighterModel::playHPDeltas(const std::vector<HpDelta>& deltas, Done done, int attackType) {
  std::vector<Ref<Node>> numbers;
  for (const HpDelta& delta : deltas) {
    const bool isHard = delta.isCritical && attackType != AttackType::CURE;
    std::string font =
        attackType == AttackType::AP ? "battle_float_magic" : "battle_float_physical";
    if (isHard) font += "_baoji";
    if (delta.amount > 0 || attackType == AttackType::CURE) font = "battle_float_cure";
    numbers.push_back(placedNumber((isHard ? "#" : "") + floatedNumber(delta.amount), font));
  }
  playNumberFloats(numbers, std::move(done));
}

void FighterModel::playEnergyFloat(double amount) {
  const char* font = amount > 0 ? "battle_float_energy" : "battle_float_d_energy";
  playNumberFloats({placedNumber(floatedNumber(amount), font)});
}

void FighterModel::playManaDrop(int amount) {
  playNumberFloats({placedNumber(format("+%dG", amount), "battle_float_gold", 20)});
}

void FighterModel::playReHPMPFloat(double hp, double energy) {
  std::vector<Ref<Node>> numbers;
  const Point head = getHeroAnimation().headPoint() + Point{0, aboveBars};
  if (hp > 0) numbers.push_back(floatingNumber(floatedNumber(hp), "battle_float_cure", head));
  if (energy > 0) {
    numbers.push_back(floatingNumber(floatedNumber(energy), "battle_float_energy", head));
  }
  playNumberFloats(numbers);
}

void FighterModel::playFloatText(const std::vector<int>& floatTypes, Done done) {
  std::vector<Ref<Node>> words;
  for (int type : floatTypes) {
    if (type != BattleFloatType::MISS && type != BattleFloatType::BUFF_MISS) continue;
    Ref<Sprite> word = make<Sprite>("images/battle/float_text/word_miss.png");
    word->setAnchor(0.5f, 0.5f);
    placeFloat(*word, 70, word->contentSize(), false);
    words.push_back(word);
  }
  const BattleConfigTable& times = *tables::battleConfig;
  const double pop = times.battleFloatScaleDuration, rest = times.floatFadeOutDelay;
  playFloats(*floatLayer_, words,
             speed(timeScale_, sequence(scaleTo(0, 0), scaleTo(pop, 1.2f), scaleTo(pop, 1),
                                        delay(rest), fadeOut(times.floatAnimationDuration - rest))),
             std::move(done));
}

// -- Above its head

void FighterModel::initHeaderView(int colorType, int tick) {
  if (headerView_) headerView_->removeFromParent();
  headerView_ = add(make<FighterHeader>(colorType));
  headerView_->setName("header");
  headerView_->setPosition(getHeroAnimation().headPoint());
  headerView_->setCount(tick);
  hideHeaderView(true);
}

void FighterModel::hideHeaderView(bool visible) {
  isHeaderWanted_ = visible;
  refreshFigure();
}

void FighterModel::setHPProgress(double fraction, BarMotion motion, Done done,
                                 std::optional<int> tick) {
  constexpr int shownTicks = 60;
  if (!headerView_) return;
  headerView_->setHPProgress(fraction, motion, std::move(done));
  if (tick) headerView_->setCount(*tick + shownTicks);
}

void FighterModel::setBuffProgress(double fraction, BarMotion motion, Done done) {
  if (headerView_) headerView_->setBuffProgress(fraction, motion, std::move(done));
}

void FighterModel::updateHeroHeaderView(std::optional<double> shield) {
  if (headerView_) headerView_->update(shield);
}

void FighterModel::updateHeaderViewTime(int tick, bool force) {
  if (headerView_) headerView_->updateTime(tick, force);
}

// -- Light

void FighterModel::setMaskColor(Mask color) {
  if (std::exchange(mask_, color) != color) refreshFigure();
  setBackMaskColor(color);
}

void FighterModel::unsetMaskColor() {
  if (std::exchange(mask_, {})) refreshFigure();
  unsetBackMaskColor();
}

void FighterModel::setBackMaskColor(Mask color) {
  if (std::exchange(backMask_, color) != color) refreshLayers();
}

void FighterModel::unsetBackMaskColor() {
  if (std::exchange(backMask_, {})) refreshLayers();
}

void FighterModel::setGrayScale(float strength) {
  gray_ = strength;
  refreshFigure();
  refreshLayers();
}

void FighterModel::unsetGrayScale() {
  gray_.reset();
  refreshFigure();
  refreshLayers();
}

void FighterModel::flash() {
  if (flashing_.running()) return;
  flashing_ = after(0.08, [this] {
    flashing_.cancel();
    refreshFigure();
  });
  refreshFigure();
}

}  // namespace vyn
