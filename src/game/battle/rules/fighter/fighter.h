#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>

#include "base/names/constants.h"
#include "game/battle/rules/battle_events.h"
#include "game/battle/rules/fighter/buff.h"
#include "game/battle/rules/fighter/fighter_record.h"
#include "names/TeamType.h"
#include "names/summonMonsterType.h"

namespace vyn {

struct Field;
using Fighters = std::vector<Fighter*>;

// A hero, a pet, a monster or somebody summoned, while it fights: its place, life, energy, buffs
// and the skills that it plays in turn.
//
// A Battle exposes its fighters as const, and reading a const fighter changes nothing in the fight.
// What isn't const is for the rules.
class Fighter {
 public:
  Fighter(Field& field, int id, FighterRecord record, int teamType);
  Fighter(const Fighter&) = delete;

  // -- Who it is

  int id() const { return id_; }  // counted from 1 through the whole battle
  std::string fighterIndex;       // its key in the report: "A|3"
  const FighterRecord& record() const { return record_; }
  int getTableID() const { return record_.tableID; }
  int getModelID() const { return record_.modelID; }
  int getLevel() const { return record_.level; }
  int getTeamType() const { return teamType_; }
  bool isTeamA() const { return teamType_ == TeamType::A; }
  int getSummonType() const { return record_.summonType; }
  bool isHero() const { return getSummonType() == summonMonsterType::None; }  // or a wave's monster
  bool isPet() const { return getSummonType() == summonMonsterType::Pet; }
  bool isBoss() const { return record_.isBoss; }
  bool isMainRole() const { return record_.isMainRole; }
  const FigureRow& figure() const { return figure_; }

  // -- Its place and what it is doing

  Spot position;
  double getX() const { return position.x; }
  double getY() const { return position.y; }
  bool getFlipX() const { return flipped_; }  // it faces left
  void flipX(bool flipped) { flipped_ = flipped; }
  int facing() const { return flipped_ ? -1 : 1; }
  double distanceTo(const Fighter& other) const { return std::abs(getX() - other.getX()); }
  Spot attackPoint(const SkillRow& skill) const;  // where the skill leaves it
  Spot attackedPoint() const;                     // where it is hit
  Pose pose() const { return pose_; }
  bool acttionInBlack = false;  // it goes on in the spotlight

  // -- Life

  double getHp() const { return hp_; }
  double getHpLimit() const { return hpLimit_; }  // rises and falls with buffs; hp doesn't
  double hpRatio() const { return shareOf(hp_, hpLimit_); }
  bool isDeath() const { return hp_ <= 0; }
  bool canReborn() const { return has(BuffFlag::Revives); }
  bool hasReborned() const { return hasReborn_; }
  bool isDefeated() const { return isDeath() && !canReborn(); }
  // Not below the floor that a mode has set.
  void updateHp(double hp);
  // A fighter with more than the limit, since a buff has ended, keeps it.
  void heal(double amount) { updateHp(std::max(hp_, std::min(hpLimit_, hp_ + amount))); }
  void setHp(double hp) { hp_ = hp; }  // without a floor, and without an event
  void setMinHpValue(double share) { minHpShare_ = share; }
  // Rises when its time has come, or at once.
  void revive();
  void forceReborn();
  std::optional<double> reviveCount;  // it rises after this frame
  bool hasFallen = false;             // it is dead for good, and its death was handled

  // -- What it has done

  double harms = 0, bearHarms = 0;  // damage done, and damage taken
  double hurtHp = 0;                // lost since they were last added up
  int killCount = 0;                // of heroes and monsters, not of the fighters they summon
  int dieCount = -1;                // the tick of the wave at which it last fell
  const Fighter* killer = nullptr;

  // -- Energy

  double getEnergy() const { return energy_; }
  void updateEnergyTo(double energy);
  void addMp(double amount) { updateEnergyTo(energy_ + amount); }
  void updateMP(double hpLost);
  double getDmpRate() const;
  void checkReHpMp();  // what it regains after a wave

  // -- Attributes, with its buffs

