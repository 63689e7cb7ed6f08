#pragma once

#include "base/vyn.h"

namespace vyn {

// What heroes and pets share: a row of the hero table, and how far this one has come in stars,
// level and colour. What a row doesn't have answers 0, "" or an empty list.
class Unit : public Object {
 public:
  virtual bool isPet() const { return false; }
  bool isCollected() const { return isCollected_; }  // somebody owns it

  int64_t getPlayerID() const { return playerID_; }  // 0 without an owner
  void setPlayerID(int64_t id) { playerID_ = id; }
  int getTableID() const { return tableID_; }
  // Shows it as another form of itself, such as the awakened one. Nothing else changes.
  void setTableID(int id) { tableID_ = id; }

  int getStar() const { return star_; }
  int getLevel() const { return level_; }
  int64_t getExp() const { return exp_; }  // since the first level
  int getColor() const { return color_; }  // of EquipQuality

  // -- From its row

  const std::string& getName() const;
  const std::vector<std::string>& getSearchName() const;
  const std::vector<int>& getModelIDs() const;
  const std::string& className() const;  // of who fights for it; throws without one
  bool isShow() const;                   // in the lists of what can be collected
  int enterSkill() const;                // played when it enters a fight
  double enterDuration() const, enterSpeed() const, enterDelayDuration() const;

  // -- How it looks

  virtual int getModelID() const = 0;
  double getScale() const;
  const std::string& getAvatar(int kind = 1) const;  // 1 or 2

  // What frames and badges tell of it. Pets have none of this.
  virtual int getElementType() const { return 0; }            // of ElementType
  virtual bool isActiveSP() const { return false; }           // wears the core that was made for it
  virtual int getInscriptionKuangLevel() const { return 0; }  // 1 to 3 from three inscriptions on
  virtual bool isAwakeTwice() const { return false; }

  // -- Awakening: the awakened form has a row of its own

  bool isAwaken() const { return beforeAwakenID() > 0; }
  bool isCanAwaken() const;
  int beforeAwakenID() const;
  int afterAwakenID() const;
  int getFirstTableID() const { return isAwaken() ? beforeAwakenID() : tableID_; }
  // One of the things that it wears at its colour is the one that awakens it.
  bool isInAwakingPeriod() const;
  bool isHaveAwakenItem() const;
  bool isLastColorHasAwakeItem() const;

  // Whether it could wear this item now.
  bool getItemHeroHasNotEquip(int itemID) const;

  // -- Pieces: enough of them call it, or add a star

  int getSuiPianID() const;
  int64_t getSuiPian() const;  // that the player has

  // -- Experience. No level rises above the cap.

  void setExp(int64_t total, int levelCap);
  void addExp(int64_t gained, int levelCap) { setExp(exp_ + gained, levelCap); }

  // -- Skills, by SKILL_INDEX

  // Counts the levels that the slot has before it is first trained: the server and the player see
  // less by SKILL_EXTRA. 0 for a skill that isn't open yet.
  int getSkillLevel(int skill) const;

 protected:
  virtual bool isSkillOpen(int skill) const;
  virtual int skillExtra(int skill) const = 0;
  virtual int64_t totalExp(int level) const = 0;  // at which a level ends
  void readSkills(const Value& levels, int count);
  Value writtenSkills() const;
  // The first numbers of a record's list; 0 for those that it lacks.
  static std::vector<int> firstOf(const Value& list, size_t count);

  int64_t playerID_ = 0;
  int tableID_ = 0, star_ = 0, level_ = 1, color_ = 1;
  int64_t exp_ = 0;
  bool isCollected_ = false;
  std::vector<int> skillLev_;
  std::vector<int> equips_;         // by slot: 0 empty, else it wears what its colour asks for
  std::vector<int> fumo_;           // by slot: points of enchanting
  std::vector<int> practice_attr_;  // strength, wisdom, agility
};

}  // namespace vyn
