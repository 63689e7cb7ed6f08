#pragma once

#include <vector>

#include "base/models/model.h"
#include "game/state/backpack/backpack.h"
#include "game/state/backpack/item.h"

namespace vyn {

class Hero;

// The materials that the player has picked for one worn item, and what they would make of it. The
// item itself stays as it is until the server has agreed.
class EnchantChoice {
 public:
  explicit EnchantChoice(const Item& item);

  const Item& preview() const { return *preview_; }
  const std::vector<int>& materials() const { return materials_; }  // an id for each unit
  int count(int material) const;
  bool isFull() const { return preview_->getMoneng() >= preview_->getTotalFumo(); }
  void add(int material);
  bool takeBack(int material);  // false when none is picked

  int getTotalFumo() const;  // the points that count: no more than the item lacked
  int64_t price() const;     // in gold

 private:
  Ref<Item> preview_;
  int initMoneng;
  std::vector<int> materials_;
};

// Enchanting what the player's heroes wear, with materials or all at once for crystals.
class Enchanting : public BaseModel {
 public:
  // Those in the bag that give points: what is made for it first, then spare equipment.
  static std::vector<Backpack::Entry> getMonengItems();
  static int maxLevelOf(const Hero& hero, int slot);  // 0 for what can't be enchanted
  static bool isFullyEnchanted(const Hero& hero);

  void enchant(const Ref<Hero>& hero, int slot, const std::vector<int>& materials, Done done);

  void loadQuickTimes();
  bool hasQuickTimesLeft() const;
  static int quickPrice();
  void enchantFully(const Ref<Hero>& hero, int slot, Done done);

 private:
  int quickTimes = 0;  // today
};

}  // namespace vyn
