#pragma once

#include "game/battle/rules/fighter/fighter.h"

// What a skill sends out: strikes at fighters, and things that travel to a place.
namespace vyn {

// The path of a missile: at constant speed, accelerating, or in an arc.
class Flight {
 public:
  Flight(const SkillRow& skill, int startCount) : skill_(&skill), startCount_(startCount) {}

  // Begins a new leg. passed() still counts from the first.
  void aim(Spot from, Spot to);

  Spot start, destination, at;
  double speed = 0;     // sideways, at the start
  double rotation = 0;  // in degrees, clockwise
  bool arrived = false;

  Spot way() const { return destination - start; }
  int direction() const { return way().x < 0 ? -1 : 1; }
  double passed(int frame) const { return frame - startCount_; }
  // Throws when the skill's accelerations don't fit their times.
  double speedX(int frame) const;
  double arcSpeedY(int frame) const;
  // One step; it arrives when `goal` is within it.
  void advance(int frame, double speedY, Spot goal);

 private:
  const SkillRow* skill_;
  int startCount_;
};

// A buff that a skill copies from a fighter to its own target.
struct CopiedBuff {
  int id, level;
};

// One strike of a skill on one fighter. A chain or a bounce goes on to others.
class AttackUnit {
 public:
  AttackUnit(Field& field, Fighter& fighter, Fighter& target, const SkillRow& skill, int count);

  const int id;
  Fighter& fighter;
  const SkillRow& skill;
  Fighter* target;
  Fighters targets;  // all that it was aimed at so far
  std::optional<Spot> manualPosition;
  std::vector<CopiedBuff> extraBuffs;

  Flight flight;
  int collisionNum;       // strikes left
  double applyCount = 0;  // the frame after which it strikes
  bool isApply = false;   // it has struck
  bool isFlying = false;  // it is among the flying units
  bool isShown = false;   // as a missile

  void resetTarget(Fighter& next);
  void movePosition(int frame);
  // The frame after which a chain that doesn't fly strikes again.
  double getCollisionCount() const;

  struct Result {
    bool isShanBi = false, isBaoJi = false;  // dodged, critical
    double harm = 0, cure = 0, xixue = 0, mp = 0;
  };
  // Rolls and calculates the hit, before shields and immortality.
  Result calculate();

  bool hasBuff() const { return !skill.buffs.empty() && skill.buffs[0] > 0; }
  struct BuffInfo {
    bool isBuffHit;
    std::vector<Buff> buffs;
  };
  // Rolls the skill's buffs for its present target.
  BuffInfo getBuffInfo();
  std::vector<Buff> getExtraBuffs() const;

 private:
  void init(Spot from);
  double attachedHarm() const;
  double speedY(int frame) const;
  void strike(Result& result);
  void saveAndRelease(Result& result);
  Buff makeBuff(int buffID, int level, bool isHit) const;

  Field& field_;
  const int startCount_, skillLv_;
  double basicHarm_ = 0;
};

// What a skill sends over an area or along a path. It does no damage itself: wherever it is, the
// skill's rule finds the fighters who are struck.
class MoveUnit {
 public:
  MoveUnit(Field& field, Fighter& fighter, const SkillRow& skill);

  int id;
  Fighter* fighter;
  const SkillRow* skill;
  Flight flight;
  std::optional<Fighters> manualTargets;
  Fighters targets;  // whom it has swept over
  std::vector<CopiedBuff> extraBuffs;

  // A coordinate that isn't given stays as it is.
  void setDesition(std::optional<double> x, std::optional<double> y);
  void movePosition(int frame);
  double getX() const { return isOnItsWay_ ? flight.at.x : flight.destination.x; }

 private:
  bool travels_;     // in the story fight, only visible units do
  bool isOnItsWay_;  // else it counts as being at its destination
};

}  // namespace vyn
