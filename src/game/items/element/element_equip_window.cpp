#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/tables/item.h"
#include "game/items/common/item_texts.h"
#include "game/items/element/element_equip.h"
#include "game/items/element/element_strth_table.h"
#include "game/items/element/element_view.h"
#include "game/state/backpack/element_equip_table.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/ElementEquipType.h"
#include "names/ItemQuality.h"
#include "names/ItemType.h"

namespace vyn {
namespace {

// The window "element_equip": a hero's four slots, what could go into the selected one, and putting
// on, strengthening and taking apart.
class ElementEquipWindow : public ElementView {
  using Source = ElementItemSource;

  void willOpen(const Value& params) override {
    begin(params);
    updateItems();
    selected_ = inSlot(pos_);
    onTap("btn_equip", [this] {
      if (selected_.type == Source::Equipping) return takeOff();
      equip();
    });
    onTap("btn_strth", [this] { updateRightShow(Page::Strth); });
    onTap("btn_decompose", [this] { updateRightShow(Page::Decompose); });
    onTap("btn_right_strth", [this] { strengthen(); });
    onTap("btn_right_decompose",
          [this] { ask(tr("ELEMENT_EQUIP_TEXT19"), [this] { decompose(); }); });
    onTap("btn_beibao",
          [this] {
            openWindow("element_equip_tujian", {{"pos", 1}, {"hero", hero_}});
            close();
          },
          {.scale = PressScale::times(0.8f)});
  }

  void showState() override {
    refresh(selected_.type == Source::InBackpack && itemCount(selected_.item()) == 0);
  }

  // -- What there is

  void updateItems() {
    equips_ = hero_->getElementEquips();
    const ElementEquips& bound = hero_->getElementBindingEquips();
    bound_.clear();
    int position = 0;
    for (int id : bound.ids) {
      const int level = nth(bound.levels, ++position);
      if (id != 0) bound_.push_back({id, level, Source::Binding});
    }
    std::ranges::stable_sort(bound_, {}, &Piece::id);
    inBag_.clear();
    for (const auto& entry :
         selfPlayer().getBackpack().getItemsByTypes({ItemType::ELEMENT_EQUIP})) {
      const int id = tables::elementEquip->id(entry.itemID);
      if (id != 0) inBag_.push_back({id, 0, Source::InBackpack});
    }
    std::ranges::sort(inBag_, {}, &Piece::item);
  }

  Piece inSlot(int slot) const { return {nth(equips_.ids, slot), nth(equips_.levels, slot)}; }
  static bool isNormal(const Piece& piece) { return piece.kind() == ElementEquipType::NORMAL; }
  static bool isCore(const Piece& piece) { return piece.kind() == ElementEquipType::CORE; }
  static bool isSpecial(const Piece& piece) { return piece.kind() == ElementEquipType::SP_CORE; }
  static int ownerOf(const Piece& piece) { return tables::elementEquip->partnerID(piece.item()); }
  bool isOwnSpecial(const Piece& piece) const {
    return isSpecial(piece) && ownerOf(piece) == hero_->getFirstTableID();
  }

  std::vector<Piece> showItems() const override {
    std::vector<Piece> pieces, spare = bound_;
    std::erase_if(spare, [this](const Piece& piece) { return isInTable(equips_.ids, piece.id); });
    auto add = [&](const std::vector<Piece>& from, auto fits) {
      std::ranges::copy_if(from, std::back_inserter(pieces), fits);
    };
    const bool isCoreSlot = pos_ == ElementCoreIndex;
    for (int slot = 1; slot <= MAX_ELEMENT_ITEM_NUM; ++slot) {
      if ((slot == ElementCoreIndex) == isCoreSlot && inSlot(slot).id)
        pieces.push_back(inSlot(slot));
    }
    if (!isCoreSlot) {
      add(spare, isNormal);
      add(inBag_, isNormal);
      return pieces;
    }
    add(spare, [](const Piece& piece) { return !isNormal(piece) && ownerOf(piece) != 0; });
    add(spare, [](const Piece& piece) { return !isNormal(piece) && ownerOf(piece) == 0; });
    add(inBag_,
        [this](const Piece& piece) { return isSpShow_ ? isSpecial(piece) : isOwnSpecial(piece); });
    add(inBag_, isCore);
    return pieces;
  }

  bool hasCandidate(int slot) const {
    if (slot != ElementCoreIndex) {
      return std::ranges::any_of(inBag_, isNormal) || std::ranges::any_of(bound_, isNormal);
    }
    return !std::ranges::all_of(bound_, isNormal) ||
           std::ranges::any_of(
               inBag_, [this](const Piece& piece) { return isCore(piece) || isOwnSpecial(piece); });
  }

  // -- What is shown

  ElementFrame frameOf(const Piece& piece) const override {
    return {.item = piece.item(), .level = piece.lv, .source = piece.type, .wearer = hero_.get()};
  }

