#pragma once

#include <optional>

#include "base/models/model.h"
#include "base/storage/rows.h"
#include "game/state/hero/hero.h"

namespace vyn {

// A hero's second row of slots: a core, and three pieces. A piece that a hero has worn is bound to
// it, and keeps its level. Pieces are known by their element ids.
//
// A request changes the hero and the bag, and sends HERO_ELEMENT_EQUIP_CHANGED. `done` is called
// only on success.
class ElementEquip : public BaseModel {
 public:
  void equipElementItem(Hero& hero, int id, int slot, bool isInBag, Done done = {});
  void strengthenElementItem(Hero& hero, int id, int level, Done done = {});
  void takeOffElementItem(Hero& hero, int slot, Done done = {});
  void decomposeHeroElementItem(Hero& hero, int id, int level, Done done = {});
  void decomposeBackpackElementItem(int id, Done done = {});  // `done` is called before the event

 private:
  void change(Ask& request, Hero& hero, Done done);
};

// Whether the player has looked at a hero's element equipment: then its red mark stays away.
class ElementEquipRedMark : public LocalRecord {
 public:
  std::optional<int> getElementEquipRedMark(int64_t playerID, int64_t partnerID) const;
  void updateElementEquipRedMark(int64_t playerID, int64_t partnerID, int isShow);

 private:
  db::Rows marks_{"elementEquipRedMark2"};
};

}  // namespace vyn
