#include "game/items/backpack/backpack_window.h"

#include "base/tables/item.h"
#include "game/home/home_button.h"
#include "game/items/backpack/item_action.h"
#include "game/items/backpack/item_panel.h"
#include "game/items/common/item_texts.h"
#include "game/items/inscription/inscription.h"
#include "game/items/inscription/material_bar.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/BackPackFilterType.h"
#include "names/ItemType.h"
#include "names/event.h"

namespace vyn {
namespace {

int64_t sortKey(const Backpack::Entry& entry, int filterType) {
  switch (filterType) {
    case BackPackFilterType::QUALITY:
      return entry.itemQuality;
    case BackPackFilterType::NUM:
      return entry.itemNum;
    case BackPackFilterType::LEVEL:
      return tables::item->level(entry.itemID);
    case BackPackFilterType::TIME:
      return entry.itemTime;
    default:
      return entry.itemID;
  }
}

}  // namespace

void BackpackWindow::willOpen(const Value&) {
  addTopBar();
  addLeftList();
  addInscriptionAssetsContainer();
  onTap("sell_button", [this] { openWindow("sell_detail", {{"itemID", itemID}}); });
  onTap("make_button", [this] { useItem(*this, itemID); });
  onTap("sort_button", [this] {
    if (!sort_) return;
    openWindow("backpack_sort",
               {{"filterType", sort_->filterType}, {"filterOrder", sort_->filterOrder}});
  });
  const bool isLate = !selfPlayer().hasBackpack();
  selfPlayer().loadBackpack(ifOk([this, isLate] {
    const int saved = selfPlayer().backpack_sort_type;
    sort_ = Sort{saved / 2 + 1, saved % 2 == 0};
    if (!isLate) return;
    // It marks its first item, but opens no panel unasked.
    readEntries();
    if (!entries_.empty()) itemID = entries_.front().itemID;
    showEntries();
  }));
}

void BackpackWindow::showState() {
  if (!sort_) return;
  readEntries();
  // After an item is used up, nothing is selected.
  const bool hasSelected = itemID == 0 || node("item_detail")->visible();
  if (hasSelected) {
    if (itemCount(itemID) > 0) {
      select(itemID);
    } else {
      selectFirst();
    }
  }
  showEntries();
}

void BackpackWindow::didOpen(const Value&) { model<Inscription>().handleExchangeMaterials(); }

void BackpackWindow::willClose(const Value&) {
  if (sort_) selfPlayer().saveFilterType(sort_->filterType * 2 - (sort_->filterOrder ? 2 : 1));
  dispatchEvent(event::MAIN_SCENE_ACTION_START, {{"params", Value::record()}});
}

// -- Tabs

std::vector<BackpackWindow::Tab> BackpackWindow::leftTabs() const {
  using T = ItemType;
  return {{"BACKPACK_TEXT_7",
           {T::EQUIPMENT, T::STONE, T::CONSUMABLES, T::REEL, T::EQUIPMENT_FRAGMENT,
            T::REEL_FRAGMENT, T::PET_STONE, T::PET_EQUIP, T::INSCRIPTION}},
          {"BACKPACK_TEXT_8", {T::CONSUMABLES}},
          {"BACKPACK_TEXT_9", {T::EQUIPMENT, T::PET_EQUIP}},
          {"BACKPACK_TEXT_10", {T::REEL}},
          {"BACKPACK_TEXT_11", {T::STONE}},
          {"BACKPACK_TEXT_12", {T::EQUIPMENT_FRAGMENT, T::REEL_FRAGMENT}},
          {"BACKPACK_TEXT_13", {T::INSCRIPTION}}};
}

std::vector<Backpack::Entry> BackpackWindow::getItemsByTypes(const Tab& tab) const {
  return selfPlayer().getBackpack().getItemsByTypes(tab.types);
}

void BackpackWindow::addLeftList() {
  tabs_ = leftTabs();
  std::vector<std::string> titles;
  for (const Tab& tab : tabs_) titles.push_back(tr(tab.text));
  TabBar& bar = *tabs("scroll");
  bar.setTabs(titles, [this](size_t tab) { showTab(tab); });
  bar.highlight(0);
  double wait = 0;
  for (const Ref<Button>& entry : bar.tabs()) {
    entry->cascadeOpacityBelow();
    entry->setOpacity(0);
    entry->run(
        sequence(delay(wait), moveBy(0, {-200, 0}), together(moveBy(0.2, {200, 0}), fadeIn(0.2))));
    wait += 0.12;
  }
}

void BackpackWindow::showTab(size_t tab) {
  if (tab == displayOption_) return;
  displayOption_ = tab;
  readEntries();
  selectFirst();
  showEntries();
  list("list")->scrollTo(0);
}

// -- The list

void BackpackWindow::readEntries() {
  if (!sort_) return;
  entries_ = getItemsByTypes(tabs_[displayOption_]);
  std::ranges::stable_sort(entries_, {}, [sort = *sort_](const Backpack::Entry& entry) {
    const int64_t key = sortKey(entry, sort.filterType);
    return sort.filterOrder ? -key : key;
  });
}

void BackpackWindow::showEntries() {
  list("list")->show(entries_, [this](LayoutHost& cell, const Backpack::Entry& entry) {
    showBackpackItem(cell, entry);
    if (entry.itemID == itemID) addClickEffects(cell);
    onTap(cell, [this, &cell, item = entry.itemID] {
      select(item);
      addClickEffects(cell);
    });
  });
}

void BackpackWindow::addClickEffects(LayoutHost& cell) {
  if (highlight_) highlight_->removeFromParent();
  highlight_ = addPulsingMark(*cell.node("container"));
}

void BackpackWindow::updateItems() {
  updateItemDetail(itemID);
  refreshDisplayOption();
}

void BackpackWindow::refreshDisplayOption() {
  readEntries();
  showEntries();
}

void BackpackWindow::refreshDisplayOptionAfterSell() {
  readEntries();
  if (itemCount(itemID) <= 0) selectFirst();
  showEntries();
}

void BackpackWindow::getSortOrder(const Value& params) {
  sort_ = Sort{params["filterType"].toInt(), static_cast<bool>(params["filterOrder"])};
  readEntries();
  if (!entries_.empty()) selectFirst();
  showEntries();
  list("list")->scrollTo(0);
}

// -- The selected item

void BackpackWindow::select(int item) {
  updateItemDetail(item);
  updateAssetsShowState(item);
}

void BackpackWindow::selectFirst() {
  if (entries_.empty()) return node("item_detail")->setVisible(false);
  select(entries_.front().itemID);
}

void BackpackWindow::updateItemDetail(int item) {
  itemID = item;
  showItemPanel(*this, item, 200);
  const ItemPrice price = ItemPrice::of(item);
  price.showMoney(*node("img_currency"));
  setShown({{"price_bg", price.amount > 0},
            {"txt_sell", price.way == ItemPrice::Sell},
            {"decompose_text", price.way != ItemPrice::Sell}});
  button("sell_button")->setEnabled(price.amount > 0);
  setTexts({{"price_label", tr(price.way == ItemPrice::ResolveInscription ? "RESOLVE_GET_TEXT"
                                                                          : "SELL_UNIT_PRICE")},
            {"price_txt", price.amount},
            {"detail_txt", tr(itemActionLabel(item))}});
}

// -- The bars

void BackpackWindow::addTopBar() { addTopSidebar(*this); }

void BackpackWindow::addInscriptionAssetsContainer() {
  const Ref<Node> materials = make<EcoDisplaySidebar>(inscriptionMaterials());
  materials->setName("asset_container");
  materials->setAnchor(1, 0.5f);
  materials->setVisible(false);
  node<LayoutHost>("top_sidebar")->contentView()->find("eco_sidebar")->addChild(materials);
  addName(materials);
}

void BackpackWindow::updateAssetsShowState(int item) {
  const bool isInscription = tables::item->type(item) == ItemType::INSCRIPTION;
  const Ref<Node> materials = node("asset_container");
  for (const Ref<Node>& bar : materials->parent()->children()) {
    bar->setVisible((bar == materials) == isInscription);
  }
}

WINDOW(BackpackWindow)

namespace {

// The window "equipment_backpack": only what can be worn, over the card of a slot.
class EquipmentBackpackWindow : public BackpackWindow {
  std::vector<Tab> leftTabs() const override { return {{"BACKPACK_TEXT_7", {}}}; }

