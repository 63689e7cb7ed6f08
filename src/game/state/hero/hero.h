#pragma once

#include "game/state/hero/unit.h"

namespace vyn {

// A hero's progress in a course.
struct CourseRecord {
  int progress = 0, quality = 0;
  int add_skill = 0;  // the skill slot that it adds to; 0 for none
  int exp = 0;
};

// A card of a hero's skin page.
struct SkinData {
  int modelID = 0;
  int cardState = 0;  // of CardStatus
  bool isHave = false, isAwaken = false;
  int skinItem = 0, skinSkillID = 0;
};

// A hero's nine voice lines in the order in which they are listed, and which are unlocked.
struct VoiceState {
  std::vector<int> indexes;
  std::vector<bool> unlocked;
};

// A hero: one of the player's own, somebody else's, a monster, or one that nobody has collected
// yet. It is made empty and then filled in one of three ways:
//
//   Ref<Hero> rival = Hero::from(reply["partner"]);
//   Ref<Hero> monster = Hero::fromTable(90000001, {{"level", 12}});
//   Ref<Hero> preview = Hero::uncollected(10001005);
//
// There are normal heroes and super heroes; the table id says which. Super heroes have more stars
// and a single colour, whose equipment is enhanced instead of enchanted.
//
// A request changes the hero once the server has accepted it. Then `done` is called, on success and
// on failure unless a comment says otherwise.
class Hero : public Unit {
 public:
  static constexpr int64_t nobody = -1;  // the id of a hero without an owner
  static Ref<Hero> from(const Value& record);
  static Ref<Hero> fromTable(int tableID, const Value& params = {});
  static Ref<Hero> uncollected(int tableID, const Value& params = {});

  // From the record that the server sends.
  virtual void populate(const Value& record);
  // From the hero table alone, for monsters and the heroes of events. `params` may have partner_id,
  // star, level, color and equips.
  void populateWithTableID(int tableID, const Value& params = {});
  // For lists and previews. `params` may have star, lev, color, isCollected, exp,
  // region_arena_times, skills, equip and fumos.
  void initUnCollected(int tableID, int64_t heroID = nobody, const Value& params = {});
  Value toParams() const override;

  int64_t getHeroID() const { return heroID_; }  // the server's id for this hero
  void setHeroID(int64_t id) { heroID_ = id; }
  // As its record says. The rules go by the table id instead: see hasSuperRules().
  bool isSuper() const override;
  bool hasSuperRules() const { return hasSuperRules_; }
  int partnerType = 0;
  int64_t getForce() const { return force_; }  // its power, as the server counts it
  void setIsPet(bool flag) { isPet_ = flag; }  // it represents a pet, and needs no totals
  int canBattle() const { return 1; }
  Value slots;  // handed on to the hero that replaces it in the player's list
  int region_arena_times = 0;
  int collectQualityStage = 0, collectStarStage = 0;  // claimed in the album
  std::shared_ptr<const AttrValues> ownersAlbum;      // on the server, which has no album model

  // The server's second at which it last went into a fight; 0 for never.
  int64_t getFormationTime() const { return formationTime_; }
  void setFormationTime(int64_t time) { formationTime_ = time; }
  int getHeroClass() const;   // its faction as a HeroClass; super heroes have their own
  int getHeroRarity() const;  // of HeroRarity: it can't awaken, it can, or it has

  // -- Growth

  int64_t getAddExp() const override;
  int64_t totalExp(int level) const override;
  bool canSummon() const;                  // enough pieces for one that isn't collected
  bool canEnvolve() const;                 // enough pieces for one more star
  void stoneSummonHero(const Done& done);  // the player gets a new hero; this one stays a preview
  void evolution(const Done& done);
  // To the next colour. For a super hero they do nothing, and `done` isn't called.
  void powerUp(const Done& done);
  void oneKeyPowerUp(const Done& done);  // makes and wears what is missing first

  // -- Equipment

