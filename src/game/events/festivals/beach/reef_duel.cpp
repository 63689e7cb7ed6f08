#include "game/events/festivals/beach/reef_duel.h"

#include "base/figures/floats.h"
#include "base/tables/hero.h"
#include "base/tables/media.h"
#include "base/tables/misc.h"
#include "base/text/format.h"
#include "engine/device/sound.h"
#include "engine/scene/action.h"
#include "engine/scene/touch.h"
#include "game/events/common/fixed_timestep.h"
#include "game/events/festivals/beach/beach_tables.h"
#include "game/events/festivals/beach/fish_shoal.h"

namespace vyn {
namespace {

constexpr int attacker = 10001014;  // Caspian, who sails where there is no water

// In steps, of which there are thirty a second.
constexpr double windUp = 22, criticalWindUp = 32, reaction = 21;
constexpr float flight = 25;  // a step
constexpr float aboveHead = 30;
constexpr double seconds(double steps) { return steps / FixedTimestep::perSecond; }

Ref<HeroAnimation> figureOf(int tableID, int modelID) {
  auto figure = make<HeroAnimation>(tableID, modelID, tables::model->scale(modelID));
  figure->idle();
  return figure;
}

// Not every model has all sounds.
void playFile(const std::string& file) {
  if (!file.empty()) sound().play(file);
}

void showChest(Node& chest, const std::string& figure) {
  chest.removeAllChildren();
  const auto effect = createEffect("skeletons/ui_effect/effect_baoxiang/" + figure);
  if (!effect) return;
  effect->setPosition(chest.contentSize().width / 2, chest.contentSize().height / 2);
  chest.addChild(effect);
  effect->play({}, true);
}

}  // namespace

ReefDuel::ReefDuel(Size size) : hero_(figureOf(attacker, tables::hero->modelID(attacker))) {
  setContentSize(size);
  hero_->setPosition(size.width * 0.18f, 0);
  addChild(hero_, 1);
}

void ReefDuel::showBoss(int boss) {
  if (std::exchange(bossID_, boss) == boss) return;
  if (boss_) boss_->removeFromParent();
  reacting_.cancel();
  boss_ = figureOf(tables::beachBoss->getPartnerId(boss), tables::beachBoss->modelOf(boss));
  boss_->flipX(true);
  boss_->setPosition(contentSize().width * 0.74f, 0);
  addChild(boss_);
}

void ReefDuel::strike(const Blow& blow, std::function<void()> landed) {
  reacting_.cancel();
  hero_->attack(blow.isCritical ? 3 : 1);
  if (blow.isCritical) playFile(tables::model->getAttack4Sound(tables::hero->modelID(attacker)));
  striking_ = after(seconds(blow.isCritical ? criticalWindUp : windUp),
                    [this, blow, landed = std::move(landed)] {
                      hero_->idle();
                      throwBubble(blow, landed);
                    });
}

// It flies level, and bursts in front of the boss.
void ReefDuel::throwBubble(const Blow& blow, std::function<void()> landed) {
  const Point start = hero_->position() + nth(hero_->attackPoints(), blow.isCritical ? 3 : 1);
  const float target = boss_->position().x + boss_->attackedPoint().x - flight;
  const Point end{std::max(start.x, target), start.y};
  Ref<Node> bubble = make<Node>();
  if (const auto effect = createEffect(nth(tables::misc->beachDandao, blow.fish), 0.6f)) {
    effect->play({}, true);
    bubble->addChild(effect);
  }
  bubble->setPosition(start);
  addChild(bubble, 2);
  bubble->run(sequence(moveTo(seconds((end.x - start.x) / flight), end),
                       call([this, blow, end, landed = std::move(landed)] {
                         hit(blow, end);
                         landed();
                       }),
                       removeSelf()));
}

void ReefDuel::hit(const Blow& blow, Point place) {
  if (const auto splash = createEffect(nth(tables::misc->beachHurt, blow.fish))) {
    splash->setPosition(place - Point{0, 10});
    addChild(splash, 2);
    splash->play([&splash = *splash] { splash.setVisible(false); });
    splash->run(sequence(delay(2), removeSelf()));
  }
  playSound("beach_" + FishShoal::nameOf(blow.fish) + "_explode");
  const Point above = boss_->position() + boss_->headPoint() + Point{0, aboveHead};
  playFloats(*this, {floatingNumber(format("%d", -blow.damage), "battle_float_red", above)},
             popAndRise(blow.isCritical ? 1.5f : 1));
  if (blow.isLast) {
    boss_->die();
    playFile(tables::model->deathSound(tables::beachBoss->modelOf(bossID_)));
    return;
  }
  boss_->attacked();
  reacting_ = after(seconds(reaction), [this] { boss_->idle(); });
}

// -- The chest

void ReefDuel::dropChest(std::function<void()> tapped, std::function<void()> opened) {
  Ref<Node> chest = make<Node>();
  chest->setName("chest");
  chest->setContentSize({132, 122});
  chest->setAnchor(centerAnchor);
  chest->setPosition(boss_->position() + Point{-40, 60});
  chest->setScale(0.2f);
  chest->setOpacity(0);
  chest->setCascadeOpacity(true);
  showChest(*chest, "baoxiang01");
  addChild(chest, 3);
  chest->touch().setSwallow(true);
  playSound("battle_loot");
  constexpr double fall = 0.7;
  chest->run(sequence(together(fadeIn(fall), scaleTo(fall, 0.8f),
                               splineBy(fall, {{0, 0}, {-80, 100}, {-190, -10}})),
                      call([this, &chest = *chest, tapped, opened] {
                        onTap(chest, [this, &chest, tapped, opened] {
                          chest.touch().setEnabled(false);
                          tapped();
                          openChest(chest, opened);
                        });
                      })));
}

void ReefDuel::openChest(Node& chest, std::function<void()> opened) {
  playSound("click_drop_items");
  showChest(chest, "baoxiang02");
  after(0.8, [chest = Ref<Node>(chest), opened = std::move(opened)] {
    chest->removeFromParent();
    opened();
  });
}

}  // namespace vyn
