#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "game/state/backpack/element_equip_table.h"
#include "game/state/backpack/inscription_tables.h"
#include "game/state/hero/hero.h"

// What frames and badges tell of a hero.
namespace vyn {

int Hero::coreItem() const {
  return tables::elementEquip->itemID(elementEquips_[ElementCoreIndex - 1].toInt());
}

int Hero::getElementType() const {
  if (elementEquips_.size() < ElementCoreIndex) return tables::hero->elementType(tableID_);
  return tables::elementEquip->element(coreItem());
}

bool Hero::isActiveSP() const {
  const int core = coreItem();
  return core != 0 && tables::elementEquip->partnerID(core) == getFirstTableID();
}

int Hero::getInscriptionKuangLevel() const {
  if (inscriptItems_.size() < 3) return 0;
  for (int suit : tables::inscriptionSuit->ids()) {
    const std::vector<int>& items = tables::inscriptionSuit->itemID(suit);
    bool isWhole = !items.empty() && std::ranges::all_of(items, [this](int item) {
      return std::ranges::find(inscriptItems_, item) != inscriptItems_.end();
    });
    if (isWhole) return std::min(static_cast<int>(items.size()), 3);
  }
  return 1;
}

std::optional<int> Hero::getDynamicCardState(int modelID) const {
  auto card = std::ranges::find(unlockedDynamicCards, modelID);
  if (card == unlockedDynamicCards.end()) return {};
  return nth(dynamicCardState, static_cast<int>(card - unlockedDynamicCards.begin()) + 1);
}

}  // namespace vyn
