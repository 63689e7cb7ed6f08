#include "game/home/scenery/stroller.h"

#include "base/tables/hero.h"
#include "base/tables/media.h"
#include "engine/core/random.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "engine/scene/touch.h"
#include "game/state/player/self_player.h"
#include "game/ui/hero_picker/hero_voice.h"

namespace vyn {
namespace {

constexpr int steps = 1;  // the tag of the way on which a hero is
constexpr float height = 122;

}  // namespace

Stroller::Stroller(const Hero& hero, float left, float right)
    : heroID_(hero.getHeroID()), left_(left), right_(right) {
  dress(hero);
  setContentSize({90, height});
  setAnchor(0.5f, 0);
  setPosition((left + right) / 2, 118 + static_cast<float>(dice().real()) * 22);
  onTap(*this, [this] { speak(); }, {.scale = PressScale(), .sound = "none"});
}

void Stroller::dress(const Hero& hero) {
  tableID_ = hero.getTableID();
  const int model = hero.getModelID();
  if (figure_ && model == model_) return;
  model_ = model;
  if (figure_) figure_->removeFromParent();
  const SkeletonFiles files = tables::model->resource(model);
  figure_ = make<Skeleton>(files.skeleton, files.atlas,
                           static_cast<float>(0.58 * tables::model->uiScale(model)));
  figure_->setPosition(45, 0);
  addChild(figure_);
}

void Stroller::onEnter() {
  Node::onEnter();
  if (!isActing()) goOn();
}

void Stroller::goOn() {
  // The player may have chosen other clothes meanwhile.
  if (const Ref<Hero> hero = selfPlayer().getHero(heroID_)) dress(*hero);
  if (dice().chance(0.5)) return walk();
  stand();
}

void Stroller::walk() {
  constexpr float perSecond = 55;
  const Point goal{left_ + static_cast<float>(dice().real()) * (right_ - left_), position().y};
  const float way = goal.x - position().x;
  figure_->setFlippedX(way < 0);
  figure_->play("walk", true);
  run(sequence(moveTo(std::abs(way) / perSecond, goal), call([this] { stand(); })), steps);
}

void Stroller::stand() {
  figure_->play(dice().chance(0.3) && figure_->hasAnimation("look") ? "look" : "idle", true);
  run(sequence(delay(2 + dice().real() * 5), call([this] { goOn(); })), steps);
}

void Stroller::speak() {
  constexpr double seconds = 2.6;
  const std::string& words = tables::hero->getTalkText(tableID_);
  if (words.empty()) return;
  playChosenSound(tableID_);
  if (bubble_) bubble_->removeFromParent();
  stopActions(steps);
  figure_->play("win", false);
  figure_->queue("idle", true);
  run(sequence(delay(seconds), call([this] { goOn(); })), steps);

  Ref<Label> text = make<Label>(words, 18);
  text->setTextColor({68, 56, 84, 255});
  const Size size{text->contentSize().width + 36, 46};
  Ref<Sprite> bubble = make<Sprite>("images/ui/bubble.png");
  bubble->setSlice(20, 20, 20, 20);
  bubble->setContentSize(size);
  bubble->setAnchor(0.5f, 0);
  bubble->setPosition(contentSize().width / 2, height + 12);
  text->setAnchor(0.5f, 0.5f);
  text->setPosition(size.width / 2, size.height / 2 + 1);
  bubble->addChild(text);
  addChild(bubble);
  bubble->setScale(0);
  bubble->run(sequence(ease(Ease::BackOut, scaleTo(0.2, 1)), delay(seconds), scaleTo(0.1, 0),
                       removeSelf()));
  bubble_ = bubble;
}

}  // namespace vyn