  std::vector<Backpack::Entry> getItemsByTypes(const Tab&) const override {
    std::vector<Backpack::Entry> entries = selfPlayer().getBackpack().getItems();
    std::erase_if(entries,
                  [](const auto& entry) { return tables::item->isEquipment(entry.itemID) != 1; });
    return entries;
  }

  void addTopBar() override {
    addTopSidebar(*this, {.title = tr("ITEM_EQUIPMENT_BACKPACK"), .hasMoney = false});
  }
};
WINDOW(EquipmentBackpackWindow)

// The window "backpack_sort": by what the bag is sorted, and which way.
class BackpackSortWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    choice_ = {{"filterType", params["filterType"].toInt()},
               {"filterOrder", static_cast<bool>(params["filterOrder"])}};
    for (const Option& option : options_) {
      node(option.node)->find("caption").as<Label>()->setText(tr(option.text));
      onTap(option.node, [this, &option] {
        choice_.set(option.field, option.value);
        showMarks();
      });
    }
    showMarks();
    onTap("confirm_button", [this] {
      for (const char* name : {"backpack", "equipment_backpack", "fish_gambling_pledge"}) {
        withWindow<BackpackWindow>(name,
                                   [this](BackpackWindow& bag) { bag.getSortOrder(choice_); });
      }
      close();
    });
  }

  void showMarks() {
    for (const Option& option : options_) {
      node(option.node)->find("click_on")->setVisible(choice_[option.field] == option.value);
    }
  }

  struct Option {
    const char *node, *text, *field;
    Value value;
  };
  const Option options_[6] = {
      {"default_btn", "BACKPACK_SORT_DEFAULT", "filterType", BackPackFilterType::DEFAULT},
      {"quality_btn", "BACKPACK_SORT_QUALITY", "filterType", BackPackFilterType::QUALITY},
      {"own_num_btn", "BACKPACK_SORT_NUM", "filterType", BackPackFilterType::NUM},
      {"time_btn", "BACKPACK_SORT_TIME", "filterType", BackPackFilterType::TIME},
      {"in_order_btn", "BACKPACK_SORT_DOWN", "filterOrder", true},
      {"inverted_order_btn", "BACKPACK_SORT_UP", "filterOrder", false}};
  Value choice_;
};
WINDOW(BackpackSortWindow)

const Registered<HomeButton> bagButton{{.id = "backpack",
                                        .bar = HomeBar::Bottom,
                                        .order = 20,
                                        .text = "BACKPACK",
                                        .picture = "images/icon/function/bag.png"}};

}  // namespace
}  // namespace vyn
