#pragma once

#include <map>
#include <optional>

#include "base/vyn.h"

namespace vyn {

class AttrValues;
class Done;
class Item;

// Element equipment: the pieces' own ids, and at the same places their levels.
struct ElementEquips {
  std::vector<int> ids, levels;
};

// The suits of spirit equipment that count.
struct SpiritSuits {
  std::vector<int> twoPiece;  // of which two pieces or more are worn
  int fourPiece = 0;
};

// What heroes and pets share: a row of the hero table, and how far this one has come in stars,
// level, colour, skills and equipment. Fights, pickers and icons take either.
//
// Slots count from 1. Attribute types are members of AttributeType. Getters return 0, "" or an
// empty list for anything that the row lacks.
class Unit : public Object {
 public:
  Unit();
  ~Unit() override;

  virtual bool isPet() const { return false; }
  bool isCollected() const { return isCollected_; }  // somebody owns it

  int64_t getPlayerID() const { return playerID_; }  // 0 without an owner
  void setPlayerID(int64_t id) { playerID_ = id; }
  int getTableID() const { return tableID_; }
  // Shows it as another form of itself, such as the awakened one. Nothing else changes.
  void setTableID(int id) { tableID_ = id; }

  int getStar() const { return star_; }
  void setStar(int star) { star_ = star; }
  int getColor() const { return color_; }  // of EquipQuality
  void setColor(int color);

  // The server's record of it. A copy is a new one, populated with the record of the old one.
  virtual Value toParams() const = 0;
  std::string toString() const;

  // Notes that screens and modes leave for each other, such as harms, willDie, healthStatus,
  // isLeader, can_rent and reinforceRatio. No rule reads it, and a copy doesn't have it.
  Value notes;
  // Its part of the report of a fight that is replayed.
  const Value& getReportData() const { return fighterReport_; }
  void setReportData(Value report) { fighterReport_ = std::move(report); }

  // -- From its row

  const std::string& getName() const;
  const std::vector<std::string>& getSearchName() const;
  const std::string& getDes() const;
  const std::string& getTalkText() const;
  const std::vector<int>& getModelIDs() const;
  const std::string& className() const;  // the class of its fighter; throws without one
  bool isShow() const;                   // in the lists of what can be collected
  virtual int getHeroType() const;       // of HeroType: the main attribute
  int getFromType() const;               // its faction
  int getDistanceType() const;           // the row in which it fights
  double getDistance() const;
  double getSpeed() const;
  std::vector<double> getAttrRates() const;  // how good it is at each AttrRateIndex
  int enterSkill() const;                    // played when it enters a fight
  double enterDuration() const, enterSpeed() const, enterDelayDuration() const;

  // -- How it looks

  virtual int getModelID() const = 0;
  virtual const std::string& getSmallCard() const = 0;
  double getScale() const;
  const std::string& getAvatar(int kind = 1) const;  // 1 or 2

  // -- What only heroes have

  virtual bool isSuper() const { return false; }
  virtual bool checkIsFerrow() const { return false; }
  virtual int getElementType() const { return 0; }            // of ElementType
  virtual bool isActiveSP() const { return false; }           // wears the core that was made for it
  virtual int getInscriptionKuangLevel() const { return 0; }  // 1 to 3 from three inscriptions on
  virtual ElementEquips getElementEquips() const { return {}; }
  virtual std::vector<int64_t> getSpiritEquips() const { return {}; }  // by slot; 0 is empty
  virtual SpiritSuits getSpiritSuitID() const { return {}; }

  // -- Awakening: the awakened form has a row of its own

  bool isAwaken() const { return beforeAwakenID() > 0; }
  bool isCanAwaken() const;
  int awakenID() const;  // of a monster
  int beforeAwakenID() const;
  int afterAwakenID() const;
  int getFirstTableID() const { return isAwaken() ? beforeAwakenID() : tableID_; }
  // One of the things that it wears at its colour is the one that awakens it.
  bool isInAwakingPeriod() const;
  bool isHaveAwakenItem() const;
  bool isLastColorHasAwakeItem() const;
  // A hero's second awakening follows the first, in stages (AwakeTwiceStage).
  int awakeTwiceStage() const { return awakeTwiceStage_; }
  bool isAwakeTwice() const;

