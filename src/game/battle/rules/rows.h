#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/battle/rules/battle_const.h"

// What the rules need from the skill, buff and model tables in every tick, each row read once into
// a plain record. A missing row has the tables' defaults.
namespace vyn {

// A skill's way of choosing its targets, such as "B7": a group and a number.
struct TargetRule {
  enum Group { None, A, B, AB, C, D };
  Group group = None;
  int number = 0;

  static TargetRule named(std::string_view name);
  bool is(Group other, int otherNumber) const { return group == other && number == otherNumber; }
};

// The members are named like the skill table's columns, and explained there.
struct SkillRow {
  int id = 0, father = 0;
  int type = 0, skillType = 0, manualType = 0;
  TargetRule rule;
  double pretime = 0, interval = 0, timeout = 0, selfDelay = 0;
  double distance = 0, scope = 0;
  int unitNum = 0, attackIndex = 0;
  bool beMiss = false, isFixedTarget = false, ignoreDefence = false, forceBreak = false;

  double ad = 0, adStep = 0, ap = 0, apStep = 0, init = 0, step = 0;
  double mp = 0, mpStep = 0, reMP = 0, xixue = 0;
  int harmSaveSkill = 0, xixueSaveSkill = 0;
  std::string attachAttr;
  double attrToHarm = 0, attachStep = 0;
  std::vector<double> attachLimit;
  std::vector<int> buffs;

  double speed = 0, y = 0;
  int yx = 0, unitEffectType = 0;
  std::vector<double> aTime, accelerate;
  bool isRotate = false, isResetToXY = false, isResetTarget = false;
  int collisionNum = 0;
  double collisionTimeout = 0, collisionWeaken = 1;
  double hitMove = 0, hitMoveTime = 0, move = 0, moveTime = 0;
  double enterSpeed = 0, enterDuration = 0, enterDelayDuration = 0;

  std::vector<int> children, randomOrb, summonMonster;
  int orb = 0, buffOrb = 0, buffOrbSkill = 0;
  double summonPos = 0;  // how far before the caster

  bool hasSelfEffect = false, hasUnitEffect = false, hasAreaEffect = false, hasHurtEffect = false;
  std::string sound, hitSound;
};
const SkillRow& skillRow(int id);

// What a buff does to the state of its bearer. A fighter has the flags of all its buffs.
struct BuffFlag {
  enum : unsigned {
    MoveUnable = 1 << 0,
    AdUnable = 1 << 1,
    ApUnable = 1 << 2,
    ExcuteAdCircle = 1 << 3,  // a turn with a skill that it can't use is skipped
    ExcuteApCircle = 1 << 4,
    AttackFriend = 1 << 5,
    AdBreakImmortal = 1 << 6,
    Moves = 1 << 7,
    AdImmortal = 1 << 8,
    ApImmortal = 1 << 9,
    Affected = 1 << 10,
    Pause = 1 << 11,
    Revives = 1 << 12,
  };
};

// The members are named like the buff table's columns, and explained there.
struct BuffRow {
  int id = 0, type = 0, removeSkill = 0;
  unsigned flags = 0;
  bool canMiss = true, isCover = true, canCopy = false;
  double time = 0, timeStep = 0;
  int attr = 0;
  double init = 0, step = 0;
  bool isRate = false;
  double baseHarm = 0, stepBase = 0, ap = 0, dmpRateInit = 0, dmpRateStep = 0;
  double dHarm = 0, stepHarm = 0, harmToHP = 0;
  int dHarmType = 0;
  bool isDHarmLast = false;
  int yx = 0;
  Spot way;
};
const BuffRow& buffRow(int id);

// The measures of a model that faces right, at its scale, and the ticks that its animations last.
struct FigureRow {
  double width = 0;
  Spot attackedPoint;
  std::vector<Spot> attackPoints;
  std::vector<int> attackTicks;
  int hurtTicks = 0, summonTicks = 0;
  std::string deathSound;

  static constexpr int usualTicks = 30;  // of an animation whose length is unknown
  bool hasAttack(int index) const;       // a model without points is taken to have all
  int ticksOfAttack(int index) const;
};
const FigureRow& figureRow(int modelID);

}  // namespace vyn
