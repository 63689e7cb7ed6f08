#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/tables/item.h"
#include "game/state/backpack/item.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "advance_info": what the `hero` will wear in its next two colours.
class AdvanceInfoWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    hero_ = params["hero"].as<Hero>();
    if (!hero_) return close();
    std::vector<int> colors;
    const int last = std::min(hero_->getColor() + 2, selfPlayer().maxHeroColor);
    for (int color = hero_->getColor() + 1; color <= last; ++color) colors.push_back(color);
    list("list")->show(colors, [this](LayoutHost& cell, int color) {
      Node& badge = *cell.node("color");
      addPicture(badge, format("windows/hero/quality_%d.png", color), {0.5f, 0.5f}, middleOf(badge))
          .setScale(0.75f);
      for (int slot = 1; slot <= MAX_ITEM_NUM; ++slot) showPiece(cell, color, slot);
    });
  }

  void showPiece(LayoutHost& cell, int color, int slot) {
    const Ref<Item> piece = hero_->getEquipByIndexShow(slot, color);
    Node& square = *cell.node("icon" + std::to_string(slot));
    if (piece->getTableID() <= 0 || tables::item->isAwakenItem(piece->getTableID()) != 0) {
      cell.node("awake_hide")->setPosition(square.position());
      return cell.setShown({{"awake_hide", true}, {"icon_question", true}});
    }
    setItemBorder(square, piece->getTableID());
    if (piece->isInBackpack() || piece->isHasMaterial()) {
      const Size size = square.contentSize();
      addPicture(square, "windows/hero/icon_green_point.png", {0.5f, 0.5f},
                 {size.width * 13 / 14, size.height * 13 / 14}, 10);
    }
    auto explain = [this, color, slot] {
      openWindow("equip_confirm",
                 {{"hero", hero_}, {"item_index", slot}, {"color", color}, {"state", true}});
    };
    cell.onTap(square, explain, {.swallow = false, .limit = {unlimited, 5}});
  }

  Ref<Hero> hero_;
};
WINDOW(AdvanceInfoWindow)

}  // namespace
}  // namespace vyn
