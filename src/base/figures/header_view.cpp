#include "base/figures/header_view.h"

#include "base/tables/atlas.h"
#include "base/tables/battle_config.h"
#include "engine/scene/action.h"
#include "names/HeroClass.h"

namespace vyn {
namespace {

// Empty for a class without one.
std::string borderOf(int heroClass) {
  switch (heroClass) {
    case HeroClass::WATER:
      return "images/battle_hp_border_water.png";
    case HeroClass::FIRE:
      return "images/battle_hp_border_fire.png";
    case HeroClass::WIND:
      return "images/battle_hp_border_wind.png";
    case HeroClass::GOD:
      return "images/battle_hp_border_god.png";
    case HeroClass::DEVIL:
      return "images/battle_hp_border_devil.png";
    default:
      return {};
  }
}

std::string arrowOf(int retrainType) {
  if (retrainType == RetrainType::RETRAIN) return "images/battle_arrow_retrain.png";
  if (retrainType == RetrainType::RETRAINED) return "images/battle_arrow_retrained.png";
  return "images/battle_arrow.png";
}

void moveBar(Gauge& bar, float fraction, bool animated, HeroHeaderView::Done done) {
  bar.stopActions();
  const float percent = std::clamp(fraction, 0.f, 1.f) * 100;
  if (!animated) {
    bar.setPercent(percent);
    if (done) done();
    return;
  }
  auto show = [&bar](double now) { bar.setPercent(static_cast<float>(now)); };
  bar.run(sequence(ease(Ease::SineOut, count(tables::battleConfig->progressAnimationDuration,
                                             bar.percent(), percent, show)),
                   call([done = std::move(done)] {
                     if (done) done();
                   })));
}

}  // namespace

HeroHeaderView::HeroHeaderView() {
  hp_ = make<Gauge>("images/battle_hp_progress.png");
  hp_->setAnchor(0, 1);
  hp_->setPosition(37, 29);
  hp_->setPercent(0);
  addChild(hp_, -1);
  action_ = make<Gauge>("images/battle_action_progress.png");
  action_->setPosition(38, 13);
  action_->setPercent(0);
  addChild(action_, -1);
  setCascadeOpacity(true);
}

void HeroHeaderView::setBorderByHeroClass(int heroClass) {
  if (border_) border_->removeFromParent();
  border_ = nullptr;
  const std::string picture = borderOf(heroClass);
  if (picture.empty()) return;
  border_ = make<Sprite>(picture);
  setContentSize(border_->contentSize());
  addChild(border_);
  if (childByName("background")) return;
  auto& background = add(make<Sprite>("images/battle_progress_bg.png"), -2);
  background.setName("background");
  background.setPosition(29, 12);
}

void HeroHeaderView::setLevel(int level) {
  if (!level_) {
    level_ = make<Label>();
    level_->setFont(tables::bmfont->font("battle_level"));
    level_->setAnchor(0.5f, 0.5f);
    level_->setPosition(19, 13);
    addChild(level_, 1);
  }
  level_->setText(std::to_string(level));
}

void HeroHeaderView::setHPProgress(float fraction, bool animated, Done done) {
  moveBar(*hp_, fraction, animated, std::move(done));
}

void HeroHeaderView::setActionProgress(float fraction, bool animated, Done done) {
  moveBar(*action_, fraction, animated, std::move(done));
}

void HeroHeaderView::setArrowVisible(bool visible, int retrainType) {
  if (retrainType != RetrainType::RETRAIN && retrainType != RetrainType::RETRAINED) {
    retrainType = RetrainType::NONE;
  }
  if (visible && arrow_ && arrowRetrainType_ == retrainType) return;
  if (arrow_) arrow_->removeFromParent();
  arrow_ = nullptr;
  if (!visible) return;
  arrowRetrainType_ = retrainType;
  arrow_ = make<Sprite>(arrowOf(retrainType));
  arrow_->setAnchor(0.5f, 0);
  arrow_->setPosition(contentSize().width / 2, contentSize().height + 6);
  addChild(arrow_, 1);
  const double seconds = tables::battleConfig->arrowAnimationDuration;
  arrow_->run(forever(sequence(ease(Ease::SineInOut, moveBy(seconds, {0, -16})),
                               ease(Ease::SineInOut, moveBy(seconds, {0, 16})))));
}

void HeroHeaderView::pause() {
  if (arrow_) arrow_->pause();
}

void HeroHeaderView::resume() {
  if (arrow_) arrow_->resume();
}

}  // namespace vyn
