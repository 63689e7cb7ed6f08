#pragma once

#include <map>
#include <optional>

#include "game/state/hero/unit.h"
#include "names/PartnerType.h"

namespace vyn {

// A hero: one of the player's own, somebody else's, a monster, or one that nobody has collected
// yet. It is made empty and then filled in one of three ways.
//
// There are normal heroes and super heroes; the table id says which. Super heroes have more stars
// and a single colour.
class Hero : public Unit {
 public:
  static Ref<Hero> from(const Value& record);

  // From the record that the server sends.
  virtual void populate(const Value& record);
  // A copy is a new hero, populated with the record of the old one.
  virtual Value toParams() const;
  std::string toString() const { return toJson(toParams()); }
  // From the hero table alone, for monsters and the heroes of events. `params` may have partner_id,
  // star, level, color and equips.
  void populateWithTableID(int tableID, const Value& params = {});
  // For lists and previews. `params` may have star, lev, color, isCollected, exp,
  // region_arena_times, skills, equip and fumos.
  void initUnCollected(int tableID, int64_t heroID = nobody, const Value& params = {});

  static constexpr int64_t nobody = -1;          // the id of a hero that isn't anybody's
  int64_t getHeroID() const { return heroID_; }  // the server's number for this very hero
  bool isSuper() const { return partnerType == PartnerType::SUPER; }
  int partnerType = PartnerType::NORMAL;
  int64_t getForce() const { return force_; }  // its power, as the server counts it

  // -- From its row

  int getHeroType() const;  // of HeroType: the main attribute
  int getFromType() const;
  int getDistanceType() const;
  double getDistance() const;
  int64_t getAddExp() const;  // from its level to the next

  // -- How it looks

  int getModelID() const override;
  int getOldModelID() const;  // without the look that was chosen on top
  const std::string& getCard() const;
  const std::string& getSmallCard() const;
  int getElementType() const override;  // that of the core that it wears, else its own
  bool isActiveSP() const override;
  int getInscriptionKuangLevel() const override;
  // Cards that move belong to a model, and each is shown or not.
  bool isUnlockDynamicCard(int modelID) const { return getDynamicCardState(modelID).has_value(); }
  std::optional<int> getDynamicCardState(int modelID) const;

  // -- Skins, by their model ids

  const std::vector<int>& getSkinIds() const { return skinIds_; }  // those that it keeps
  // Until which second it has the others.
  const std::map<int, int64_t>& getTimeLimitSkins() const { return timeLimitSkins; }
  int getSkinId() const { return skinId_; }  // the one that it wears; 0 for none
  void setSkinInfo(int skinId, const Value& skinIds = {}, std::optional<int> illusionSkinId = {});

  // -- Awakening

  // The second one follows the first, in stages (AwakeTwiceStage).
  int awakeTwiceStage() const { return awakeTwiceStage_; }
  void setAwakeTwiceStage(int stage);  // none below 0
  bool isAwakeTwice() const override;
  bool isCanAwakeTwice() const;
  bool isCanBloodAwake() const;  // it or the form that it will awaken to
  bool canOpenAwakeTwiceMission() const;
  int getAwakenType() const;  // 1 once, 2 twice, 3 never

  // -- What the player has for it

  bool canSummon() const;   // enough pieces for one that isn't collected
  bool canEnvolve() const;  // enough pieces for one more star

  // -- Marks

  bool isHeroMarried() const { return isMarried > 0; }
  bool isBoardHero() const { return isBoard > 0; }
  void setIsBoardHero(int flag) { isBoard = flag; }
  int isRep() const { return isRep_; }  // it stands for the player among friends
  void setIsRep(bool flag) { isRep_ = flag; }
  int isLock() const { return isLock_; }  // it can't be dismissed
  void setIsLock(bool flag) { isLock_ = flag; }

  // -- What the player's buildings and progress add. The numbers are the server's.

  void setConquerSchoolLev(int lev, std::optional<int> loopID = {});
  void setBookshelfLevel(int lev) { bookshelfLev = lev; }
  void setEvoInfo(const Value& info);
  int conquerSchoolLev = 0, conquerLoopID = 1, bookshelfLev = 0;
  int collectQualityStage = 0, collectStarStage = 0;  // of the album

  int favorDegree = 0, isMarried = 0, isLike = 0;
  int isBoard = 0, boardCard = 1, boardModelID = 0;
  int region_arena_times = 0;
  Value feedAttrs;      // by the number of the feeding
  Value evoAttrPoints;  // by attribute
  int evoStage = 1;
  // Courses, and at the same places what each has come to.
  std::vector<int> courses, coursesProgress, coursesSkill, coursesQuality, coursesExp;
  Value houseId, houseTableId, houseComfort, houseEquips;  // where it lives
  int houseExpandLev = 0;
  std::vector<int> unlockedDynamicCards, dynamicCardState;  // moving cards, and which are shown

 protected:
  bool isSkillOpen(int skill) const override;
  int skillExtra(int skill) const override;
  int64_t totalExp(int level) const override;

 private:
  struct Fields;         // of the server's record
  int coreItem() const;  // the element core that it wears

  void choose(int kind);  // of PartnerType
  void readSkins(const Value& skins);
  Value writtenSkins() const;

  bool hasSuperRules_ = false;
  int64_t heroID_ = nobody;
  int64_t force_ = 0;
  std::vector<int> skinIds_;
  std::map<int, int64_t> timeLimitSkins;
  int skinId_ = 0, illusionSkinId_ = -1;
  int awakeTwiceStage_ = 0;
  int isRep_ = 0, isLock_ = 0;
  std::vector<int> fumoLev_;
  std::vector<int> inscriptItems_, skillIDs_;
  Value elementEquips_, elementEquipsLevel_, elementBindingEquips_, elementBindingEquipsLevel_;
  Value spiritEquip_, spiritItems_, skill_book_;
};

// A hero that another player lends.
class RepHero : public Hero {
 public:
  void populate(const Value& record) override;
  Value toParams() const override;
  const std::string& getPlayerName() const { return playerName_; }
  int64_t getPoint() const { return point_; }

 private:
  std::string playerName_;
  int64_t point_ = 0;
};

}  // namespace vyn