  void equipItems(int slot, const Done& done);
  void oneKeyEquip(const Done& done);
  // `params` have equip_index and enhance_times.
  void enhanceSuperEquip(Value params, const Done& done);
  int getEquipLevel(int slot) const override;  // a super hero's enhancement; -1 while it is empty
  double getEquipEnhanceAttr(int type) const;
  static double getEquipEnhanceAttrByType(int type, const Item& item, int level);

  // -- Skills

  using Unit::getSkillId;
  int getSkillId(int slot) const override;
  int getSkillLevelByID(int skillID) const override;
  int getExtraSkillLevel() const override;        // added to all its skills
  int getBookShelfSkillLevel() const;             // how far a skill may be above the hero's level
  void skilllevelUp(int slot, const Done& done);  // `done` is called only on success
  std::vector<int> getCircle() const override;
  std::vector<int> getStartCircle() const override;

  // One hero chooses its skills, and grows with the books that the player has found for it.
  bool checkIsFerrow() const override;
  int getFerrowBookSkillNum() const;
  int getSkillIDByIndex(int slot) const;
  void setSkillIDByIndex(int slot, int skillID);

  // -- The second awakening

  void setAwakeTwiceStage(int stage);  // none below 0
  bool isCanAwakeTwice() const;
  bool isCanBloodAwake() const;  // it or the form that it will awaken to
  bool canOpenAwakeTwiceMission() const;
  int getAwakenType() const;  // 1 once, 2 twice, 3 never

  // -- Inscriptions, by their items

  bool isInscriptionOpen() const;
  const std::vector<int>& getInscriptItems() const { return inscriptItems_; }
  void setInscriptItems(std::vector<int> items) { inscriptItems_ = std::move(items); }
  int getInscriptItem(int position) const;  // 0 for none
  void setInscriptItem(int itemID);         // replaces the one of its kind
  std::map<int, bool> getSuitInfo() const;  // for each suit that it has begun: is it complete?
  int getInscriptionKuangLevel() const override;

  // -- Element and spirit equipment

  ElementEquips getElementEquips() const override;
  const ElementEquips& getElementBindingEquips() const { return boundElements_; }
  // The reply has lists as strings joined by "|".
  void applyElementEquips(const Value& reply);
  int getElementType() const override;  // that of the core that it wears, else its own
  bool isActiveSP() const override;
  double getElementEquipActiveRate(int itemID) const;

  std::vector<int64_t> getSpiritEquips() const override { return spiritEquip_; }
  void setSpiritEquips(std::vector<int64_t> spiritIDs);
  const Value& getSpiritItem(int slot) const;  // its record; nothing for an empty slot
  SpiritSuits getSpiritSuitID() const override;

  // -- How it looks. Skins are known by their model ids.

  int getModelID() const override;
  int getOldModelID() const;  // without the look that was chosen on top
  const std::string& getCard() const;
  const std::string& getSmallCard() const override;

  int getSkinId() const { return skinId_; }  // the one that it wears; 0 for none
  bool isSkinOn() const { return skinId_ != 0; }
  bool hasSkin() const { return !skinIds_.empty(); }
  const std::vector<int>& getSkinIds() const { return skinIds_; }  // the permanent ones
  // The temporary ones, and the server time at which each expires; 0 once that has passed.
  const std::map<int, int64_t>& getTimeLimitSkins() const { return timeLimitSkins; }
  void setSkinInfo(int skinId, const Value& skinIds = {}, std::optional<int> illusionSkinId = {});
  // The look on top: -1 none, 0 as before it awoke, 1 that of its row, else a model.
  int getIllusionSkinId() const { return illusionSkinId_; }
  void setIllusionSkinId(int look) { illusionSkinId_ = look; }
  void apartSkinIds(const Value& skinIds);  // from the format of records
  Value mergeSkinIds() const;               // and to it; only permanent ones
  void expireSkins(int64_t now);            // also takes off the worn one if it expires
  std::vector<SkinData> getSkinDatas() const;
  int getTempSkinItemId(int skinItem) const;  // the temporary version of a skin; 0 for none

