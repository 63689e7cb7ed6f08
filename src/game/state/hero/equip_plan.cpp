#include "game/state/hero/equip_plan.h"

#include <algorithm>

#include "base/tables/item.h"
#include "game/state/backpack/item.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/unit.h"
#include "game/state/player/player_table.h"
#include "game/state/player/self_player.h"

namespace vyn {
namespace {

// Reserves one of an item, or else the materials for it. Returns whether the bag has enough.
bool reserveItem(int item, const Budget& budget, EquipPlan& plan, int depth = 0) {
  constexpr int deepestRecipe = 16;  // deeper ones are circular
  if (lookUp(plan.items, item) < budget.held(item)) {
    ++plan.items[item];
    return true;
  }
  const std::vector<int>& materials = tables::item->compose(item);
  if (nth(materials, 1) == 0 || depth == deepestRecipe) return false;
  plan.gold += tables::item->composeMana(item);
  for (int i = 1; i <= static_cast<int>(materials.size()); ++i) {
    for (int count = nth(tables::item->composeNum(item), i); count > 0; --count) {
      if (!reserveItem(nth(materials, i), budget, plan, depth + 1)) return false;
    }
  }
  return true;
}

// Nothing when there aren't enough of them.
std::optional<std::map<int, int64_t>> potionsFor(int64_t exp, const std::vector<int>& kinds,
                                                 const Budget& budget) {
  std::map<int, int64_t> potions;
  for (int potion : kinds) {
    const int64_t gives = tables::item->exp(potion);
    if (exp <= 0 || gives <= 0 || budget.held(potion) == 0) continue;
    potions[potion] = std::min(budget.held(potion), (exp + gives - 1) / gives);
    exp -= potions[potion] * gives;
  }
  if (exp > 0) return {};
  return potions;
}

}  // namespace

Budget playerBudget() {
  return {[](int item) { return itemCount(item); }, selfPlayer().mana,
          tables::player->heroMaxLev(selfPlayer().lev)};
}

int64_t EquipPlan::exp() const {
  int64_t sum = 0;
  for (const auto& [potion, count] : potions) sum += tables::item->exp(potion) * count;
  return sum;
}

Value EquipPlan::costs() const {
  Value costs = Value::list();
  for (const auto& [item, count] : items) costs.add({{"table_id", item}, {"item_num", count}});
  for (const auto& [item, count] : potions) costs.add({{"table_id", item}, {"item_num", count}});
  if (gold != 0) costs.add({{"table_id", 0}, {"item_num", gold}});
  return costs;
}

void EquipPlan::applyTo(Unit& unit) const {
  Backpack& bag = selfPlayer().getBackpack();
  for (const auto& [item, count] : items) bag.removeItem(item, count);
  for (const auto& [potion, count] : potions) bag.removeItem(potion, count);
  if (!potions.empty()) unit.addExp(exp(), playerBudget().levelCap);
}

std::vector<int> emptySlots(const Unit& unit) {
  std::vector<int> slots;
  int slot = 0;
  for (const Ref<Item>& item : unit.getEquipList(unit.getColor())) {
    ++slot;
    const int id = item->getTableID();
    if (id > 0 && tables::item->isAwakenItem(id) != 1 && !item->isCollected())
      slots.push_back(slot);
  }
  return slots;
}

EquipPlan planOneKeyEquip(const Unit& unit, const Budget& budget) {
  const std::vector<int>& kinds = unit.isPet() ? tables::item->getPetUseItems() : heroExpPotions;
  const std::vector<int> items = unit.getEquipIDs();
  EquipPlan plan;
  int levelReached = unit.getLevel();
  for (int slot : emptySlots(unit)) {
    const int item = nth(items, slot), level = tables::item->level(item);
    EquipPlan tried = plan;
    if (level > budget.levelCap || !reserveItem(item, budget, tried)) continue;
    if (tried.gold > budget.gold) continue;
    if (level > levelReached) {
      auto potions = potionsFor(unit.totalExp(level - 1) - unit.getExp(), kinds, budget);
      if (!potions) continue;
      tried.potions = std::move(*potions);
      levelReached = level;
    }
    tried.slots.push_back(slot);
    plan = std::move(tried);
  }
  return plan;
}

std::optional<EquipPlan> planOneKeyPowerUp(const Unit& unit, const Budget& budget) {
  EquipPlan plan = planOneKeyEquip(unit, budget);
  if (plan.slots != emptySlots(unit)) return {};
  return plan;
}

}  // namespace vyn
