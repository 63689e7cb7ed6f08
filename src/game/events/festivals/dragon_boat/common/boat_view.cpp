#include "game/events/festivals/dragon_boat/common/boat_view.h"

#include "base/figures/hero_animation.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"

namespace vyn {
namespace {

constexpr int behind = -1, inFront = 1;  // of the crew; the boat itself lies between
constexpr int boatZ = 2;

Ref<SpineEffect> addWater(BoatView& boat, const std::string& name, float scale, Point place,
                          int z) {
  const Ref<SpineEffect> water =
      createEffect("skeletons/ui_effect/activity_dragonboat/dragonboat_" + name, scale);
  if (!water) return water;
  water->setPosition(place);
  water->setVisible(false);
  boat.addChild(water, z);
  return water;
}

}  // namespace

BoatView::BoatView(const std::string& picture, const std::vector<Rower>& crew, BoatSeats seats) {
  setContentSize(size);
  setAnchor(0.5f, 0);
  for (size_t i = 0; i < crew.size(); ++i) {
    auto& hero = add(make<HeroAnimation>(crew[i].tableID, crew[i].modelID, seats.scale), inFront);
    hero.setPosition(seats.at(i));
    hero.idle();
  }
  Sprite& hull = add(make<Sprite>(picture), boatZ);
  hull.setAnchor(0.5f, 0);
  hull.setPosition(size.width / 2, 0);
  still_ = addWater(*this, "normal", 1, {250, 30}, behind);
  moving_ = addWater(*this, "move", 1.3f, {25, 20}, behind);
  fast_ = addWater(*this, "accelerate", 1, {180, 50}, boatZ);
}

void BoatView::showName(std::string_view name) {
  Label& label = add(make<Label>(name, 46), boatZ);
  label.setTextColor({62, 151, 253});
  label.setOutline({255, 255, 255}, 5);
  label.setAnchor(0.5f, 0.5f);
  label.setPosition(size.width / 2, 400);
  name_ = Ref(&label);
}

void BoatView::hideCutName() {
  if (!name_) return;
  const Rect place = name_->worldBounds(), stage = parent()->worldBounds();
  name_->setVisible(place.x >= stage.x && place.right() <= stage.right());
}

void BoatView::setWake(Wake wake) {
  if (std::exchange(wake_, wake) == wake) return;
  const auto show = [](const Ref<SpineEffect>& water, bool isShown) {
    if (!water || water->visible() == isShown) return;
    water->setVisible(isShown);
    if (isShown) return water->play({}, true);
    water->stop();
  };
  show(still_, wake == Wake::Still || wake == Wake::Moving);
  show(moving_, wake == Wake::Moving || wake == Wake::Fast);
  show(fast_, wake == Wake::Fast);
}

void BoatView::surge() {
  constexpr int surging = 1;
  if (!isActing()) rest_ = position();
  stopActions(surging);
  const Point ahead{rest_.x + 16, rest_.y + 3};
  run(sequence(ease(Ease::SineOut, moveTo(0.08, ahead)), ease(Ease::SineInOut, moveTo(0.3, rest_))),
      surging);
}

}  // namespace vyn