  // Animated cards belong to a model, and each is shown or hidden. Both requests call `done` only
  // on success.
  const std::vector<int>& getUnlockedDynamicCards() const { return unlockedDynamicCards; }
  bool isUnlockDynamicCard(int modelID) const { return getDynamicCardState(modelID).has_value(); }
  std::optional<int> getDynamicCardState(int modelID) const;
  void unlockDynamicCard(int modelID, const Done& done);
  void changeDynamicCardState(int modelID, const Done& done);

  // -- Marks

  bool isBoardHero() const { return isBoard > 0; }  // it is shown on the main scene's board
  void setIsBoardHero(int flag) { isBoard = flag; }
  int getBoardCard() const { return boardCard < 1 ? 1 : boardCard; }
  void setBoardCard(int card = 1) { boardCard = card; }
  int getBoardModelID() const { return boardModelID; }
  void setBoardModelID(int id) { boardModelID = id; }
  int isRep() const { return isRep_; }  // it represents the player among friends
  void setIsRep(bool flag) { isRep_ = flag; }
  int isLock() const { return isLock_; }  // it can't be dismissed
  void setIsLock(bool flag) { isLock_ = flag; }
  bool isCollocation() const { return isLike == 1; }                 // a favourite
  void setCollocation(std::optional<int> isLike, const Done& done);  // without a value: toggles it

  // -- Favour. The setters also change the player's own hero of this id.

  int getFavorDegree() const { return favorDegree; }
  void setFavorDegree(int degree);
  int getFavorState() const;  // of FavorState
  int getFavorLev() const;
  bool isHeroMarried() const { return isMarried > 0; }
  void setMarried();
  const Value& getFeedAttrs() const { return feedAttrs; }  // by the row of the feeding
  void setFeedAttrs(const Value& attrs);
  VoiceState getHeroVoiceState() const;

  // -- Courses, by their ids

  const std::map<int, CourseRecord>& getCoursesInfo() const { return coursesInfo; }
  void setCoursesInfo(std::map<int, CourseRecord> info) { coursesInfo = std::move(info); }
  std::map<int, CourseRecord> getEqupedCoursesInfo() const;  // those that add to a skill
  std::optional<CourseRecord> getCourseInfo(int courseID) const;
  void setCourseInfo(const CourseRecord& info, int courseID) { coursesInfo[courseID] = info; }
  std::map<int, int> getCourseSkills() const;  // by slot, the skills that can take a course
  bool canApplyCourse() const;
  int getSkillCourseId(int skillID) const;  // these return 0 for none
  int getCourseIDByColor(int slot) const;
  int getCourseLevelByID(int courseID) const;
  static int getCourseTypeByID(int courseID);

  // -- The house in which it lives

  int64_t houseId = 0;  // 0 without one
  int houseTableId = 0, houseComfort = 0, houseExpandLev = 0;
  void setHouseInfo(const Value& info);  // has the fields of a hero's record
  Value getHouseInfo() const;            // house_id, house_table_id and houseComfort
  const std::vector<int>& getHouseEquips() const { return houseEquips; }  // by slot; 0 is empty
  void setHouseEquips(std::vector<int> items) { houseEquips = std::move(items); }
  void setHouseEquip(int slot, int itemID);
  const std::vector<int>& getDormItemList() const;  // what it would like to have there
  Ref<Item> getDormEquipItemByIndex(int slot) const;
  std::vector<Ref<Item>> getHouseEquipsList(int count) const;

  // -- What the player's buildings and progress add. The numbers are the server's.

  int conquerSchoolLev = 0, conquerLoopID = 1, bookshelfLev = 0;
  void setConquerSchoolLev(int lev, std::optional<int> loopID = {});
  void setBookshelfLevel(int lev) { bookshelfLev = lev; }
  const Value& skillBook() const { return skill_book_; }  // levels, by the cabinet's skill id
  void updateBookSkill(int skillID, int level);
  void clearSkillBook() { skill_book_ = {}; }
  const Value& getEvoAttrPoints() const { return evoAttrPoints; }  // of its breach, by attribute
  int getEvoStage() const { return evoStage; }
  void setEvoStage(int stage = 1) { evoStage = stage; }
  void setEvoInfo(const Value& info);

  // -- Attributes, and what each source adds

