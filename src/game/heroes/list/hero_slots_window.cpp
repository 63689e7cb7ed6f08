#include "base/tables/misc.h"
#include "game/heroes/list/hero_slots.h"
#include "game/state/hero/hero_slot_table.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "hero_slots_expand": room for more heroes, for crystals.
class HeroSlotsExpandWindow : public BaseWindow {
  void willOpen(const Value&) override {
    const int room = selfPlayer().maxHeroNumLimit_;
    setTexts({{"now", room},
              {"then", room + tables::misc->expandHeroSlotNum},
              {"cost", heroSlotsPrice}});
    button("expand")->setEnabled(room < tables::heroSlot->maxHeroSlotNum());
    onTap("expand", [this] {
      if (checkFunds({{CRYSTAL_ICON, heroSlotsPrice}}))
        selfPlayer().expandHeroSlots({}, ifOk([this] { close(); }));
    });
  }
};
WINDOW(HeroSlotsExpandWindow)

}  // namespace
}  // namespace vyn
