#include "game/heroes/detail/portrait/posing_figure.h"

#include "base/models/model.h"
#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/media.h"
#include "game/state/hero/hero.h"
#include "game/ui/hero_picker/hero_voice.h"
#include "names/ModelState.h"

namespace vyn {

PosingFigure& PosingFigure::addTo(Node& place, float scale) {
  PosingFigure& stage = place.add(make<PosingFigure>());
  stage.scale_ = scale;
  stage.setContentSize(place.contentSize());
  stage.setCascadeOpacity(true);
  engine::onTap(stage,
                [&stage] {
                  if (stage.figure_ && !stage.isShow_) stage.nextPose();
                },
                {.swallow = false, .scale = PressScale()});
  return stage;
}

void PosingFigure::show(const Ref<Hero>& hero, int modelID) {
  constexpr int drawnOffCentre = 11005;
  if (modelID == 0) modelID = hero->getModelID();
  if (figure_) figure_->removeFromParent();
  hero_ = hero;
  figure_ = make<HeroAnimation>(hero->getTableID(), modelID,
                                static_cast<float>(tables::model->uiScale(modelID)) * scale_);
  const float aside = hero->getTableID() == drawnOffCentre ? 100 * scale_ : 0;
  figure_->setPosition(contentSize().width / 2 - aside, 0);
  addChild(figure_);
  modelState_ = ModelState::Walk;
  rest();
}

void PosingFigure::rest() {
  isShow_ = false;
  figure_->idle();
}

void PosingFigure::cheer(const std::map<int, double>& gains) {
  isShow_ = true;
  figure_->win(false, [this] { rest(); });
  if (!gains.empty()) figure_->playAttribute(gains);
}

void PosingFigure::nextPose() {
  if (modelState_ == ModelState::Attack4 && !figure_->hasAnimation("gongji04")) ++modelState_;
  if (modelState_ == ModelState::Attack5 && !figure_->hasAnimation("gongji05")) ++modelState_;
  if (modelState_ > ModelState::Attack5) modelState_ = ModelState::Walk;
  const int pose = modelState_++, look = hero_->getModelID();
  const ModelTable& table = *tables::model;
  isShow_ = pose != ModelState::Walk;
  if (pose == ModelState::Walk) {
    figure_->walk(true);
    return speak(table.getMoveSound(look));
  }
  if (pose == ModelState::Win) {
    figure_->win(false, [this] { rest(); });
    return speak(table.getWinSound(look));
  }
  const int attack = pose - ModelState::Attack1 + 1;
  figure_->attack(attack, {.onComplete = [this] { rest(); }});
  speak(attack == 1   ? table.getNormalAttackSound(look)
        : attack == 2 ? table.getAttack1Sound(look)
        : attack == 3 ? table.getAttack2Sound(look)
                      : table.getAttack4Sound(look));
}

// The digit before the file's extension says which of the hero's voice lines it is.
void PosingFigure::speak(const std::string& sound) const {
  constexpr OneBased flagOfSaying{5, 6, 7, 8, 9, 4, 1, 2, 3};
  if (sound.size() < 5) return;
  const int saying = sound[sound.size() - 5] - '0', flag = flagOfSaying[saying];
  if (!playsAllVoiceLines && (flag == 0 || !hero_->getHeroVoiceState().unlocked.at(flag - 1)))
    return;
  const double seconds = tables::hero->getSoundDelayTime(hero_->getTableID(), saying);
  if (seconds > 0 || playsAllVoiceLines) model<HeroVoice>().playHeroSound(sound, seconds);
}

}  // namespace vyn
