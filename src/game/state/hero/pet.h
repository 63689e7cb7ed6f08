#pragma once

#include "game/state/hero/unit.h"

namespace vyn {

// A pet: it hatches from an egg or is called with pieces, grows like a hero, and goes along into
// fights.
class Pet : public Unit {
 public:
  // From the record that the server sends.
  void populate(const Value& record);
  // A copy is a new pet, populated with the record of the old one.
  Value toParams() const;
  std::string toString() const { return toJson(toParams()); }
  // For lists and previews. `params` may have star, lev, color, isCollected, exp, birthday,
  // is_born, is_show, skills, equip and fumos.
  void initUnCollected(int tableID, int64_t petID = -1, const Value& params = {});

  bool isPet() const override { return true; }
  int64_t getPetID() const { return petID_; }
  int getModelID() const override;  // changes with the stars
  int64_t getAddExp() const;        // from its level to the next

  // It hatches from the server's second `birthday` on, and is shown to the player when it is out.
  int isBorn() const { return is_show_; }
  int64_t getBirthday() const { return birthday_; }

  int getEgg() const;
  bool isHasEgg() const;  // or enough pieces
  bool canSummon() const { return !isCollected_ && isHasEgg(); }

  int activeStyle = 0;         // how its home looks; 0 for plain
  std::vector<int> petStyles;  // the looks that it has

 protected:
  int skillExtra(int skill) const override;
  int64_t totalExp(int level) const override;

 private:
  struct Fields;  // of the server's record
  void readLists(const Value& skills, const Value& equips, const Value& fumos);

  int64_t petID_ = -1, birthday_ = 0;
  int is_born_ = 0, is_show_ = 0;
};

}  // namespace vyn
