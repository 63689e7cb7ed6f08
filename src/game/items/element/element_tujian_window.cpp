#include "base/tables/item.h"
#include "game/items/common/gain_ways.h"
#include "game/items/element/element_view.h"
#include "game/state/backpack/element_equip_table.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "element_equip_tujian": all element equipment there is, at its first level, as it
// would count for the hero, and where it is found.
class ElementEquipTujianWindow : public ElementView {
  void willOpen(const Value& params) override {
    begin(params);
    isActivityItem_ = static_cast<bool>(params["isActivityItem"]);
    for (int item : tables::elementEquip->ids()) equips_.push_back(tables::elementEquip->id(item));
    std::ranges::sort(equips_);
    selected_ = {nth(equips_, pos_), 1};
    setTexts({{"txt_top", tr("ELEMENT_EQUIP_TUJIAN")}, {"txt_btn_sp", tr("ELEMENT_EQUIP_TEXT31")}});
    updateRightContainer();
    const TapOptions deep{.scale = PressScale::times(0.8f)};
    onTap(
        "btn_tujing", [this] { showWays(true); }, deep);
    onTap(
        "btn_back", [this] { showWays(false); }, deep);
    onTap(
        "btn_beibao",
        [this] {
          close();
          vyn::openWindow("element_equip", {{"hero", hero_}, {"pos", pos_}});
        },
        deep);
  }

  // The player may come back with more of the item from where it is found.
  void showState() override { updateMiddleContainer(); }

  std::vector<Piece> showItems() const override {
    std::vector<Piece> pieces;
    for (int id : equips_) {
      const Piece piece{id, 1};
      if (tables::elementEquip->isHide(piece.item()) != 0) continue;
      if (isSpShow_ || !isForOthers(piece.item())) pieces.push_back(piece);
    }
    return pieces;
  }

  ElementFrame frameOf(const Piece& piece) const override { return {.item = piece.item()}; }

  void updateMiddleContainer() override {
    ElementView::updateMiddleContainer();
    setShown({{"ways", selected_.id != 0}});
    if (selected_.id == 0) return;
    setTexts({{"label_title", tables::item->name(selected_.item())}});
    showGainWays(*list("gain_container"), selected_.item(), isActivityItem_);
  }

  // The ways replace the description, and the picture moves up to make more room.
  void showWays(bool shows) {
    setShown({{"btn_tujing", !shows}, {"about", !shows}, {"btn_back", shows}, {"way_view", shows}});
    Node& picture = *node("middle_item_container");
    picture.setPosition(picture.position() + (shows ? Point{-10, 13} : Point{10, -13}));
    picture.setScale(shows ? 0.6f : 1);
  }

  std::vector<int> equips_;
  bool isActivityItem_ = false;
};
WINDOW(ElementEquipTujianWindow)

}  // namespace
}  // namespace vyn
