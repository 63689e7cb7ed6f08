#pragma once

#include "engine/core/random.h"
#include "game/battle/rules/units.h"

// Whom a skill hits. Its row names one of 58 rules: those of group A look at the user's own side,
// B at the other, AB at both in turn, D at both together, and C serve the units of areas and paths.
namespace vyn {

struct TargetQuery {
  Fighter& user;
  const Fighters& own;
  const Fighters& other;
  engine::Dice& dice;
  // At most one of these is set: what the targets are for. With none, reach and scope are those of
  // the user's next skill; a unit has neither.
  const SkillRow* skill = nullptr;
  AttackUnit* attackUnit = nullptr;
  MoveUnit* moveUnit = nullptr;
};

struct Selection {
  Fighters targets;
  Fighters second;  // what a rule of group AB finds on the other side
};

// Nobody for a rule that doesn't exist.
Selection selectTarget(TargetRule rule, const TargetQuery& query);
bool isTargetRule(TargetRule rule);

// The nearest of a list who can be aimed at, other than the fighter itself.
Fighter* minDistanceTarget(const Fighter& fighter, const Fighters& list);

}  // namespace vyn
