#include "base/names/constants.h"
#include "base/text/text.h"
#include "game/items/element/element_strth_table.h"
#include "game/state/backpack/element_equip_table.h"
#include "names/ElementEquipType.h"
#include "names/mid.h"
#include "server/growth.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

namespace {

int elementItem(int id) {
  const int item = vyn::tables::elementEquip->itemID(id);
  if (item == 0) throw Refusal{notPossible};
  return item;
}

int elementKind(int id) { return vyn::tables::elementEquip->equipType(elementItem(id)); }

void grantElementYield(Value& player, int id, int level) {
  for (const auto& [item, count] : vyn::tables::elementStrth->yield(level, elementKind(id))) {
    grant(player, {{item, count}});
  }
}

// A hero's element equipment while an answer changes it. All that it wears is bound to it as well.
struct HeroElements {
  HeroElements(Value& player, const Value& request)
      : hero(loadHero(player, request["partner_id"])) {
    for (const vyn::ElementEquips& list :
         {hero->getElementBindingEquips(), hero->getElementEquips()}) {
      int position = 0;
      for (int id : list.ids) levels[id] = vyn::nth(list.levels, ++position);
    }
    levels.erase(0);
    slots = hero->getElementEquips().ids;
    slots.resize(vyn::MAX_ELEMENT_ITEM_NUM);
  }

  int& slot(const Value& position) {
    if (position.toInt() < 1 || position.toInt() > std::ssize(slots)) throw Refusal{notPossible};
    return slots[static_cast<size_t>(position.toInt() - 1)];
  }
  int& levelOf(int id) {
    if (!levels.contains(id)) throw Refusal{notPossible};
    return levels[id];
  }

  // Stores the changes, and returns the reply.
  Value keep(Value& player) const {
    std::vector<int> worn, bound, boundLevels;
    for (int id : slots) worn.push_back(vyn::lookUp(levels, id));
    for (const auto& [id, level] : levels) {
      bound.push_back(id);
      boundLevels.push_back(level);
    }
    Value reply;
    auto write = [&](const char* field, const std::vector<int>& list) {
      heroOf(player, hero->getHeroID()).set(field, list);
      reply.set(field, vyn::joinText(list, "|"));
    };
    write("element_equips", slots);
    write("element_levels", worn);
    write("element_bak_equips", bound);
    write("element_bak_levels", boundLevels);
    return reply;
  }

  Ref<Hero> hero;
  std::vector<int> slots;
  std::map<int, int> levels;  // of all that is bound
};

}  // namespace

VETERAN(elements, Features) {
  for (int item : vyn::tables::elementEquip->ids()) {
    takeItem(player, item, itemCount(player, item));
    grant(player, {{item, 2}});
  }
}

ANSWER(mid::ELEMENT_EQUIP) {
  HeroElements elements(player, request);
  const int id = request["equip_id"].toInt();
  const int owner = vyn::tables::elementEquip->partnerID(elementItem(id));
  const bool isCoreSlot = request["equip_pos"].toInt() == vyn::ElementCoreIndex;
  if ((owner != 0 && owner != elements.hero->getFirstTableID()) ||
      isCoreSlot == (elementKind(id) == vyn::ElementEquipType::NORMAL) ||
      isInTable(elements.slots, id)) {
    throw Refusal{notPossible};
  }
  if (elements.levels.try_emplace(id, 0).second) takeItem(player, elementItem(id), 1);
  elements.slot(request["equip_pos"]) = id;
  return elements.keep(player);
}

ANSWER(mid::ELEMENT_UNLOAD) {
  HeroElements elements(player, request);
  if (std::exchange(elements.slot(request["equip_pos"]), 0) == 0) throw Refusal{notPossible};
  return elements.keep(player);
}

ANSWER(mid::ELEMENT_LEV_UP) {
  HeroElements elements(player, request);
  const int id = request["equip_id"].toInt();
  int& level = elements.levelOf(id);
  if (level >= vyn::ElementStrthTable::maxLevel) throw Refusal{notPossible};
  for (const auto& [item, count] : vyn::tables::elementStrth->cost(level, elementKind(id))) {
    takeItem(player, item, count);
  }
  ++level;
  return elements.keep(player);
}

ANSWER(mid::ELEMENT_DESTORY_ON_PARTNER) {
  HeroElements elements(player, request);
  const int id = request["equip_id"].toInt();
  grantElementYield(player, id, elements.levelOf(id));
  elements.levels.erase(id);
  std::ranges::replace(elements.slots, id, 0);
  return elements.keep(player);
}

ANSWER(mid::ELEMENT_DESTORY_IN_BACKPACK) {
  const int id = request["equip_id"].toInt();
  takeItem(player, elementItem(id), 1);
  grantElementYield(player, id, 0);
  return Value::record();
}

}  // namespace server
