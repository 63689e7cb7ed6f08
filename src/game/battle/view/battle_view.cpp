#include "game/battle/view/battle_view.h"

#include <cmath>
#include <numbers>

#include "base/data/lists.h"
#include "base/figures/shader_sprites.h"
#include "base/tables/battle_config.h"
#include "base/tables/media.h"
#include "base/tables/skill.h"
#include "base/windows/base_scene.h"
#include "engine/device/sound.h"
#include "engine/graphics/material.h"
#include "engine/scene/action.h"
#include "engine/scene/shapes.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/view/ground.h"
#include "game/state/hero/hero.h"
#include "names/AttackType.h"
#include "names/UnitEffectType.h"
#include "names/hurtEffectType.h"

namespace vyn {
namespace {

using EffectKind = SkillEffect::Kind;

constexpr FighterModel::Mask duskMask{0.42f, 0.42f, 0.5f, 1};
constexpr int spotlightTag = 1, fadingTag = 2, shakeTag = 3;
constexpr int aboveTheDusk = 1000;  // lit fighters are in front of all others

void stopEffectsOn(Node& layer) {
  for (const Ref<Node>& child : std::vector(layer.children())) {
    if (Ref<SkillEffect> effect = child.as<SkillEffect>()) effect->stop();
  }
}

}  // namespace

BattleView::BattleView(const Battle& battle, const std::vector<std::string>& grounds,
                       uint8_t darkness)
    : battle_(battle), darkness_(darkness) {
  // The ground reaches a little beyond the stage, so that no edge shows when the field shakes.
  constexpr float rim = 16;
  const Size stage = stageSize(), wider{stage.width + 2 * rim, stage.height + 2 * rim};
  setContentSize(stage);
  addChild(make<ColorLayer>(Color{0, 0, 0}, stage));
  stage_ = add(make<Node>());
  for (const std::string& picture : grounds) {
    grounds_.push_back(stage_->add(make<ColoredSprite>(picture), -1));
    grounds_.back()->setContentSize(wider);
    grounds_.back()->setPosition(-rim, -rim);
    addAmbientEffects(*grounds_.back(), picture);
  }
  blackLayer_ = stage_->add(make<ColorLayer>(Color{10, 6, 28, 0}, wider));
  blackLayer_->setPosition(-rim, -rim);
  blackLayer_->setVisible(false);
  const float scale = static_cast<float>(battle.setup().rules.spacing.scale);
  constexpr float belowCounters = 110;
  floatingTextLayout_ = make<FloatingTextLayout>((stage.height - belowCounters) / scale);
  for (Ref<Node>* layer : {&unitBottomLayer_, &playerLayer_, &unitLayer_, &floatLayer_}) {
    *layer = stage_->add(make<Node>());
    (*layer)->setScale(scale);
  }

  warmUp(battle.setup().teamA);
  warmUp(battle.setup().petsB);
  for (const std::vector<FighterRecord>& wave : battle.setup().waves) warmUp(wave);
}

void BattleView::warmUp(const std::vector<FighterRecord>& records) {
  for (const FighterRecord& record : records) {
    for (const FighterRecord::SkillLevel& skill : record.skills) {
      if (skill.level) effects_->warmUp(skill.id);
    }
    warmUp(record.summons);
  }
}

BattleView::Figure* BattleView::figureOf(const Fighter* fighter) {
  auto found = figures_.find(fighter->id());
  return found == figures_.end() ? nullptr : &found->second;
}

Ref<FighterModel> BattleView::modelOf(const Fighter& fighter) const {
  auto found = figures_.find(fighter.id());
  return found == figures_.end() ? nullptr : found->second.model;
}

// -- Following the battle

void BattleView::handleEvents(const std::vector<BattleEvent>& events) {
  sounds_.clear();
  for (const BattleEvent& event : events) {
    std::visit([this](const auto& told) { show(told); }, event);
    if (!isQuiet_) std::visit([this](const auto& told) { play(told); }, event);
  }
  if (isQuiet_) return;
  updateFigures();
  updateMissiles();
  refreshLight();
}

// The rules let several stand on one spot, and those with a short reach close to their enemy. They
// are shown side by side, each close to its place.
void BattleView::stepAside() {
  constexpr double room = 84, farthest = 48, step = 4;
  std::vector<std::pair<Figure*, double>> line;  // with where each would like to stand
  for (auto& [id, figure] : figures_) {
    const Fighter& fighter = *figure.fighter;
    if (!fighter.isDefeated() && !fighter.isPet()) line.push_back({&figure, fighter.getX()});
  }
  std::ranges::stable_sort(line, {}, &std::pair<Figure*, double>::second);
  for (int round = 0; round < 4; ++round) {
    for (size_t i = 1; i < line.size(); ++i) {
      const double lack = room - (line[i].second - line[i - 1].second);
      if (lack <= 0) continue;
      line[i - 1].second -= lack / 2;
      line[i].second += lack / 2;
    }
  }
  for (auto& [figure, x] : line) {
    const double wish = std::clamp(x - figure->fighter->getX(), -farthest, farthest);
    figure->aside += std::clamp(wish - figure->aside, -step, step);
  }
}

// A boss isn't there until it makes its entrance.
void BattleView::makeEntrance(Figure& figure) {
  constexpr double inSight = 1090;
  if (figure.entersAt > battle_.ticks() && figure.fighter->getX() > inSight) return;
  figure.entersAt = 0;
  figure.isEntering = true;
  figure.model->setVisible(true);
  const Fighter* boss = figure.fighter;
  figure.model->getHeroAnimation().summon([this, boss] {
    Figure* arrived = figureOf(boss);
    if (!arrived) return;
    arrived->isEntering = false;
    show(arrived->pose);
  });
  const EntranceTable& entrance = *tables::entrance;
  const int look = boss->getModelID();
  if (entrance.dims(look)) flicker();
  const float weight = static_cast<float>(entrance.shakes(look));
  if (weight <= 0) return;
  stage_->run(speed(timeScale_, sequence(delay(entrance.lands(look)),
                                         call([] { sound().play("sound/hit_heavy.ogg"); }),
                                         shake(0.35, weight))),
              shakeTag);
}

// The lights of the ground go out for a moment.
void BattleView::flicker() {
  Node& night = stage_->add(make<ColorLayer>(Color{10, 6, 28}, blackLayer_->contentSize()), -1);
  night.setPosition(blackLayer_->position());
  night.setOpacity(0);
  night.run(speed(timeScale_, sequence(fadeTo(0.08, 150), fadeTo(0.08, 50), fadeTo(0.08, 210),
                                       delay(0.3), fadeOut(0.4), removeSelf())));
}

void BattleView::updateFigures() {
  stepAside();
  for (auto& [id, figure] : figures_) {
    const Fighter& fighter = *figure.fighter;
    if (figure.entersAt > 0) makeEntrance(figure);
    figure.way.goOnTo(fighter.position + Spot{figure.aside, 0});
    figure.model->flipX(fighter.getFlipX());
    const Buff* shield = fighter.showDHarmbuff();
    figure.model->updateHeroHeaderView(
        shield ? std::optional(shareOf(shield->getDHarm(), shield->totalDHarm())) : std::nullopt);
    figure.model->updateHeaderViewTime(battle_.ticks());
  }
}

void BattleView::updateMissiles() {
  for (const Battle::Missile& missile : battle_.missiles()) {
    auto [entry, isNew] = missiles_.try_emplace(missile.unit);
    Flying& flying = entry->second;
    if (isNew) {
      flying.way.jumpTo(missile.position);
      flying.effect = addEffect(missile.skillID, EffectKind::Unit, *unitLayer_, flying.way.to);
      if (flying.effect) flying.effect->playRepeat();
    }
    flying.way.goOnTo(missile.position);
    flying.isSeen = true;
    if (!flying.effect) continue;
    // A missile that turns along its path mustn't fly upside down.
    const bool turns = skillRow(missile.skillID).isRotate;
    const bool isUpsideDown = turns && std::abs(std::remainder(missile.rotation, 360)) > 90;
    flying.effect->flipX(!turns && missile.goesLeft);
    flying.effect->setScaleY(isUpsideDown ? -1 : 1);
    flying.effect->setRotation(static_cast<float>(missile.rotation));
  }
  for (auto entry = missiles_.begin(); entry != missiles_.end();) {
    const bool flies = std::exchange(entry->second.isSeen, false);
    if (!flies && entry->second.effect) entry->second.effect->stop();
    entry = flies ? std::next(entry) : missiles_.erase(entry);
  }
}

void BattleView::interpolate(double share) {
  for (auto& [id, figure] : figures_) {
    figure.model->setPosition(figure.way.at(share));
    figure.model->getFloatLayer().setPosition(figure.model->position());
  }
  for (auto& [unit, flying] : missiles_) {
    if (flying.effect) flying.effect->setPosition(flying.way.at(share));
  }
}

void BattleView::setTimeScale(float factor) {
  timeScale_ = factor;
  effects_->setTimeScale(factor);
  for (auto& [id, figure] : figures_) figure.model->setTimeScale(factor);
}

// -- Light and standing still

void BattleView::stopAllFighter() {
  isStopped_ = true;
  refreshLight();
}

void BattleView::resumeAllFighter() {
  isStopped_ = false;
  refreshLight();
}

void BattleView::pauseAndDuskAllEffectAllRole(std::vector<const Fighter*> spared) {
  spared_ = std::move(spared);
  refreshLight();
}

void BattleView::removeDusk() {
  spared_.reset();
  refreshLight();
}

void BattleView::refreshLight() {
  const bool isSpotlit = battle_.isEnergySkilling(), isDark = isSpotlit || spared_;
  if (std::exchange(isDark_, isDark) != isDark) {
    blackLayer_->stopActions();
    blackLayer_->run(isDark ? sequence(engine::show(), fadeTo(0.12, darkness_))
                            : sequence(fadeOut(0.2), hide()));
    if (isDark) {
      unitLayer_->setMaterial(Material::mask(duskMask[0], duskMask[1], duskMask[2], 1), true);
    } else {
      unitLayer_->clearMaterial();
    }
  }
  for (const Ref<Node>& layer : {unitLayer_, unitBottomLayer_}) {
    for (const Ref<Node>& effect : layer->children()) {
      if (isStopped_ || isDark) {
        effect->pause();
      } else {
        effect->resume();
      }
    }
  }
  int depth = 0;
  for (const Fighter* fighter : battle_.yOrder()) {
    Figure* figure = figureOf(fighter);
    if (!figure) continue;
    const bool isLit = spared_ ? isInTable(*spared_, fighter) : fighter->acttionInBlack;
    FighterModel& model = *figure->model;
    if (isDark && !isLit) {
      model.setMaskColor(duskMask);
    } else {
      model.unsetMaskColor();
    }
    model.setStopped(isStopped_ || (isSpotlit && !fighter->acttionInBlack));
    model.setZ(++depth + (isDark && isLit ? aboveTheDusk : 0));
  }
}

void BattleView::clearFormation() {
  show(battleEvent::UnitsCleared{});
  while (!figures_.empty()) show(battleEvent::Left{figures_.begin()->second.fighter});
  blackLayer_->stopActions();
  blackLayer_->setVisible(false);
}

// -- What lasts

void BattleView::show(const battleEvent::WaveBegan& event) {
  const size_t shown = std::min(static_cast<size_t>(event.wave), grounds_.size());
  for (size_t i = 0; i < grounds_.size(); ++i) grounds_[i]->setVisible(i + 1 == shown);
  if (isQuiet_) return;
  Node& curtain = add(make<ColorLayer>(Color{10, 6, 28}, contentSize()), 1);
  curtain.run(sequence(fadeOut(0.45), removeSelf()));
}

void BattleView::show(const battleEvent::UnitsCleared&) {
  for (auto& [unit, flying] : missiles_) {
    if (flying.effect) flying.effect->stop();
  }
  missiles_.clear();
  while (!beams_.empty()) show(battleEvent::BeamCut{beams_.begin()->first});
}

void BattleView::show(const battleEvent::SpotlightBegan& event) {
  Figure* figure = figureOf(event.fighter);
  if (!figure || isQuiet_) return;
  const double lasts = event.fighter->energySkill().pretime / battleConst::frames;
  figure->model->stopActions(spotlightTag);
  figure->model->run(
      speed(timeScale_,
            sequence(scaleTo(0.2, 1.1f), delay(std::max(lasts - 0.2, 0.0)), scaleTo(0.2, 1))),
      spotlightTag);
}

void BattleView::show(const battleEvent::Joined& event) {
  const Fighter& fighter = *event.fighter;
  Ref<Unit> hero = fighter.record().unit.as<Unit>();
  if (!hero) hero = Hero::fromTable(fighter.getTableID());
  const double scale = tables::model->scale(fighter.getModelID());
  Ref<FighterModel> model = make<FighterModel>(*hero, scale > 0 ? static_cast<float>(scale) : 1);
  model->setName(fighter.fighterIndex);
  model->setTimeScale(timeScale_);
  model->getHeroAnimation().idle();
  model->flipX(fighter.getFlipX());
  if (!fighter.isPet()) model->initHeaderView(fighter.isTeamA() ? 0 : 1, -1);
  model->setHPProgress(fighter.hpRatio(), false);
  if (fighter.isLeader_) model->setLeader();
  model->setVisible(!fighter.isDefeated());
  playerLayer_->addChild(model);
  model->liftFloatsTo(*floatLayer_, floatingTextLayout_);
  figures_[fighter.id()] = {.fighter = &fighter, .model = model};
  if (fighter.isBoss() && !fighter.isTeamA() && !isQuiet_ && !fighter.isDefeated()) {
    constexpr int longest = 2 * battleConst::frames;
    Figure& boss = figures_[fighter.id()];
    boss.entersAt = battle_.ticks() + longest;
    boss.pose = {&fighter, Pose::Idle, 0};
    model->setVisible(false);
  }
  show(battleEvent::Placed{&fighter});
}

void BattleView::show(const battleEvent::Left& event) {
  Figure* figure = figureOf(event.fighter);
  if (!figure) return;
  stopOwnEffect(*figure);
  stopEffectsOn(figure->model->getBuffLayer());
  figure->model->getFloatLayer().removeFromParent();
  figure->model->removeFromParent();
  figures_.erase(event.fighter->id());
}

void BattleView::show(const battleEvent::Placed& event) {
  Figure* figure = figureOf(event.fighter);
  if (!figure) return;
  figure->way.jumpTo(event.fighter->position);
  figure->model->setPosition(figure->way.to);
}

void BattleView::show(const battleEvent::Posed& event) {
  Figure* figure = figureOf(event.fighter);
  if (!figure) return;
  figure->pose = event;
  HeroAnimation& animation = figure->model->getHeroAnimation();
  if (figure->isEntering && (event.pose == Pose::Run || event.pose == Pose::Idle)) return;
  figure->isEntering = false;
  if (event.pose == Pose::Hurt || event.pose == Pose::Dead) stopOwnEffect(*figure);
  switch (event.pose) {
    case Pose::Idle:
      animation.idle();
      break;
    case Pose::Run:
      animation.walk(true);
      break;
    case Pose::Attack:
      animation.attack(event.attackIndex);
      break;
    case Pose::Hurt:
      animation.attacked();
      break;
    case Pose::Summon:
      animation.summon();
      break;
    case Pose::Dead:
      animation.die();
      break;
    case Pose::Win:
      animation.win(true);
      break;
  }
}

void BattleView::show(const battleEvent::HpChanged& event) {
  if (Figure* figure = figureOf(event.fighter)) {
    figure->model->setHPProgress(event.fighter->hpRatio(), !isQuiet_, {}, battle_.ticks());
  }
}

void BattleView::show(const battleEvent::Died& event) {
  Figure* figure = figureOf(event.fighter);
  if (!figure) return;
  FighterModel& model = *figure->model;
  model.playTargetCircle(false);
  model.hideHeaderView();
  if (event.willRise) return;
  const double fall = model.getHeroAnimation().model().duration("dead");
  const double fade = tables::battleConfig->removeHeroModelDuration;
  model.run(speed(timeScale_, sequence(delay(fall), fadeOut(fade), hide())), fadingTag);
  if (isQuiet_) model.setVisible(false);
}

void BattleView::show(const battleEvent::Revived& event) {
  Figure* figure = figureOf(event.fighter);
  if (!figure) return;
  figure->model->stopActions(fadingTag);
  figure->model->setOpacity(255);
  figure->model->setVisible(true);
  figure->model->hideHeaderView(true);
  show(battleEvent::HpChanged{event.fighter});
}

void BattleView::show(const battleEvent::BuffAdded& event) {
  if (Figure* figure = figureOf(event.fighter)) figure->model->addBuff(event.buffID, event.serial);
}

void BattleView::show(const battleEvent::BuffRemoved& event) {
  if (Figure* figure = figureOf(event.fighter)) figure->model->removeBuff(event.serial);
}

void BattleView::show(const battleEvent::BeamCut& event) {
  if (auto beam = beams_.extract(event.unit)) beam.mapped()->stop();
}

// -- Short effects and sounds

Ref<SkillEffect> BattleView::addEffect(int skillID, EffectKind kind, Node& layer, Point place) {
  Ref<SkillEffect> effect = effects_->take(skillID, kind);
  if (!effect) return {};
  // A reused effect may still be noted as that of an attack or a beam which has ended.
  for (auto& [id, figure] : figures_) {
    if (figure.ownEffect == effect) figure.ownEffect = nullptr;
  }
  std::erase_if(beams_, [&](const auto& beam) { return beam.second == effect; });
  effect->setPosition(place);
  layer.addChild(effect);
  return effect;
}

void BattleView::stopOwnEffect(Figure& figure) {
  if (figure.ownEffect) std::exchange(figure.ownEffect, {})->stop();
}

void BattleView::play(const battleEvent::AttackBegan& event) {
  Figure* figure = figureOf(event.fighter);
  if (figure && event.kind == battleEvent::AttackKind::Energy) {
    figure->model->getHeroAnimation().playEnergyEffect();
  }
  const int level = tables::skill->shakeLevel(event.skillID);
  if (!tables::skillShake->has(level)) return;
  const double before = tables::skill->shakeDelay(event.skillID) / battleConst::frames;
  const float strength = static_cast<float>(tables::skillShake->range(level) / 10);
  stage_->run(speed(timeScale_, sequence(delay(before),
                                         shake(tables::skillShake->time(level) / 1000, strength))),
              shakeTag);
}

void BattleView::play(const battleEvent::SelfEffect& event) {
  Figure* figure = figureOf(event.fighter);
  if (!figure) return;
  Ref<SkillEffect> effect =
      addEffect(event.skillID, EffectKind::Self, figure->model->getBuffLayer(), {});
  if (!effect) return;
  figure->ownEffect = effect;
  effect->flipX(event.fighter->getFlipX());
  effect->playOnce();
}

void BattleView::play(const battleEvent::Beam& event) {
  const Point from = pointOf(event.from), to = pointOf(event.to), way = to - from;
  Ref<SkillEffect> beam =
      addEffect(event.skillID, EffectKind::Unit, *unitLayer_, from + way * 0.5f);
  if (!beam) return;
  const bool isLightning = skillRow(event.skillID).unitEffectType == UnitEffectType::ShanDianLian;
  const float width = beam->getSizeX() > 10 ? beam->getSizeX() - 10 : isLightning ? 170 : 180;
  beam->setScaleX(std::hypot(way.x, way.y) / width);
  beam->setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
  beams_[event.unit] = beam;
  beam->playOnce();
}

void BattleView::play(const battleEvent::AreaEffect& event) {
  if (auto effect = addEffect(event.skillID, EffectKind::Area, *unitLayer_, pointOf(event.at))) {
    effect->flipX(event.mirrored);
    effect->playOnce();
  }
}

void BattleView::play(const battleEvent::HurtEffect& event) {
  Figure* target = figureOf(event.target);
  if (!target) return;
  const Point place = target->model->getHeroAnimation().attackedPoint();
  const bool staysBehind = tables::skill->hurtEffectType(event.skillID) == hurtEffectType::Back;
  Ref<SkillEffect> effect =
      staysBehind
          ? addEffect(event.skillID, EffectKind::Hurt, *unitLayer_, target->way.to + place)
          : addEffect(event.skillID, EffectKind::Hurt, target->model->getBuffLayer(), place);
  if (effect) effect->playOnce();
}

void BattleView::play(const battleEvent::HpFloat& event) {
  Figure* figure = figureOf(event.fighter);
  if (!figure || std::abs(event.amount) < 1) return;
  // In the story fight all damage looks alike.
  const int type = battle_.setup().rules.isStory ? AttackType::None : event.attackType;
  figure->model->playHPDeltas({{event.amount, event.isBaoJi}}, {}, type);
  if (event.amount < 0) figure->model->flash();
}

void BattleView::play(const battleEvent::EnergyFloat& event) {
  if (Figure* figure = figureOf(event.fighter)) figure->model->playEnergyFloat(event.amount);
}

void BattleView::play(const battleEvent::RecoveryFloat& event) {
  if (Figure* figure = figureOf(event.fighter)) {
    figure->model->playReHPMPFloat(std::floor(event.hp), std::floor(event.energy));
  }
}

void BattleView::play(const battleEvent::WordFloat& event) {
  if (Figure* figure = figureOf(event.fighter)) figure->model->playFloatText({event.type});
}

void BattleView::play(const battleEvent::Dropped& event) {
  Figure* figure = figureOf(event.fighter);
  const int mana = event.fighter->record().dropMana;
  if (figure && mana > 0) figure->model->playManaDrop(mana);
}

// Five equal sounds in one tick are played once.
void BattleView::play(const battleEvent::Sound& event) {
  if (isInTable(sounds_, event.file)) return;
  sounds_.push_back(event.file);
  sound().play(std::string(event.file));
}

}  // namespace vyn