  // -- Pieces: enough of them summon it, or add a star

  int getSuiPianID() const;
  int64_t getSuiPian() const;  // that the player has

  // -- Level and experience. No level rises above the cap, and none falls.

  int getLevel() const { return level_; }
  int64_t getExp() const { return exp_; }         // since the first level
  virtual int64_t getAddExp() const = 0;          // from its level to the next
  virtual int64_t totalExp(int level) const = 0;  // at which a level ends
  void setExp(int64_t total, int levelCap);
  void addExp(int64_t gained, int levelCap) { setExp(exp_ + gained, levelCap); }
  void setLevel(int64_t total, int fromLevel, int levelCap);
  void setLevel(int level) { level_ = level; }  // whatever its experience

  // -- Skills, by SKILL_INDEX

  virtual int getSkillId(int slot) const;  // 0 for none
  std::vector<int> getSkillId() const;     // of all slots
  // Includes the levels that a slot has before it is first trained: the server and the player see
  // SKILL_EXTRA fewer. 0 for a skill that isn't open yet.
  virtual int getSkillLevel(int slot) const;
  const std::vector<int>& getSkillLevel() const { return skillLev_; }
  void setSkillLevel(int slot, int level);
  // Sets all slots, from levels as the server counts them. Those that aren't open stay locked.
  void setSkillLevels(const std::vector<int>& levels);
  // A skill's effective level; 0 for one that is locked.
  virtual int getSkillLevelByID(int skillID) const = 0;
  virtual int getExtraSkillLevel() const = 0;
  // The order of its attacks, and that with which it begins a fight.
  virtual std::vector<int> getCircle() const;
  virtual std::vector<int> getStartCircle() const;
  // The attack skills for a list of slots, in which 0 is the plain attack.
  std::vector<int> changeQueueSkill(const std::vector<int>& slots, bool skipsEnter = false) const;

  // -- Equipment. Each colour asks for its own; without a colour, the present one is meant.

  // Empty for a colour that its row lacks. The items are valid until the equipment is set again.
  const std::vector<Ref<Item>>& getEquipList(int color) const;
  Ref<Item> getEquipByIndex(int slot, int color = 0) const;  // its table id is 0 for none
  // The same, but the item of the second awakening as soon as that has begun.
  Ref<Item> getEquipByIndexShow(int slot, int color = 0) const;
  // The same as table ids, which costs next to nothing.
  std::vector<int> getEquipIDs(int color = 0) const;
  // By slot: 0 is empty, 1 worn, and each step above is one enhancement of a super hero's item.
  const std::vector<int>& getEquips() const { return equips_; }
  void setEquips(std::vector<int> equips);
  virtual int getEquipLevel(int) const { return 0; }

  bool getItemHeroHasNotEquip(int itemID) const;  // its colour asks for it, and it lacks it
  bool isHasItem(int slot) const;                 // in the player's bag
  bool canComposeItem(int slot) const;            // of what is in the bag
  bool canEquipItem(int slot) const;              // one of the two, and its level is enough

  // -- Enchanting: points by slot, and the levels if the server has sent them

  const std::vector<int>& getFumos() const { return fumo_; }
  void setFumos(std::vector<int> points);
  void updateFumo(int points, int slot);
  const std::vector<int>& getFumoLevels() const { return fumoLev_; }
  void setFumoLevels(std::vector<int> levels) { fumoLev_ = std::move(levels); }
  void maxOutFumoLevels();
  int getFumoCount() const;
  int getWithoutAwakeFumoCount() const;

  // -- Steps of growth, as both the client and the server take them

  void wear(int slot);
  void wearAll();  // except the item that awakens it
  // What it wore is used up, unless it has to do with awakening; a skill may open.
  void advanceColor();

  // -- Practice: points of strength, wisdom and agility. Enough points in one bring an award.

