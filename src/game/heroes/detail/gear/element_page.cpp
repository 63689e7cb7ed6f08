#include "base/names/constants.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/items/element/element_frame.h"
#include "game/state/backpack/element_equip_table.h"
#include "names/ElementEquipType.h"
#include "names/ItemType.h"

namespace vyn {
namespace {

// The core and the three other pieces of element equipment, in place of the usual six.
class ElementPage : public HeroPage {
 public:
  explicit ElementPage(HeroMainWindow& screen)
      : HeroPage(screen, "windows/hero/detail/elements", HeroPart::Elements) {}

 private:
  struct AtHand {
    bool core = false, normal = false;
  };

  void refresh(unsigned) override {
    const AtHand atHand = piecesAtHand();
    const ElementEquips worn = hero().getElementEquips();
    for (int slot = 1; slot <= MAX_ELEMENT_ITEM_NUM; ++slot) {
      const int piece = nth(worn.ids, slot);
      auto open = [this, slot] { openWindow("element_equip", {{"hero", &hero()}, {"pos", slot}}); };
      setElementEquipBorder(*node("element_node_" + std::to_string(slot)),
                            {.item = piece == 0 ? 0 : tables::elementEquip->itemID(piece),
                             .level = nth(worn.levels, slot),
                             .source = ElementItemSource::Equipping,
                             .wearer = &hero(),
                             .slot = slot,
                             .hasCandidate = slot == ElementCoreIndex ? atHand.core : atHand.normal,
                             .tapped = open});
    }
  }

  AtHand piecesAtHand() const {
    const ElementEquipTable& table = *tables::elementEquip;
    AtHand found;
    for (const auto& entry :
         selfPlayer().getBackpack().getItemsByTypes({ItemType::ELEMENT_EQUIP})) {
      const int type = table.equipType(entry.itemID);
      found.normal |= type == ElementEquipType::NORMAL;
      found.core |= type == ElementEquipType::CORE ||
                    (type == ElementEquipType::SP_CORE &&
                     table.partnerID(entry.itemID) == hero().getFirstTableID());
    }
    for (int piece : hero().getElementBindingEquips().ids) {
      if (piece == 0) continue;
      const bool isNormal = table.equipType(table.itemID(piece)) == ElementEquipType::NORMAL;
      (isNormal ? found.normal : found.core) = true;
    }
    return found;
  }
};

}  // namespace

Ref<HeroPage> makeElementPage(HeroMainWindow& screen) { return make<ElementPage>(screen); }

}  // namespace vyn
