#include "game/items/element/element_view.h"

#include <cmath>

#include "base/tables/item.h"
#include "base/text/localizer.h"
#include "engine/widgets/check_box.h"
#include "game/items/common/item_texts.h"
#include "game/items/element/element_strth_table.h"
#include "game/state/backpack/element_equip_table.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/ElementEquipType.h"
#include "names/ElementType.h"
#include "names/RuleStyle.h"

namespace vyn {
namespace {

void showMaterial(LayoutHost& cell, int item) {
  setItemAndAddTips(*cell.node("item_container"), item);
  cell.setTexts({{"txt_material", tables::item->name(item)}});
}

}  // namespace

int ElementView::Piece::item() const { return tables::elementEquip->itemID(id); }
int ElementView::Piece::kind() const { return tables::elementEquip->equipType(item()); }

void ElementView::begin(const Value& params) {
  hero_ = params["hero"].as<Hero>();
  if (!hero_) throw Error(name() + ": there is no hero");
  pos_ = params["pos"].toInt(1);

  static constexpr int elements[] = {0, ElementType::FIRE, ElementType::WATER,
                                     ElementType::THUNDER};
  tabs("filter")->setTabs({tr("BUTTON_TEXT_1"), tr("ELEMENT_EQUIP_TEXT12"),
                           tr("ELEMENT_EQUIP_TEXT13"), tr("ELEMENT_EQUIP_TEXT14")},
                          [this](size_t tab) {
                            if (selectElement_ == elements[tab]) return;
                            selectElement_ = elements[tab];
                            updateRightContainer(true);
                            updateMiddleContainer();
                            updateRightShow(Page::Equip);
                          });
  tabs("filter")->highlight(0);
  node<CheckBox>("btn_sp")->onChange([this](bool onlyOwn) {
    isSpShow_ = !onlyOwn;
    updateRightContainer(true);
    updateMiddleContainer();
  });
  onTap("btn_return",
        [this] {
          if (rightShowType_ == Page::Equip) return close();
          updateRightShow(Page::Equip);
        },
        {.sound = "none"});
  onTap("btn_rule", [this] {
    openWindow("new_text_rule", {{"title_name", "ELEMENT_EQUIP_RULE_TITLE"},
                                 {"rule", "ELEMENT_EQUIP_RULE_TEXT"},
                                 {"style", RuleStyle::BLUE}});
  });
}

bool ElementView::isForOthers(int item) const {
  const int owner = tables::elementEquip->partnerID(item);
  return owner != 0 && owner != hero_->getFirstTableID();
}

void ElementView::updateRightShow(Page page) {
  rightShowType_ = page;
  setShown({{"equip_container", page == Page::Equip},
            {"strth_container", page == Page::Strth},
            {"decompose_container", page == Page::Decompose}});
}

// -- The list

void ElementView::updateRightContainer(bool selectsFirst) {
  shown_ = showItems();
  std::erase_if(shown_, [this](const Piece& piece) {
    return selectElement_ != 0 && tables::elementEquip->element(piece.item()) != selectElement_;
  });
  if (selectsFirst) selected_ = shown_.empty() ? Piece() : shown_.front();
  list("list_equip")->show(shown_, [this](LayoutHost& cell, const Piece& piece) {
    ElementFrame frame = frameOf(piece);
    frame.hasTag = true;
    frame.tapped = [this, &cell, piece] {
      select(piece);
      markSelected(cell, piece);
    };
    setElementEquipBorder(*cell.node("frame"), frame);
    markSelected(cell, piece);
  });
  if (selectsFirst) list("list_equip")->scrollTo(0);
  updateStrthContainer();
  updateDecomposeContainer();
}

void ElementView::markSelected(LayoutHost& cell, const Piece& piece) {
  if (piece.id != selected_.id || piece.type != selected_.type) return;
  if (selectEffect_) selectEffect_->removeFromParent();
  selectEffect_ = addPulsingMark(*cell.node("frame"), 0.85f);
}

void ElementView::select(const Piece& piece) {
  selected_ = piece;
  updateMiddleContainer();
  updateStrthContainer();
  updateDecomposeContainer();
}

// -- The selected piece

void ElementView::updateMiddleContainer() {
  setShown({{"detail", selected_.id != 0}, {"txt_null", selected_.id == 0}});
  if (selected_.id == 0) return;
  const int item = selected_.item();
  setElementEquipBorder(*node("middle_item_container"), frameOf(selected_));
  showHeldCount(*this, "txt_num", "txt_jian", itemCount(item));
  setTexts({{"txt_name", tables::item->name(item)}, {"txt_desc", tables::item->desc2(item)}});
  CellList& texts = *list("attr_container");
  const Ref<Label> text = createLabel(createDescStr(), "body");
  text->setName("txt_attr");
  text->setContentSize({texts.contentSize().width - 20, 0});
  texts.clear();
  texts.push(text);
}

std::string ElementView::createDescStr() const {
  const ElementEquipTable& table = *tables::elementEquip;
  const int item = selected_.item();
  const bool isWorn = selected_.type == ElementItemSource::Equipping;
  const double rate = isWorn ? hero_->getElementEquipActiveRate(item) : 1;
  const double base = table.base(item), added = table.strth(item, selected_.lv);
  auto tidy = [](double value) { return std::round(value * 1e6) / 1e6; };
  const double total = tidy((base + added) * rate), bonus = tidy((base + added) * (rate - 1));
  std::string text = selected_.kind() == ElementEquipType::NORMAL
                         ? format(table.equipDsc(item), total, base, added, bonus)
                         : format(table.equipDsc(item), total, base, added);
  std::ranges::replace(text, '|', '\n');
  return text;
}

void ElementView::showSelectedOn(std::string_view container) {
  ElementFrame frame = frameOf(selected_);
  frame.level = selected_.lv;
  setElementEquipBorder(*node(container), frame);
}

void ElementView::updateStrthContainer() {
  if (selected_.id == 0) return;
  const ElementEquipTable& table = *tables::elementEquip;
  const int item = selected_.item(), level = selected_.lv;
  const bool isMax = level >= ElementStrthTable::maxLevel;
  auto addition = [&](int at) {
    return engine::numberText(table.strth(item, at)) + table.strthDscSuffix(item).value_or("");
  };
  showSelectedOn("strth_equip_container");
  setTexts({{"txt_now_lv", level},
            {"txt_strth_attr", table.strthDsc(item)},
            {"txt_strth_attr_now", addition(level)},
            {"txt_next_lv", level + 1},
            {"txt_strth_attr_next", addition(level + 1)}});
  setShown({{"strth_next_container", !isMax}, {"txt_max", isMax}});
  if (isMax) return;
  list("list_comsume")
      ->show(tables::elementStrth->cost(level, selected_.kind()),
             [](LayoutHost& cell, const ElementStrthTable::Amount& need) {
               showMaterial(cell, need.item);
               cell.setTexts({{"txt_num", format("%'d/%'d", need.count, itemCount(need.item))}});
               if (itemCount(need.item) < need.count) cell.label("txt_num")->setStyle("bad");
             });
}

void ElementView::updateDecomposeContainer() {
  if (selected_.id == 0) return;
  showSelectedOn("dec_equip_container");
  list("list_dec_recourse")
      ->show(tables::elementStrth->yield(selected_.lv, selected_.kind()),
             [](LayoutHost& cell, const ElementStrthTable::Amount& gain) {
               showMaterial(cell, gain.item);
               cell.setTexts({{"txt_num", countText(gain.count)},
                              {"txt_all", tr("ELEMENT_EQUIP_TEXT25", itemCount(gain.item))}});
             });
}

}  // namespace vyn