  double getAttrByType(int type) const { return attributes_.at(static_cast<size_t>(type)); }
  double getAD() const { return attributes_[AttributeType::AD]; }
  double getAP() const { return attributes_[AttributeType::AP]; }
  double getHuJia() const { return attributes_[AttributeType::HUJIA]; }
  double getDHuJia() const { return attributes_[AttributeType::D_HUJIA]; }
  double getMoKang() const { return attributes_[AttributeType::MOKANG]; }
  double getDMoKang() const { return attributes_[AttributeType::D_MOKANG]; }
  double getAddCure() const { return attributes_[AttributeType::ADD_CURE] / PERCENT_BASE; }
  double getCurrentSpeed() const { return attributes_[AttributeType::SPEED]; }
  double getBasicSpeed() const { return record_.speed; }
  double getCurrentAckSpeed() const;
  // What a skill's attachAttr means by its digit: 1 is the hit points that it has lost.
  double getAttachAttr(int kind) const { return kind == 1 ? hpLimit_ - hp_ : 0; }

  // -- States

  bool has(unsigned buffFlag) const { return (flags_ & buffFlag) != 0; }
  bool isMoveUnable() const { return has(BuffFlag::MoveUnable); }
  bool isAdUnable() const { return has(BuffFlag::AdUnable); }
  bool isApUnable() const { return has(BuffFlag::ApUnable); }
  bool isBattleUnable() const { return isAdUnable() && isApUnable(); }
  bool isAttackFriend() const { return has(BuffFlag::AttackFriend); }
  bool isAdBreakImmortal() const { return has(BuffFlag::AdBreakImmortal); }
  bool isBuffMove() const { return has(BuffFlag::Moves); }
  bool isPause() const { return has(BuffFlag::Pause); }
  bool isAffected() const { return has(BuffFlag::Affected) || isPet(); }  // nobody can aim at it
  bool isTargetable() const { return !isDeath() && !isAffected(); }
  bool isImmortal(int attackType) const;
  // Set by challenges.
  bool isImmortal_ = false, isADImmortal_ = false, isAPImmortal_ = false, isLeader_ = false;

  // -- Buffs, in the order in which they were applied

  const std::vector<std::shared_ptr<Buff>>& buffs() const { return buffs_; }
  const Buff* showDHarmbuff() const { return showDHarmbuff_.get(); }  // the shield that is shown
  const Buff* getBuffByID(int buffID) const;
  bool isHasBuffByID(int buffID) const { return getBuffByID(buffID) != nullptr; }
  int getBuffNumByID(int buffID) const;
  bool isHasBuffByType(int buffType) const;  // one that isn't permanent and has time left
  void addBuff(Buff buff);
  void removeBuffByID(int buffID);
  void cleanAllBuffs();
  void updateBuffEffect();  // ends those whose time is over or whose shield is used up
  void updateBuffState();
  struct Absorbed {
    double left, restored;
  };
  Absorbed getDHarmBuff(double harm, int attackType) { return absorb(harm, attackType, false); }
  double getLastDHarmBuff(double harm, int attackType) {
    return absorb(harm, attackType, true).left;
  }
  // One step of damage and healing over time. Returns the caster of the first damaging buff.
  Fighter* applyBuffHarm();
  Spot buffDisplacement() const;     // in this frame
  std::optional<Spot> initPosition;  // before a buff moved it

  // -- Skills. Getting the next one draws a random variant, so that isn't const.

  std::optional<int> getSkillLvByID(int skillID) const { return record_.getSkillLvByID(skillID); }
  bool hasSkill(int skillID) const { return getSkillLvByID(skillID).value_or(0) > 0; }
  const SkillRow& energySkill() const { return energySkill_; }
  int getEnergySkillID() const { return energySkill_.id; }
  int manualType() const { return energySkill_.manualType; }
  double energySkillDistance() const { return limited(energySkill_.distance); }
  bool canEnergySkill() const { return !isDeath() && energy_ >= ENERGY_DECIMAL_BASE; }
  double getDelaySkill() const { return record_.delaySkill + formationDelay_; }
  bool isEnergySkill() const { return isEnergySkill_; }  // its next attack, or the one under way
  // False when that was so already.
  bool initEnergySkill();
  bool hasUseSkill = false;  // in the story fight: the player has fired it

  bool canUseSkill(const SkillRow& skill) const { return hasSkill(skill.id) && mayCast(skill); }
  bool mayCast(const SkillRow& skill) const;  // no buff forbids its kind
  const SkillRow& getNextSkill();
  // Steps over what a buff forbids.
  const SkillRow& checkNextSkill();
  double getDistance();  // that the next skill reaches; 0 for anywhere
  double getScope() { return getNextSkill().scope; }
  void limitDistance(double max) { maxDistance_ = max; }
  void playNext(int skillID) { startCircle_.push_front(&skillRow(skillID)); }
  void setSkillIndex();  // after an attack
  void skillIsBreak();   // the attack is broken off, and counts as played

