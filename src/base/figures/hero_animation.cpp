#include "base/figures/hero_animation.h"

#include <cmath>

#include "base/assets/asset_loader.h"
#include "base/console.h"
#include "base/models/events.h"
#include "base/tables/hero.h"
#include "base/tables/media.h"
#include "base/tables/skill.h"
#include "base/text/format.h"
#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/scene/action.h"
#include "names/SKILL_INDEX.h"
#include "names/event.h"

namespace vyn {
namespace {

std::string attackAnimation(int index) { return format("gongji%02d", index); }

int countAttacks(const Skeleton& model) {
  int count = 0;
  while (model.hasAnimation(attackAnimation(count + 1))) ++count;
  return count;
}

Point mirrored(Point point) { return {-point.x, point.y}; }

// Where in its loop a figure begins, as a share of it: far apart for figures that enter together.
double nextHeadStart() {
  struct HeadStart {
    double last = 0;
  };
  double& last = singleton<HeadStart>().last;
  constexpr double goldenSection = 0.618034;
  return last = std::fmod(last + goldenSection, 1);
}

}  // namespace

HeroAnimation::HeroAnimation(int tableID, int modelID, float scale, bool loadAttackEffect)
    : tableID_(tableID),
      modelID_(modelID),
      scale_(scale),
      loadAttackEffect_(loadAttackEffect),
      headStart_(nextHeadStart()) {
  setCascadeOpacity(true);
  listen(event::PRELOAD_MODEL_SUCCESS, *this, [this](const Event& event) {
    if (event["modelID"].integer() == modelID_) receiveModel();
  });
  loadSkeletonAnimation(*this, modelID);
  if (!arrived_) {
    showModel(make<Skeleton>("skeletons/common_model/effect_tongyong", scale));
    showPercentage(*this, 28, {0, 100 * scale}, {0, 0, 0});
  }
  // It stands ready, and does nothing yet.
  idle();
  model_->updateTo(0);
  model_->clearTracks();
}

// -- The model

void HeroAnimation::receiveModel() {
  if (arrived_) return;
  const SkeletonFiles paths = tables::model->resource(modelID_);
  if (paths.skeleton.empty()) return reportError(format("model %d has no skeleton", modelID_));
  if (!assetDownloadErrorLog(paths.skeleton)) return;
  arrived_ = true;
  Ref<Skeleton> lantern = model_;
  showModel(make<Skeleton>(paths.skeleton, paths.atlas, scale_));
  if (!lantern) return;

  hidePercentage();
  if (lantern->isPaused()) {
    lantern->resume();  // so that it can fade out
    model_->pause();
  } else {
    model_->setOpacity(0);
    model_->run(fadeIn(1));
  }
  lantern->run(sequence(together(scaleTo(1, 0), fadeOut(1)), removeSelf()));
  model_->play(currentAnimation_, currentAnimation_ != "dead");
  // The lantern's action ends here, for callers that wait for it.
  lantern->onEvent({});
  lantern->onComplete({});
  finishAction();
}

void HeroAnimation::showModel(Ref<Skeleton> model) {
  model_ = std::move(model);
  addChild(model_, -1);
  readPoints();
  loadEffects();
  model_->setFlippedX(flipped_ && arrived_);
  setTimeScale(timeScale_);
  refreshMaterial();
  placeOverlays();
}

void HeroAnimation::readPoints() {
  auto at = [this](const std::string& bone) {
    Point point = model_->bonePosition(bone);
    return Point{std::floor(point.x), std::floor(point.y)};
  };
  points_ = {at("Pleft"), at("Pright"), at("Phead"), at("Pchest"), at("Pshouji"), at("Pfoot"), {}};
  for (int index = 1; index <= countAttacks(*model_); ++index) {
    points_.attacks.push_back(at(format("Pattack%02d", index)));
  }
  setContentSize({points_.right.x - points_.left.x, points_.head.y});
  if (flipped_) mirrorPoints();
}

void HeroAnimation::mirrorPoints() {
  points_.left = mirrored(std::exchange(points_.right, mirrored(points_.left)));
  for (Point* point : {&points_.head, &points_.chest, &points_.attacked}) *point = mirrored(*point);
  for (Point& point : points_.attacks) point = mirrored(point);
}

void HeroAnimation::flipX(bool flipped) {
  if (flipped == flipped_) return;
  flipped_ = flipped;
  mirrorPoints();
  model_->setFlippedX(flipped && arrived_);  // a lantern has no face
  placeOverlays();
}

void HeroAnimation::addPoints() {
  std::vector<Point> all = {leftPoint(),  rightPoint(),    headPoint(),
                            chestPoint(), attackedPoint(), footPoint()};
  all.insert(all.end(), points_.attacks.begin(), points_.attacks.end());
  for (Point point : all) {
    auto& mark = add(make<Sprite>("images/circle.png"), 100);
    mark.setAnchor(0.5f, 0.5f);
    mark.setPosition(point);
  }
}

// -- Actions

bool HeroAnimation::attack(int index, ActionMoments moments, bool loop) {
  const std::string animation = attackAnimation(index);
  const bool known = act(animation, loop, std::move(moments));
  if (known) attackIndex_ = index;
  return known;
}

bool HeroAnimation::act(const std::string& animation, bool loop, ActionMoments moments) {
  forgetMoments();
  if (!hasAnimation(animation)) {
    console("not self:hasAnimation(name)" + animation);
    if (moments.onComplete) moments.onComplete();
    return false;
  }
  currentAnimation_ = animation;
  model_->clearTracks();
  model_->play(animation, loop);
  if (loop) {
    const bool canBeginAnywhere = animation == "idle" || animation == "run";
    if (canBeginAnywhere) model_->skip(headStart_ * model_->duration(animation));
    return true;
  }
  moments_ = std::move(moments);
  // A listener may remove the figure.
  Weak<HeroAnimation> self(this);
  model_->onEvent([self](const std::string& moment) {
    if (Ref<HeroAnimation> hero = self.lock()) hero->reach(moment);
  });
  model_->onComplete([self] {
    if (Ref<HeroAnimation> hero = self.lock()) hero->finishAction();
  });
  return true;
}

void HeroAnimation::forgetMoments() {
  model_->onEvent({});
  model_->onComplete({});
  moments_ = {};
  attackIndex_ = 0;
}

void HeroAnimation::finishAction() {
  Done onComplete = std::move(moments_.onComplete);
  forgetMoments();
  if (onComplete) onComplete();
}

void HeroAnimation::reach(const std::string& moment) {
  if (moment == "kaishi") playAttackEffect();
  Done callback = moment == "xuli"      ? moments_.onXuli
                  : moment == "jiedian" ? moments_.onJiedian
                                        : Done();
  if (callback) callback();
}

// -- Effects

void HeroAnimation::loadEffects() {
  for (auto& [index, effect] : attackEffects_) effect->removeFromParent();
  attackEffects_.clear();
  if (!loadAttackEffect_) return;
  for (int slot = 0; tableID_ && slot <= SKILL_INDEX::TotalNum; ++slot) {
    const int skill =
        slot == 0 ? tables::hero->pugong(tableID_) : tables::hero->getSkill(tableID_, slot);
    const int index = tables::skill->attackIndex(skill);
    const SkeletonFiles paths = tables::skill->selfResource(skill);
    if (index < 1 || index > numberOfAttackAnimations() || paths.skeleton.empty()) continue;
    auto& effect = add(make<Skeleton>(paths.skeleton, paths.atlas, scale_));
    effect.setVisible(false);
    effect.onComplete([&effect] { effect.setVisible(false); });
    attackEffects_[index] = effect;
  }
  if (energyEffect_) return;
  energyEffect_ = createEffect("skeletons/ui_effect/common_effect_battle/common_effect_battle8");
  if (!energyEffect_) return;
  energyEffect_->setVisible(false);
  addChild(energyEffect_, 1);
}

void HeroAnimation::playAttackEffect() {
  auto found = attackEffects_.find(attackIndex_);
  if (found == attackEffects_.end()) return;
  Skeleton& effect = *found->second;
  effect.setFlippedX(flipped_);
  effect.setVisible(true);
  effect.play("texiao", false);
}

void HeroAnimation::playEnergyEffect() {
  if (!energyEffect_) return;
  SpineEffect& effect = *energyEffect_;
  effect.setVisible(true);
  effect.play([&effect] { effect.setVisible(false); });
}

// -- Time and look

void HeroAnimation::setTimeScale(float factor) {
  timeScale_ = factor;
  model_->setTimeScale(factor);
  for (auto& [index, effect] : attackEffects_) effect->setTimeScale(factor);
}

void HeroAnimation::pause() {
  model_->pause();
  if (headerView_) headerView_->pause();
}

void HeroAnimation::resume() {
  model_->resume();
  if (headerView_) headerView_->resume();
}

void HeroAnimation::setMaskColor(std::array<float, 4> color) {
  mask_ = Material::mask(color[0], color[1], color[2], color[3]);
  refreshMaterial();
}

void HeroAnimation::unsetMaskColor() {
  mask_.reset();
  refreshMaterial();
}

void HeroAnimation::setGrayScale(float strength) {
  gray_ = Material::gray(strength);
  refreshMaterial();
}

void HeroAnimation::unsetGrayScale() {
  gray_.reset();
  refreshMaterial();
}

void HeroAnimation::modelFilter(Tint change) {
  for (size_t i = 0; i < tint_.size(); ++i) tint_[i] += change[i];
  refreshMaterial();
}

void HeroAnimation::refreshMaterial() {
  if (mask_ || gray_) {
    model_->setMaterial(mask_.value_or(Material()).over(gray_.value_or(Material())));
  } else {
    model_->clearMaterial();
  }
  auto channel = [this](size_t i) {
    return static_cast<uint8_t>(std::clamp(255 + tint_[i], 0, 255));
  };
  model_->setColor({channel(0), channel(1), channel(2)});
}

}  // namespace vyn
