#pragma once

#include "game/state/hero/unit.h"

namespace vyn {

// The hero of an event, such as the snowman. It isn't one of the player's heroes: it is fed and
// trained with items of the event, wears nothing, and leads its side of a fight, which is lost when
// it falls. Its skills rise with its level.
class ActivityHero : public Unit {
 public:
  static constexpr int64_t nobody = -1;  // the id of one without an owner
  // Whether this row of the hero table is one of them.
  static bool isRow(int tableID);
  static Ref<ActivityHero> from(const Value& record);
  // From the hero table alone. `params` may have star, level, color and promote_attrs.
  static Ref<ActivityHero> fromTable(int tableID, const Value& params = {});

  // From the record that the server sends. Slots without a skill in it stay empty.
  void populate(const Value& record);
  Value toParams() const override;

  int64_t getHeroID() const { return heroID_; }
  int getModelID() const override;
  const std::string& getSmallCard() const override;
  int64_t getAddExp() const override;
  int64_t totalExp(int level) const override;

  // The points that it was trained with, by position in its row's promote_attr.
  const std::vector<int>& promoteAttrs() const { return promoteAttrs_; }
  // A buff that it brings into its fights; 0 for none.
  int getEffectBuffID() const { return effectBuffID_; }
  void setEffectBuffID(int id) { effectBuffID_ = id > 0 ? id : 0; }

  using Unit::getSkillId;
  int getSkillId(int slot) const override;
  using Unit::getSkillLevel;
  int getSkillLevel(int slot) const override { return isSkillOpen(slot) ? level_ : 0; }
  int getSkillLevelByID(int skillID) const override;
  int getExtraSkillLevel() const override { return 0; }
  std::vector<int> getCircle() const override;
  std::vector<int> getStartCircle() const override;

  AttrValues getTotalAttrs() const override;
  double getMainAttr(int type) const override;
  double getDerivedAttr(int type) const override;
  double getSkill2Attr(int type) const override;
  double getPromoteAttr(int type) const;  // what training has added in total

  // The sum of the next three, rounded up.
  int64_t getZhandouli() const override;
  double getBasicForce() const override;
  double getSkillForce() const override;
  double getPromoteAttrForce() const;
  double getEquipForce() const override { return 0; }

 protected:
  int skillSlots() const override;
  int equipSlots() const override { return 0; }

 private:
  double promoted(int position) const;

  int64_t heroID_ = nobody;
  std::vector<int> skillIDs_;  // its own; without any, those of its row
  std::vector<int> promoteAttrs_;
  int effectBuffID_ = 0;
};

}  // namespace vyn
