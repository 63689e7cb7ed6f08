#include "base/data/lists.h"
#include "base/tables/battle_config.h"
#include "game/battle/rules/field.h"
#include "game/battle/rules/select_target.h"
#include "names/AttackType.h"
#include "names/UnitEffectType.h"

// How fighters begin their skills, and how what these send out reaches its targets.
namespace vyn {
namespace {

using battleEvent::AttackKind;
using SharedUnit = std::shared_ptr<AttackUnit>;

constexpr double areaHeight = 250;  // where an area lies unless it is put at somebody's feet

// -- Targets

// A bewitched fighter treats its friends as foes.
Fighters targetsOf(Field& field, Fighter& fighter, const SkillRow& skill) {
  const Fighters& friends = fighter.isAttackFriend() ? field.other(fighter) : field.own(fighter);
  return selectTarget(skill.rule, {fighter, friends, field.foes(fighter), field.dice, &skill})
      .targets;
}

// A unit that has left its caster tells friend from foe, even if the caster is bewitched.
TargetQuery queryOfUnit(Field& field, Fighter& caster) {
  return {caster, field.own(caster), field.other(caster), field.dice};
}

Fighters targetsOf(Field& field, MoveUnit& unit) {
  TargetQuery query = queryOfUnit(field, *unit.fighter);
  query.moveUnit = &unit;
  return selectTarget(unit.skill->rule, query).targets;
}

// False when there is nobody left for it.
bool turnToNextTarget(Field& field, AttackUnit& unit) {
  TargetQuery query = queryOfUnit(field, unit.fighter);
  query.attackUnit = &unit;
  const Fighters next = selectTarget(unit.skill.rule, query).targets;
  if (!next.empty()) unit.resetTarget(*next[0]);
  return !next.empty();
}

std::vector<CopiedBuff> buffsToCopy(const SkillRow& skill, const Fighters& targets) {
  std::vector<CopiedBuff> copies;
  if (skill.id != COPY_BUFFS || targets.empty() || targets[0]->isDeath()) return copies;
  for (const std::shared_ptr<Buff>& buff : targets[0]->buffs()) {
    if (buff->row().canCopy) copies.push_back({buff->getTableID(), buff->getLevel()});
  }
  return copies;
}

// -- Making units

void summonFor(Field& field, Fighter& summoner, const SkillRow& skill) {
  constexpr double apart = 70;
  double ahead = skill.summonPos;
  for (int monsterID : skill.summonMonster) {
    const std::vector<FighterRecord>& known = summoner.record().summons;
    auto record = std::ranges::find(known, monsterID, &FighterRecord::tableID);
    if (record == known.end()) continue;
    const Spot at = summoner.position + Spot{ahead * summoner.facing(), 0};
    Fighter& summoned = field.join(*record, summoner.getTeamType(), at);
    summoned.entersFromLeft = summoner.entersFromLeft;
    summoned.summon();
    ahead += apart;
    if (summoned.getSummonType() != summonMonsterType::Monster) continue;
    if (Fighter* earlier = std::exchange(summoner.summonMonster, &summoned)) earlier->setHp(0);
  }
  if (!skill.summonMonster.empty()) updateZorder(field);
}

void drawBeam(Field& field, const AttackUnit& unit, Spot from) {
  if (!unit.skill.hasUnitEffect) return;
  field.tell(
      battleEvent::Beam{unit.id, &unit.fighter, unit.skill.id, from, unit.flight.destination});
}

void sendOut(Field& field, const SharedUnit& unit) {
  const SkillRow& skill = unit->skill;
  const bool flies = skill.speed > 0, isChain = skill.collisionNum > 1;
  if (flies || isChain) {
    unit->isFlying = true;
    field.flyingUnits.push_back(unit);
  }
  if (flies) {
    unit->isShown = skill.hasUnitEffect;
    return unit->movePosition(field.frame);
  }
  field.hitUnits.push_back(unit);
  const int beam = isChain ? UnitEffectType::ShanDianLian : UnitEffectType::ShenMieZhan;
  if (skill.unitEffectType != beam) return;
  drawBeam(field, *unit, unit->flight.start);
  if (!isChain) unit->target->currentUnit = unit->id;
}

void createAttackUnits(Field& field, Fighter& fighter, const SkillRow& skill) {
  const bool keepsTargets = skillRow(skill.father).isFixedTarget && fighter.preUnits.size() > 1;
  Fighters targets;
  if (fighter.manualTargets && !fighter.manualPosition) {
    targets = *fighter.manualTargets;
    if (!keepsTargets) fighter.manualTargets.reset();
  } else {
    targets = targetsOf(field, fighter, skill);
    if (keepsTargets) fighter.manualTargets = targets;
  }
  const std::vector<CopiedBuff> copies = buffsToCopy(skill, targets);
  for (Fighter* target : targets) {
    auto unit = std::make_shared<AttackUnit>(field, fighter, *target, skill, field.frame);
    unit->manualPosition = fighter.manualPosition;
    unit->extraBuffs = copies;
    sendOut(field, unit);
  }
  fighter.manualPosition.reset();
}

void createMoveUnit(Field& field, Fighter& fighter, const SkillRow& skill) {
  MoveUnit& unit = field.moveUnits.emplace_back(field, fighter, skill);
  const bool atFeet = skill.unitEffectType == UnitEffectType::TargetFootPos;
  auto headFor = [&](const Fighter& target) {
    unit.setDesition(target.getX(), atFeet ? target.getY() : areaHeight);
  };

  if (skill.speed == 0 || !skill.rule.is(TargetRule::C, 11)) {
    const Fighters targets = targetsOf(field, unit);
    if (targets.empty()) {
      unit.setDesition({}, areaHeight);
    } else {
      headFor(*targets[0]);
      if (!skill.rule.is(TargetRule::C, 3)) unit.manualTargets = targets;
    }
    unit.extraBuffs = buffsToCopy(skill, targets);
  }

  if (fighter.manualPosition) {
    unit.manualTargets = fighter.manualTargets;
    if (!atFeet) unit.setDesition(fighter.manualPosition->x, areaHeight);
  } else if (fighter.manualTargets) {
    unit.manualTargets = fighter.manualTargets;
    if (!fighter.manualTargets->empty()) headFor(*fighter.manualTargets->front());
  }
  fighter.manualTargets.reset();
  fighter.manualPosition.reset();

  if (skill.speed == 0) {
    unit.flight.arrived = true;
    unit.flight.at = unit.flight.destination;
  }
}

void endSequence(Fighter& fighter) {
  fighter.addMp(fighter.getNextSkill().reMP);
  fighter.setSkillIndex();
  fighter.startAttackTime = {};
  fighter.isSelfEffectDue = false;
  fighter.dropAim();
}

void createUnits(Field& field, Fighter& fighter) {
  const SkillRow& skill = *fighter.preUnits.front().skill;
  if (skill.rule.group == TargetRule::C) {
    createMoveUnit(field, fighter, skill);
  } else {
    createAttackUnits(field, fighter, skill);
  }
  fighter.manualDirection = false;
  summonFor(field, fighter, skill);
  fighter.preUnits.pop_front();
  if (fighter.preUnits.empty()) endSequence(fighter);
}

// -- Skills outside the circle

void beginSpecialAttacks(Field& field, Fighter& fighter) {
  for (Fighter::SpecialSkill& special : fighter.specialSkills) {
    if (special.createCount) continue;
    const SkillRow& skill = *special.skill;
    if (skill.attackIndex > 0) {
      fighter.playAttack(skill.attackIndex);
      fighter.delayLeftInterval(fighter.figure().ticksOfAttack(skill.attackIndex));
      field.tell(battleEvent::AttackBegan{&fighter, skill.id, AttackKind::Special});
    }
    special.createCount = field.frame + skill.pretime;
    if (skill.id == AXE_HELIX) fighter.specialInterval = tables::battleConfig->specialSkillInterval;
  }
}

void createSpecialUnits(Field& field, Fighter& fighter) {
  std::vector<Fighter::SpecialSkill>& queue = fighter.specialSkills;
  for (size_t i = queue.size(); i-- > 0;) {
    if (!queue[i].createCount || *queue[i].createCount > field.frame) continue;
    const SkillRow& skill = *queue[i].skill;
    for (Fighter* target : targetsOf(field, fighter, skill)) {
      field.hitUnits.push_back(
          std::make_shared<AttackUnit>(field, fighter, *target, skill, field.frame));
    }
    summonFor(field, fighter, skill);
    queue.erase(queue.begin() + static_cast<ptrdiff_t>(i));
  }
}

// -- The circle and the energy skill

bool canAttack(Field& field, Fighter& fighter) {
  if (fighter.isDeath() || fighter.isBattleUnable() || fighter.isEscaping) return false;
  if (fighter.isEnergySkill()) return !fighter.isCreatingUnits();
  const int frame = field.frame;
  if (frame < fighter.unableMove.value_or(0) || frame < fighter.walksUntil ||
      frame < fighter.adjustsYUntil || field.spotlight) {
    return false;
  }
  if (std::ranges::none_of(field.other(fighter), &Fighter::isTargetable)) return false;
  const double reach = fighter.getDistance();
  return reach == 0 || std::ranges::any_of(field.foes(fighter), [&](const Fighter* foe) {
           return foe != &fighter && !foe->isDeath() && !foe->isPet() &&
                  foe->distanceTo(fighter) <= reach;
         });
}

void selfSkillEffect(Field& field, Fighter& fighter) {
  if (!fighter.isSelfEffectDue || !fighter.startAttackTime) return;
  const SkillRow& skill = fighter.getNextSkill();
  if (!skill.hasSelfEffect || *fighter.startAttackTime + skill.selfDelay > field.frame) return;
  fighter.isSelfEffectDue = false;
  field.tell(battleEvent::SelfEffect{&fighter, skill.id});
}

// In the spotlight the frames stand still while a skill winds up, so its units don't wait for the
// wind-up again.
void scheduleUnits(Field& field, Fighter& fighter, const SkillRow& skill) {
  const bool hasParts = skill.children.size() > 1;
  const double windUp = hasParts ? skillRow(skill.children[0]).pretime : skill.pretime;
  auto schedule = [&](const SkillRow& part, int count) {
    const double first = field.frame + part.pretime - (field.spotlight ? windUp : 0);
    for (int i = 0; i < count; ++i) fighter.preUnits.push_back({first + i * part.interval, &part});
  };
  if (hasParts) {
    for (int child : skill.children)
      schedule(skillRow(child), std::max(skillRow(child).unitNum, 1));
  } else {
    schedule(skill, skill.unitNum);
  }
  if (!field.spotlight) *fighter.unableMove -= windUp;
}

void beginAttack(Field& field, Fighter& fighter) {
  if (!fighter.startAttackTime) {
    fighter.startAttackTime = field.frame;
    fighter.preUnits.clear();
    fighter.isSelfEffectDue = true;
  }
  fighter.resetLeftInterval();
  const SkillRow& skill = fighter.checkNextSkill();
  if ((skill.type == AttackType::AD && fighter.has(BuffFlag::ExcuteAdCircle)) ||
      (skill.type == AttackType::AP && fighter.has(BuffFlag::ExcuteApCircle))) {
    return;
  }

  const bool isEnergySkill = fighter.isEnergySkill();
  field.tell(battleEvent::AttackBegan{&fighter, skill.id,
                                      isEnergySkill ? AttackKind::Energy : AttackKind::Circle});
  if (isEnergySkill) {
    const double kept = fighter.getAttrByType(AttributeType::D_MP) / DECIMAL_BASE;
    fighter.updateEnergyTo(kept * ENERGY_DECIMAL_BASE);
    if (fighter.isTeamA() || field.rules.isStory) addBlackLayer(field, fighter);
  }
  field.playSound(skill.sound);
  if (fighter.manualTargets && !fighter.manualTargets->empty()) {
    fighter.flipX(fighter.manualTargets->front()->getX() < fighter.getX());
  }
  if (skill.move != 0) fighter.pushMoveStack(skill.moveTime, fighter.facing() * skill.move);
  fighter.playAttack(skill.attackIndex, skill.id == fighter.getEnergySkillID());
  selfSkillEffect(field, fighter);
  scheduleUnits(field, fighter, skill);
  // A skill that sends nothing out must not hold up the circle.
  if (!fighter.isCreatingUnits()) endSequence(fighter);
}

void checkAttack(Field& field, Fighter& fighter) {
  const bool singsOn = std::ranges::any_of(
      fighter.specialSkills, [](auto& special) { return special.skill->id == SOUL_SONG_SKILL; });
  if ((fighter.isDeath() || fighter.isBattleUnable()) && !singsOn) return;

  beginSpecialAttacks(field, fighter);
  if (fighter.leftInterval <= 0 && canAttack(field, fighter)) beginAttack(field, fighter);
  selfSkillEffect(field, fighter);
  createSpecialUnits(field, fighter);
  while (!fighter.isDeath() && fighter.isCreatingUnits() &&
         fighter.preUnits.front().due < field.frame) {
    createUnits(field, fighter);
  }
}

// -- Units on their way

void strikeAllReached(Field& field, MoveUnit& unit, int count) {
  for (Fighter* target : targetsOf(field, unit)) {
    auto strike = std::make_shared<AttackUnit>(field, *unit.fighter, *target, *unit.skill, count);
    strike->extraBuffs = unit.extraBuffs;
    field.hitUnits.push_back(std::move(strike));
  }
}

void land(Field& field, MoveUnit& unit) {
  if (unit.skill->hasAreaEffect) {
    Spot at = unit.flight.destination;
    if (unit.skill->unitEffectType != UnitEffectType::TargetFootPos) at.y = areaHeight;
    field.tell(
        battleEvent::AreaEffect{unit.fighter, unit.skill->id, at, unit.fighter->getX() > at.x});
  }
  strikeAllReached(field, unit, field.frame);
}

void checkMoveUnits(Field& field) {
  for (size_t i = field.moveUnits.size(); i-- > 0;) {
    MoveUnit& unit = field.moveUnits[i];
    if (unit.flight.arrived) {
      land(field, unit);
      field.moveUnits.erase(field.moveUnits.begin() + static_cast<ptrdiff_t>(i));
      continue;
    }
    unit.movePosition(field.frame);
    // What is swept over is struck at once.
    if (unit.skill->rule.is(TargetRule::C, 11)) strikeAllReached(field, unit, 0);
  }
}

void strikeOrBounce(Field& field, const SharedUnit& unit) {
  if (unit->collisionNum <= 1) unit->isFlying = false;
  if (!unit->isApply) {
    if (!isInTable(field.hitUnits, unit)) field.hitUnits.push_back(unit);
    return;
  }
  std::erase(field.hitUnits, unit);
  --unit->collisionNum;
  if (!unit->isFlying || !turnToNextTarget(field, *unit)) return;
  unit->applyCount = field.frame;
  unit->isApply = false;
}

// False when the chain has found nobody to leap to.
bool strikeNextLink(Field& field, AttackUnit& unit) {
  if (unit.collisionNum <= 1) {
    unit.isFlying = false;
  } else {
    --unit.collisionNum;
    if (!turnToNextTarget(field, unit)) {
      unit.collisionNum = 1;
      unit.isFlying = false;
      return false;
    }
  }
  unit.applyCount = field.frame;
  unit.isApply = false;
  if (unit.skill.unitEffectType == UnitEffectType::ShanDianLian && unit.targets.size() > 1) {
    drawBeam(field, unit, unit.targets[unit.targets.size() - 2]->attackedPoint());
  }
  return true;
}

void checkAttackUnits(Field& field) {
  for (size_t i = field.flyingUnits.size(); i-- > 0;) {
    const SharedUnit& unit = field.flyingUnits[i];
    if (unit->skill.speed <= 0) {
      if (unit->getCollisionCount() < field.frame && !strikeNextLink(field, *unit)) break;
    } else if (unit->flight.arrived) {
      strikeOrBounce(field, unit);
    } else {
      unit->movePosition(field.frame);
      if (unit->skill.isResetTarget && unit->target->isDeath()) turnToNextTarget(field, *unit);
    }
  }
  std::erase_if(field.flyingUnits, [](const SharedUnit& unit) { return !unit->isFlying; });
}

}  // namespace

bool checkEnergySkill(Field& field, const Fighter& fighter) {
  if (fighter.hasUseSkill || !fighter.canEnergySkill() || fighter.getDelaySkill() > field.frame ||
      (fighter.isEnergySkill() && fighter.isCreatingUnits()) || fighter.getEnergySkillID() <= 0 ||
      !fighter.mayCast(fighter.energySkill())) {
    return false;
  }
  const bool hasFoes = std::ranges::any_of(field.other(fighter), [](const Fighter* foe) {
    return !foe->isDeath() || foe->has(BuffFlag::Affected);
  });
  const double reach = fighter.energySkillDistance();
  if (!hasFoes || reach <= 0) return hasFoes;
  const Fighter* nearest = minDistanceTarget(fighter, field.foes(fighter));
  return nearest && nearest->distanceTo(fighter) <= reach;
}

void checkSkillCircle(Field& field) {
  field.forEveryone([&](Fighter& fighter) {
    const bool isAuto = field.autoA || !fighter.isTeamA();
    if (isAuto && checkEnergySkill(field, fighter)) fighter.initEnergySkill();
  });
}

void checkAttacks(Field& field) {
  field.forEveryone([&](Fighter& fighter) { checkAttack(field, fighter); });
}

void checkUnits(Field& field) {
  checkMoveUnits(field);
  checkAttackUnits(field);
}

void clearUnits(Field& field) {
  field.hitUnits.clear();
  field.flyingUnits.clear();
  field.moveUnits.clear();
  field.tell(battleEvent::UnitsCleared{});
}

void addBlackLayer(Field& field, Fighter& caster) {
  field.spotlight = caster.energySkill().pretime + (field.rules.isStory ? 1 : 0);
  if (!std::exchange(caster.acttionInBlack, true)) field.tell(battleEvent::SpotlightBegan{&caster});
}

void removeBlackLayer(Field& field) {
  if (!field.spotlight) return;
  field.spotlight.reset();
  field.forEveryone([](Fighter& fighter) { fighter.acttionInBlack = false; });
  field.tell(battleEvent::SpotlightEnded{});
}

}  // namespace vyn
