#pragma once

#include "game/state/hero/unit.h"

namespace vyn {

// A pet: it hatches from an egg or is summoned with pieces, grows like a hero, and goes along into
// fights. A request changes the pet and the bag once the server has accepted it. Then `done` is
// called, on success and on failure unless a comment says otherwise.
class Pet : public Unit {
 public:
  static constexpr int64_t nobody = -1;  // the id of a pet without an owner
  static Ref<Pet> from(const Value& record);
  static Ref<Pet> uncollected(int tableID, const Value& params = {});

  // From the record that the server sends.
  void populate(const Value& record);
  // For lists and previews. `params` may have star, lev, color, isCollected, exp, birthday,
  // is_born, is_show, skills, equip and fumos.
  void initUnCollected(int tableID, int64_t petID = nobody, const Value& params = {});
  Value toParams() const override;

  bool isPet() const override { return true; }
  int64_t getPetID() const { return petID_; }
  int getHeroType() const override;
  int getModelID() const override;  // changes with the stars
  const std::string& getSmallCard() const override;

  // -- Hatching: from the server's second `birthday` on. Once it is out, it is shown to the player.

  int getEgg() const;
  bool isHasEgg() const;  // or enough pieces
  bool canSummon() const { return !isCollected_ && isHasEgg(); }
  void stoneSummonHero(const Done& done);  // this preview becomes the player's own pet
  int64_t getBirthday() const { return birthday_; }
  int64_t getHatchEnd() const;
  // Seconds, below 0 when it is overdue. Nothing once it has been shown.
  std::optional<int64_t> getHatchTimeLeft() const;
  int isBorn() const { return is_show_; }     // only then it may fight
  void clearCD(const Done& done);             // lets it hatch at once
  int64_t getClearCDCost(int64_t now) const;  // crystals, for every hour that has begun
  void setShow(const Done& done, int64_t petID);

  // -- Growth

  int64_t getAddExp() const override;
  int64_t totalExp(int level) const override;
  // `params` have item_id and item_num. The caller adds the experience.
  void feed(Value params, const Done& done);
  void selfDrink(const Value& items, const Done& done);  // a list of such params
  void evolution(const Done& done);
  void powerUp(const Done& done);  // at the last colour it does nothing, without calling `done`
  void equipItems(int slot, const Done& done);
  // After these two the caller takes what was used out of the bag.
  void oneKeyPowerUp(const Done& done);
  void oneKeyEquip(const std::vector<int>& slots, const Done& done);

  // -- Skills

  int getSkillLevelByID(int skillID) const override;
  int getExtraSkillLevel() const override;  // from its equipment; not added to its skills
  bool checkSkillChange(int slot) const { return slot <= star_ - 1; }  // its stars have changed it
  int getPetStarSkillLevel(int skillID, int slot) const;  // what its stars add to a skill's limit
  int getSkillLimitLevel(int slot) const;
  // Reports training to the server that the levels already include, and pays the books for it.
  void skilllevelUp(const std::vector<int>& slots, const Done& done,
                    const std::vector<int>& counts);
  int64_t getBooksSpent(int slot, int count) const;  // on the last levels of a skill

  // -- How its home looks, by the item of the style

  bool isHomeSkinOn() const { return activeStyle > 0; }
  int getHomeSkinID() const { return activeStyle; }
  void setHomeSkinID(int style) { activeStyle = style; }
  const std::vector<int>& getHomeStyles() const { return petStyles; }
  void setHomeStyles(std::vector<int> styles) { petStyles = std::move(styles); }
  bool checkHomeStyleIsUsed(int itemID) const;

  // -- Attributes and power

  AttrValues getTotalAttrs() const override;
  double getMainAttr(int type) const override;
  double getDerivedAttr(int type) const override;
  double getSkill2Attr(int type) const override;
  int64_t getZhandouli() const override;
  double getBasicForce() const override;
  double getEquipForce() const override;
  double getSkillForce() const override;

 protected:
  int skillSlots() const override;
  int equipSlots() const override { return 3; }
  int skillExtra(int slot) const override;

 private:
  struct Fields;  // of the server's record
  void applySummoned(const Value& record);

  int64_t petID_ = nobody, birthday_ = 0;
  int is_born_ = 0, is_show_ = 0;
  int activeStyle = 0;
  std::vector<int> petStyles;
};

// Called when there is a new egg to watch, for the code that presents hatched pets:
//   const Registered<HatchWatcher> timer{{[] { model<GlobalTimer>().checkIsMakingChild(); }}};
struct HatchWatcher {
  void (*checkIsMakingChild)();
};

}  // namespace vyn
