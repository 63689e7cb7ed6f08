#pragma once

#include <algorithm>
#include <optional>

#include "game/battle/rules/rows.h"

namespace vyn {

class Fighter;

// An effect of a skill on one fighter: a row of the buff table, at a level, since a frame.
class Buff {
 public:
  Buff(int tableID, int start, int level, int skillID, Fighter* fighter, Fighter* target);

  const BuffRow& row() const { return *row_; }
  int getTableID() const { return row_->id; }
  int getSkillID() const { return skillID_; }
  int getLevel() const { return level_; }
  bool has(unsigned buffFlag) const { return (row_->flags & buffFlag) != 0; }

  Fighter* fighter;  // who cast it; may be null
  Fighter* target;   // who bears it
  int serial = 0;    // given when it is applied

  // -- Time. It covers its first frame and its last.
  int getStartTime() const { return startCount_; }
  void restart(int frame) { startCount_ = frame; }
  double getTime() const { return row_->time + level_ * row_->timeStep; }
  bool isOver(int frame) const { return startCount_ + getTime() < frame; }
  bool isYongJiu() const { return isYongJiu_; }  // it is permanent
  void setYongJiu() { isYongJiu_ = true; }
  bool showEffect() const { return showEffect_; }  // applied by a hit; only such buffs time out
  void setShowEffect() { showEffect_ = true; }

  bool isHit() const { return isHit_ || !row_->canMiss; }  // it has taken hold
  void setIsHit(bool hit) { isHit_ = hit; }

  // -- Amounts
  double getAttr() const { return row_->init + level_ * row_->step; }  // a share if row().isRate
  double getDmpRate() const { return row_->dmpRateInit + level_ * row_->dmpRateStep; }
  double getBaseHarm() const { return row_->baseHarm + level_ * row_->stepBase; }
  double getHarm() const;  // or the healing, per step

  // -- As a shield
  double totalDHarm() const { return std::max(row_->dHarm + level_ * row_->stepHarm, 0.0); }
  double getDHarm() const { return dHarm_; }  // what is left of it
  bool isUsedUp() const { return totalDHarm() > 0 && dHarm_ <= 0; }
  // Absorbs a hit, and returns the damage that gets through.
  double setDHarm(double harm);

  // -- Moving its bearer, in the direction that the caster faced
  void setDirection(bool flipped) { direction_ = flipped ? -1 : 1; }
  int getDirection() const { return direction_; }
  // Sets the place where the movement ends.
  void resetYXChange(std::optional<double> x, std::optional<double> y = {});
  double getMoveByX(int frame) const;
  double getMoveByY(int frame) const;

  // Lets the caster play the skill that goes with the buff's end.
  void playRemoveSkill() const;

 private:
  const BuffRow* row_;
  int startCount_, level_, skillID_;
  int direction_ = 1;
  bool isHit_ = false, isYongJiu_ = false, showEffect_ = false;
  double dHarm_;
  Spot way_;
};

}  // namespace vyn