  void refresh(bool selectsFirst = false) {
    updateItems();
    updateRightContainer(selectsFirst);
    updateMiddleContainer();
    updateLeftContainer();
  }

  Node& slotNode(int slot) const { return *node(format("left_container_%d", slot)); }

  void updateLeftContainer() {
    for (int slot = 1; slot <= MAX_ELEMENT_ITEM_NUM; ++slot) {
      ElementFrame frame = frameOf(inSlot(slot));
      frame.slot = slot;
      frame.hasCandidate = hasCandidate(slot);
      frame.tapped = [this, slot] { chooseSlot(slot); };
      setElementEquipBorder(slotNode(slot), frame);
      if (slot == pos_) slotMark_ = addPulsingMark(slotNode(slot));
    }
  }

  void chooseSlot(int slot) {
    updateRightShow(Page::Equip);
    if (slot == pos_) return;
    pos_ = slot;
    selected_ = inSlot(slot);
    updateRightContainer();
    updateMiddleContainer();
    if (slotMark_) slotMark_->removeFromParent();
    slotMark_ = addPulsingMark(slotNode(slot));
  }

  void updateMiddleContainer() override {
    ElementView::updateMiddleContainer();
    setTexts({{"txt_null", tr(shown_.empty() ? "ELEMENT_EQUIP_TEXT6" : "ELEMENT_EQUIP_TEXT28")}});
    const int worn = inSlot(pos_).id;
    const bool takesOff = worn != 0 && selected_.type == Source::Equipping && selected_.id == worn;
    const bool isInBag = selected_.type == Source::InBackpack;
    setShown({{"actions", selected_.id != 0},
              {"txt_equip", worn == 0},
              {"txt_takeoff", takesOff},
              {"txt_change", worn != 0 && !takesOff},
              {"btn_strth", !isInBag}});
    const Point middle = node("btn_strth")->position(), apart{isInBag ? 96.0f : 146.0f, 0};
    node("btn_equip")->setPosition(middle - apart);
    node("btn_decompose")->setPosition(middle + apart);
  }

  // -- What the player does

  void ask(const std::string& question, Value action) {
    confirm(question, std::move(action), {{"rcallBefore", 0}});
  }

  void takeOff() {
    if (inSlot(pos_).id != selected_.id) return toast(tr("ELEMENT_EQUIP_TEXT30"));
    ask(tr("ELEMENT_EQUIP_TEXT24"), [this] {
      model<ElementEquip>().takeOffElementItem(*hero_, pos_, ifOk([this] { refresh(true); }));
    });
  }

  void equip() {
    const bool isInBag = selected_.type == Source::InBackpack;
    if (isForOthers(selected_.item())) return toast(tr("ELEMENT_EQUIP_TEXT20"));
    if (isInBag && isInTable(bound_, selected_.id, &Piece::id)) {
      return toast(tr("ELEMENT_EQUIP_TEXT26"));
    }
    if (!isInBag && inSlot(pos_).id == 0) return sendEquip();
    ask(tr(isInBag ? "ELEMENT_EQUIP_TEXT23" : "ELEMENT_EQUIP_TEXT22"), [this] { sendEquip(); });
  }

  void sendEquip() {
    const bool isInBag = selected_.type == Source::InBackpack;
    auto show = [this, isInBag, item = selected_.item()] {
      selected_.type = Source::Equipping;
      refresh(isInBag && itemCount(item) == 0);
    };
    model<ElementEquip>().equipElementItem(*hero_, selected_.id, pos_, isInBag, ifOk(show));
  }

  void strengthen() {
    std::optional<int> precious;
    for (const auto& [item, count] : tables::elementStrth->cost(selected_.lv, selected_.kind())) {
      if (itemCount(item) < count) return toast(tr("ELEMENT_EQUIP_TEXT27"));
      if (tables::item->quality(item) > ItemQuality::Purple) precious = count;
    }
    auto send = [this] {
      model<ElementEquip>().strengthenElementItem(*hero_, selected_.id, selected_.lv, ifOk([this] {
        ++selected_.lv;
        refresh();
      }));
    };
    if (precious) return ask(tr("ELEMENT_EQUIP_TEXT21", *precious), send);
    send();
  }

  void decompose() {
    const bool isInBag = selected_.type == Source::InBackpack;
    const Done done = ifOk([this, isInBag, item = selected_.item()] {
      const bool isGone = !isInBag || itemCount(item) == 0;
      if (isGone) updateRightShow(Page::Equip);
      refresh(isGone);
    });
    ElementEquip& equips = model<ElementEquip>();
    if (isInBag) return equips.decomposeBackpackElementItem(selected_.id, done);
    equips.decomposeHeroElementItem(*hero_, selected_.id, selected_.lv, done);
  }

  ElementEquips equips_;
  std::vector<Piece> bound_, inBag_;
  Ref<Node> slotMark_;
};
WINDOW(ElementEquipWindow)

}  // namespace
}  // namespace vyn
