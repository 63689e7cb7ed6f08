#pragma once

#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "base/vyn.h"

// What it takes to fill the slots of a hero or pet with one tap. The client shows the plan and the
// server carries it out, so both work it out here.
namespace vyn {

class Unit;

// The bottles that give a hero experience, in the order in which they are used up.
inline const std::vector<int> heroExpPotions = {50001001, 50001002, 50001004, 50001005, 50005182};

// What the player has to pay with.
struct Budget {
  std::function<int64_t(int item)> held;
  int64_t gold = 0;
  int levelCap = 0;
};
Budget playerBudget();

struct EquipPlan {
  std::vector<int> slots;          // to be filled
  std::map<int, int64_t> items;    // out of the bag: whole pieces first, else their materials
  std::map<int, int64_t> potions;  // to reach the level that the pieces require
  int64_t gold = 0;                // for making the missing pieces

  int64_t exp() const;  // given by the potions
  Value costs() const;  // {table_id, item_num} of each, gold as item 0
  // Applies what the server has carried out to the bag and the unit. Gold comes with the reply.
  void applyTo(Unit& unit) const;
};

// Fills as many empty slots as the budget allows, from the first on, but not with awakening items.
EquipPlan planOneKeyEquip(const Unit& unit, const Budget& budget);
// The same if that fills all empty slots, else nothing.
std::optional<EquipPlan> planOneKeyPowerUp(const Unit& unit, const Budget& budget);
// The slots that must be filled before its next colour.
std::vector<int> emptySlots(const Unit& unit);

}  // namespace vyn
