#include "base/tables/item.h"
#include "game/items/common/gain_ways.h"
#include "game/items/equip/equip_windows.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

bool hasRecipe(int item) { return nth(tables::item->compose(item), 1) != 0; }

// How many of each material; one that is listed twice counts twice.
std::vector<Reward> materialsOf(int item) {
  std::vector<Reward> materials;
  int position = 0;
  for (int material : tables::item->compose(item)) {
    auto same = std::ranges::find(materials, material, &Reward::id);
    if (same == materials.end()) same = materials.insert(same, {material});
    same->count += nth(tables::item->composeNum(item), ++position);
  }
  return materials;
}

bool lacks(const Reward& material) { return itemCount(material.id) < material.count; }

}  // namespace

void ItemComposeWindow::willOpen(const Value& params) {
  const Ref<Item> item = params["item"].as<Item>();
  if (!item) throw Error("item_compose: there is no item");
  path_ = {item->getTableID()};
  isShowGainWay_ = params["isCompose"] == Value(false) || !hasRecipe(path_.back());
  onTap("compose_btn", [this] { compose(); });
  onTap("switch_btn", [this] {
    isShowGainWay_ = !isShowGainWay_;
    showState();
  });
}

void ItemComposeWindow::showState() {
  const int item = path_.back();
  showPath();
  setTexts({{"item_name", tables::item->name(item)},
            {"item_held", tr("HAS_NUM", itemCount(item))},
            {"switch_btn", tr(isShowGainWay_ ? "HERO_MAIN_TEXT_27" : "GET_WAY_TEXT")}});
  setShown({{"recipe", !isShowGainWay_},
            {"gain_ways", isShowGainWay_},
            {"switch_btn", hasRecipe(item)}});
  if (isShowGainWay_) return showGainWays(*list("gain_ways"), item);
  showRecipe(item);
}

// Down to a material, or back up to one that is on the way.
void ItemComposeWindow::goTo(int item) {
  path_.erase(std::ranges::find(path_, item), path_.end());
  path_.push_back(item);
  isShowGainWay_ = !hasRecipe(item);
  showState();
}

void ItemComposeWindow::showPath() {
  list("path")->show(path_, [this](LayoutHost& cell, int item, size_t index) {
    showItemIcon(*cell.node("icon"), item);
    cell.setShown({{"arrow", index + 1 < path_.size()}});
    onTap(cell, [this, item] { goTo(item); });
  });
  list("path")->scrollToEntry(path_.size() - 1);
}

void ItemComposeWindow::showRecipe(int item) {
  list("materials")->show(materialsOf(item), [this](LayoutHost& cell, const Reward& material) {
    showItemIcon(*cell.node("icon"), material.id);
    cell.setTexts({{"name", tables::item->name(material.id)},
                   {"count", format("%'d/%'d", itemCount(material.id), material.count)}});
    cell.label("count")->setStyle(lacks(material) ? "bad" : "good");
    onTap(cell, [this, item = material.id] { goTo(item); }, {.scale = PressScale::times(0.97f)});
  });
  setTexts({{"price", tables::item->composeMana(item)}});
}

void ItemComposeWindow::compose() {
  const int item = path_.back();
  if (std::ranges::any_of(materialsOf(item), lacks)) return toast(tr("ITEM_COMPOSE_NOT_ENOUGH"));
  if (!checkBagRoom({{item, 1}}) || !checkFunds({{MANA_ICON, tables::item->composeMana(item)}}))
    return;
  selfPlayer().makeItem({{"item_id", item}}, ifOk([this] { afterCompose(); }));
}

// Leads back up as soon as there is enough of the material.
void ItemComposeWindow::afterCompose() {
  playSound("hero_combine_equip");
  events().send({event::ITEM_CHANGED, {}});
  if (path_.size() == 1) return close();
  const int whole = path_[path_.size() - 2];
  const bool needsMore = std::ranges::any_of(materialsOf(whole), [this](const Reward& material) {
    return material.id == path_.back() && lacks(material);
  });
  if (needsMore) return showState();
  goTo(whole);
}

WINDOW(ItemComposeWindow)

}  // namespace vyn