  AttrValues getTotalAttrs() const override;
  double getTotalAttrWithOutBook(int type) const;  // decides which are worth listing
  double getMainAttr(int type) const override;
  double getDerivedAttr(int type) const override;
  double getSkill2Attr(int type) const override;
  double getAttribute(int kind) const;  // the total, by HeroAttribute
  void setupBattleAttrInfo() override;

  double getGrowAttr(int tableID, int type, int star, int level) const;
  // The shares by which favour and the house raise its growth, and what that adds with a level.
  double getFavorAttrGrowth() const, getHouseAttrGrowthByType(int type) const;
  double getFavorAttrGrowByType(int type) const, getHouseAttrGrowByType(int type) const;
  double getBookShelfAttr(int type) const, getSkillBookAttr(int type) const;
  double getHouseEquipAttr(int type) const, getFeedAttr(int type) const;
  double getCoursesAttr(int type) const, getConquerSchoolAttr(int type) const;
  double getStoneEvolutionAttr(int type) const, getWhiteAlbumAttr(int type) const;
  double getElementAttr(int type) const, getElementAttrJustForShow(int type) const;
  double getSpiritEquipsAttr(int type) const;
  // Inscriptions have separate values for display and for fights.
  double getInscriptionAttr(int type) const, getBattleInscriptionAttr(int type) const;
  double getInscriptionSuitAttr(int type) const;
  static double getInscriptionAttrByType(int type, int itemID);
  static double getBattleInscriptionAttrByType(int type, int itemID);

  // -- Power: the sum of the ten below, rounded up

  int64_t getZhandouli() const override;
  double getBasicForce() const override;
  double getEquipForce() const override;
  double getSkillForce() const override;
  double getBookSkillForce() const, getInscriptionForce() const, getConquerSchoolForce() const;
  double getFeedForce() const, getCoursesForce() const, getStoneEvolutionForce() const;
  double getWhiteAlbumForce() const;
  double getBookShelfForce() const;  // a part of the basic power

 protected:
  int skillSlots() const override;
  int equipSlots() const override;
  bool isSkillOpen(int slot) const override;
  int equipRow(int color) const override { return hasSuperRules_ ? 1 : color; }

 private:
  struct Fields;          // of the server's record
  void choose(int kind);  // of PartnerType
  void startFromRow(int tableID);
  void readCourses();
  void readChosenSkills();
  void readDynamicCards(const Value& record);
  void recheckAlbum();
  std::optional<int> coreItem() const;  // the element core that it wears

  bool hasSuperRules_ = false, isPet_ = false;
  int64_t heroID_ = nobody, force_ = 0, formationTime_ = 0;
  std::vector<int> skillIDs_, selfSkillIDs_, buffs_;
  std::vector<int> inscriptItems_;
  ElementEquips elements_, boundElements_;
  std::vector<int64_t> spiritEquip_;
  Value spiritItems_;  // by slot, when they came with the record

  std::vector<int> skinIds_;
  std::map<int, int64_t> timeLimitSkins;
  int skinId_ = 0, illusionSkinId_ = -1;
  std::vector<int> unlockedDynamicCards, dynamicCardState;

  int isBoard = 0, boardCard = 1, boardModelID = 0;
  int isRep_ = 0, isLock_ = 0, isLike = 0;
  int favorDegree = 0, isMarried = 0;
  Value feedAttrs, skill_book_, evoAttrPoints;
  int evoStage = 1;
  // The courses in the server's order, and in the same order the progress of each.
  std::vector<int> courses, coursesProgress, coursesSkill, coursesQuality, coursesExp;
  std::map<int, CourseRecord> coursesInfo;
  std::vector<int> houseEquips;
};

// A hero that another player lends.
class RepHero : public Hero {
 public:
  void populate(const Value& record) override;
  Value toParams() const override;
  const std::optional<std::string>& getPlayerName() const { return playerName_; }
  std::optional<int64_t> getPoint() const { return point_; }

 private:
  std::optional<std::string> playerName_;
  std::optional<int64_t> point_;
};

}  // namespace vyn