  // The attack under way.
  struct PendingUnit {
    double due;
    const SkillRow* skill;
  };
  std::deque<PendingUnit> preUnits;
  bool isCreatingUnits() const { return !preUnits.empty(); }
  int rootSkillID() const { return preUnits.empty() ? 0 : preUnits.front().skill->father; }
  std::optional<int> startAttackTime;
  bool isSelfEffectDue = false;
  int currentUnit = 0;  // the beam that is drawn on it
  std::optional<Fighters> manualTargets;
  std::optional<Spot> manualPosition;
  bool manualDirection = false;
  void dropAim();  // it holds for one skill

  // Skills outside the circle.
  struct SpecialSkill {
    const SkillRow* skill;
    Fighter* buffTarget;
    std::optional<double> createCount;  // set when it has begun
  };
  std::vector<SpecialSkill> specialSkills;
  void queueSpecialSkill(int skillID, Fighter* buffTarget = nullptr);

  // Damage done and life drained that are stored for a later skill, by its id.
  std::map<int, double> harmSaveSkills, xixueSaveSkills;
  // The targets that rule B24 has chosen for it already, by skill or unit.
  std::map<int, Fighters> alreadyTargeted;
  Fighter* summonMonster = nullptr;  // it has one of the kind Monster at a time

  // -- The time until its next attack

  double leftInterval = 0, specialInterval = 0;
  void resetLeftInterval() { leftInterval = record_.interval; }
  void updateLeftInterval();
  void delayLeftInterval(double ticks);
  void setBreakInterval();

  // -- Animations. They hold it until the frame `unableMove`.

  std::optional<double> unableMove;
  void walk();
  void playAttack(int index, bool isEnergySkill = false);
  void attacked();
  void summon();
  void resumeIdle();
  void setPose(Pose pose, int ticks = 0, int attackIndex = 0);
  void advancePose();  // by a tick

  // -- Moving

  int walksUntil = 0, adjustsYUntil = 0;  // frames
  double adjustYSpeed = 0;
  bool buffMove = false, isEscaping = false;
  enum class Entry { Walking, Rushing, Landing, Done };  // the middle two with an entrance skill
  Entry entry = Entry::Walking;
  bool entersFromLeft;
  void setFormationDelay(double delay, double walkDistance = 100);
  bool isWalked2Position() const;
  // One step for each tick; of two pushes the stronger counts.
  void pushMoveStack(double ticks, double distance);
  bool isSkillMove() const { return !moveStack.empty(); }
  std::deque<double> moveStack;

  // Resets everything for a new wave but its place, life, energy and what it has done.
  void init();

 private:
  void refreshAttributes();
  void endBuff(std::shared_ptr<Buff> buff);
  void dropBuff(const std::shared_ptr<Buff>& buff);
  Absorbed absorb(double harm, int attackType, bool lastStand);

  const SkillRow& getCurrentSkill();
  const SkillRow& variantOf(const SkillRow& skill);
  bool isLocked(int skillID) const { return !getSkillLvByID(skillID); }
  void skipToKind(bool physical);
  double limited(double distance) const { return std::min(distance, maxDistance_); }

  Field& field_;
  const int id_;
  const FighterRecord record_;
  const int teamType_;
  const FigureRow& figure_;
  const SkillRow& energySkill_;

  bool flipped_;
  Pose pose_ = Pose::Idle;
  int poseTicks_ = 0;  // left of one that is played once
  bool posesForEnergySkill_ = false;

  double hp_ = 0, hpLimit_ = 0, minHpShare_ = 0, energy_;
  bool hasReborn_;
  decltype(FighterRecord::attributes) attributes_{};
  unsigned flags_ = 0;
  std::vector<std::shared_ptr<Buff>> buffs_;
  std::shared_ptr<Buff> showDHarmbuff_;

  std::vector<const SkillRow*> circle_;
  std::deque<const SkillRow*> startCircle_;
  size_t skillIndex_ = 0;
  bool isEnergySkill_ = false;
  double formationDelay_ = 0, formationWalk2Position_ = 100;
  double maxDistance_ = std::numeric_limits<double>::max();
};

}  // namespace vyn
