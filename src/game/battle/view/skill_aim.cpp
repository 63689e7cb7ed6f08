#include "game/battle/view/skill_aim.h"

#include <cmath>
#include <numbers>

#include "base/tables/battle_config.h"
#include "names/AttackType.h"
#include "names/ManualType.h"

namespace vyn {
namespace {

using Crowd = std::vector<const Fighter*>;

Crowd aimedSide(const Battle& battle, const Fighter& caster) {
  const bool heals = caster.energySkill().type == AttackType::CURE;
  Crowd side = battle.team(heals == caster.isTeamA() ? TeamType::A : TeamType::B);
  std::erase_if(side, [](const Fighter* fighter) { return fighter->isDeath(); });
  return side;
}

// Those who bear the moon's mark, or else the one nearest to the caster.
Crowd moonlit(const Crowd& candidates, const Fighter& caster) {
  constexpr int moonMark = 10010055;
  Crowd marked = candidates;
  std::erase_if(marked, [](const Fighter* fighter) { return !fighter->isHasBuffByID(moonMark); });
  if (!marked.empty() || candidates.empty()) return marked;
  return {std::ranges::min(candidates, {}, [&](auto* other) { return other->distanceTo(caster); })};
}

// The nearest in x, unless another that is near enough in x is nearer in y.
const Fighter* underFinger(Crowd candidates, Spot finger) {
  if (candidates.empty()) return nullptr;
  auto across = [&](const Fighter* fighter) { return std::abs(fighter->getX() - finger.x); };
  auto along = [&](const Fighter* fighter) { return std::abs(fighter->getY() - finger.y); };
  std::ranges::stable_sort(candidates, {}, across);
  const Fighter* choice = candidates[0];
  for (const Fighter* other : candidates) {
    if (across(other) >= tables::battleConfig->manualSelectWidth) break;
    if (along(other) < along(choice)) choice = other;
  }
  return choice;
}

void aimAtArea(Aim& aim, const Battle& battle, const Fighter& caster, Spot finger) {
  const double half = caster.energySkill().scope / 2, stage = battle.setup().rules.stage.x;
  const double reach = caster.energySkillDistance() > 0 ? caster.energySkillDistance() : stage;
  const double x = *aim.faceLeft ? std::max({finger.x, caster.getX() - reach, half})
                                 : std::min({finger.x, caster.getX() + reach, stage - half});
  aim.position = Spot{x, finger.y};
  aim.targets.emplace();
  for (const Fighter* fighter : aimedSide(battle, caster)) {
    if (std::abs(fighter->getX() - x) < half && !fighter->isPet()) {
      aim.targets->push_back(fighter->id());
    }
  }
}

}  // namespace

Aim aimAt(const Battle& battle, const Fighter& caster, Spot finger) {
  Aim aim;
  aim.isDirection = caster.manualType() == ManualType::Direction;
  aim.faceLeft = aim.isDirection ? finger.x < caster.getX() : finger.x <= caster.getX();
  if (caster.manualType() == ManualType::Area) {
    aimAtArea(aim, battle, caster, finger);
  } else if (!aim.isDirection) {
    Crowd candidates = aimedSide(battle, caster);
    std::erase_if(candidates, [](const Fighter* fighter) { return fighter->isAffected(); });
    if (battle.setup().rules.isStory) {
      std::erase_if(candidates, [](auto* other) { return other->getTableID() != monsterOrrick; });
    }
    if (caster.manualType() == ManualType::MoonLight) candidates = moonlit(candidates, caster);
    if (const Fighter* target = underFinger(candidates, finger)) aim.targets = {target->id()};
  }
  return aim;
}

SkillAim::SkillAim(const Battle& battle, BattleView& view) : battle_(battle), view_(view) {
  setName("aim");
  circle_ = addMark("circle", "images/battle_manual_2_1.png");
  line_ = addMark("line", "images/battle_manual_1_1.png");
  arrow_ = addMark("arrow", "images/battle_manual_3_1.png");
  casterMark_ = addMark("caster", "images/battle_manual_1_2.png");
  targetMark_ = addMark("target", "images/battle_manual_1_3.png");
  hideMarks();
  view.playerLayer().addChild(this);
}

Sprite& SkillAim::addMark(const char* name, const char* picture) {
  Sprite& mark = add(make<Sprite>(picture));
  mark.setName(name);
  mark.setAnchor(0.5f, 0.5f);
  return mark;
}

void SkillAim::hideMarks() {
  for (const Ref<Node>& mark : children()) mark->setVisible(false);
}

void SkillAim::manulTargetBegin(const Fighter& caster, Point finger) {
  caster_ = &caster;
  start_ = finger;
  aim_ = {};
  view_.modelOf(caster)->playDuskEffect(true);
  view_.pauseAndDuskAllEffectAllRole({caster_});
}

void SkillAim::manualTarget(Point finger) {
  constexpr float minDrag = 10;
  if (std::abs(finger.x - start_.x) <= minDrag && std::abs(finger.y - start_.y) <= minDrag) {
    return;
  }
  const Point onField = fromWorld(finger);
  aim_ = aimAt(battle_, *caster_, {onField.x, onField.y});
  Crowd lit{caster_};
  for (int id : aim_.targets.value_or(std::vector<int>())) lit.push_back(battle_.fighter(id));
  view_.pauseAndDuskAllEffectAllRole(lit);
  view_.modelOf(*caster_)->flipX(*aim_.faceLeft);

  hideMarks();
  casterMark_->setPosition(pointOf(caster_->position));
  if (aim_.isDirection) {
    showArrow(*aim_.faceLeft);
  } else if (aim_.position) {
    showCircle(*aim_.position);
  } else if (aim_.targets) {
    showLine(*lit.back());
  }
}

Aim SkillAim::manulTargetEnd() {
  hideMarks();
  view_.modelOf(*std::exchange(caster_, nullptr))->playDuskEffect(false);
  view_.removeDusk();
  return aim_;
}

void SkillAim::showLine(const Fighter& target) {
  constexpr float overlap = 30;
  const Point from = casterMark_->position(), to = pointOf(target.position), way = to - from;
  const float marks = (casterMark_->contentSize().width + targetMark_->contentSize().width) / 2;
  const float length = std::max(std::hypot(way.x, way.y) - marks + overlap, 0.f);
  targetMark_->setPosition(to);
  line_->setPosition(from + way * 0.5f);
  line_->setScaleX(length / line_->contentSize().width);
  line_->setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
  for (const Ref<Sprite>& mark : {line_, casterMark_, targetMark_}) mark->setVisible(true);
}

void SkillAim::showCircle(Spot middle) {
  circle_->setScale(static_cast<float>(caster_->energySkill().scope) /
                    circle_->contentSize().width);
  circle_->setPosition(pointOf(middle));
  circle_->setVisible(true);
}

void SkillAim::showArrow(bool toTheLeft) {
  constexpr float inset = 15;
  const float away = (arrow_->contentSize().width + casterMark_->contentSize().width) / 2 - inset;
  arrow_->setFlippedX(toTheLeft);
  arrow_->setPosition(casterMark_->position() + Point{toTheLeft ? -away : away, 0});
  arrow_->setVisible(true);
  casterMark_->setVisible(true);
}

}  // namespace vyn