  const std::vector<int>& getPractice() const { return practice_attr_; }
  void updatePractice(std::vector<int> points);
  void updatePracticeAwardAttr();
  const std::map<int, double>& getPracticeAwards() const { return practiceAwardAttrs; }
  double getPracticeAttr(int type) const;
  double getPracticeAwardAttr(int type) const;
  double getTotalPracticeAttr(int type) const;

  // -- Attributes. Nothing is cached: each call recalculates them.

  virtual AttrValues getTotalAttrs() const = 0;  // of all types, at the cost of one
  double getTotalAttr(int type) const;
  int64_t getShownAttr(int type) const;            // the same as windows write it: rounded up
  virtual double getMainAttr(int type) const = 0;  // without what skills add
  double getAttrGlow(int type) const;              // what a level adds to a main attribute

  // What its row and its main attributes come to, rounded down.
  virtual double getDerivedAttr(int type) const = 0;
  double getMaxHP() const, getAD() const, getAP() const;
  double getHujia() const, getMokang() const, getADBaoji() const;

  double getSkillAttr(int type) const;  // from the skills that always work on itself
  // The derived attributes that come from the skills' share of the main ones.
  virtual double getSkill2Attr(int type) const = 0;
  double skillAttr2HP() const, skillAttr2AD() const, skillAttr2AP() const;
  double skillAttr2Hujia() const, skillAttr2Mokang() const, skillAttr2Baoji() const;

  double getEquipAttr(int type) const;        // what it wears, and what it has in its house
  double getJinjieEquipAttr(int type) const;  // what it wore in the colours before
  double getEquipFumoAttr(int type) const;
  static double getEquipAttrByType(int type, const Item& item);
  static double getEquipFumoAttrByType(int type, const Item& item);
  static double getEquipFumoAttrByLevel(int type, const Item& item, int level);

  // -- The totals as they were when a fight was set up

  virtual void setupBattleAttrInfo();
  double getBattleAttr(int type);  // sets them up if needed
  // The first is that of type 1. An empty list drops them.
  void setTotalAttrs(std::vector<double> totals) { totalAttrs_ = std::move(totals); }

  // -- Power

  virtual int64_t getZhandouli() const = 0;
  virtual double getBasicForce() const = 0;
  virtual double getEquipForce() const = 0;
  virtual double getSkillForce() const = 0;

 protected:
  virtual int skillSlots() const = 0;
  virtual int equipSlots() const = 0;
  virtual bool isSkillOpen(int slot) const;
  virtual int skillExtra(int slot) const;
  virtual int equipRow(int color) const { return color; }  // the colour whose list it wears

  void readSkills(const Value& levels);
  Value writtenSkills() const;
  // The first numbers of a record's list; 0 for those that it lacks.
  static std::vector<int> firstOf(const Value& list, size_t count);
  // A faulty record is used as far as possible, and its faults go to the error log.
  void reportFaults(const Value& record) const;
  void dropEquipList();
  // `whose` has the id by which the server knows it.
  void requestEquip(int mid, Value whose, int slot, const Done& done);

  bool isCollected_ = false;
  int64_t playerID_ = 0;
  int tableID_ = 0, star_ = 0, level_ = 1, color_ = 1;
  int64_t exp_ = 0;
  int awakeTwiceStage_ = 0;
  int wearsTwiceItem_ = 0;  // in the first stage; later stages imply it
  std::vector<int> skillLev_, equips_, fumo_, fumoLev_;
  std::vector<int> practice_attr_ = {0, 0, 0};
  std::map<int, double> practiceAwardAttrs;

 private:
  struct Place {
    int color = 0, slot = 0, item = 0;
  };
  Place firstAwakeningPlace() const;
  bool wearsAwakeTwiceItem() const;
  Ref<Item> makeEquip(int color, int slot, int itemID, int points) const;
  const Ref<Item>& awakeningEquip() const;

  Value fighterReport_;
  std::vector<double> totalAttrs_;
  // Each colour's items are made when first asked for. The awakening item is the same object in all
  // of them.
  mutable std::map<int, std::vector<Ref<Item>>> totalEquipList_;
  mutable Ref<Item> awakeItem_;
};

}  // namespace vyn
