#include "game/campus/dormitory/room_view/furniture_drawer.h"

#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

void showFitted(Node& container, const std::string& picture) {
  const Size room = container.contentSize();
  Sprite& shown = container.add(make<Sprite>(picture));
  const Size size = shown.contentSize();
  shown.setAnchor(engine::centerAnchor);
  shown.setPosition(room.width / 2, room.height / 2);
  shown.setScale(
      std::min(room.width / std::max(size.width, 1.f), room.height / std::max(size.height, 1.f)));
}

}  // namespace

FurnitureDrawer::FurnitureDrawer(LayoutHost& window, const RoomEditor& editor,
                                 std::function<void(int)> add)
    : window_(window), editor_(editor), add_(std::move(add)) {
  for (const char* list : {"scroll", "class_scroll"}) window.list(list)->setDragThreshold(5);
  window.node("furniture_container")->touch().setSwallow(true);
  window.onTap("hide_btn", [this] { slide(false); });
  window.onTap("show_btn", [this] { slide(true); });
  window.onTap("all_select_icon", [this] {
    if (mainType_ != 0) showClasses(0);
  });
  window.onTap("select_box", [this] {
    isShowOwnItem_ = !isShowOwnItem_;
    window_.setShown({{"select", isShowOwnItem_}});
    updateScrollList();
  });
  showClasses(0);
}

void FurnitureDrawer::setShown(bool isShown) {
  Node& drawer = *window_.node("furniture_container");
  drawer.stopActions();
  drawer.setPosition(drawer.position().x, 0);
  window_.setShown({{"furniture_container", isShown}, {"hide_btn", isShown}, {"show_btn", false}});
}

void FurnitureDrawer::slide(bool out) {
  Node& drawer = *window_.node("furniture_container");
  drawer.stopActions();
  drawer.run(ease(Ease::CubicOut,
                  moveTo(0.5, {drawer.position().x, out ? 0 : -drawer.contentSize().height})));
  window_.setShown({{"hide_btn", out}, {"show_btn", !out}});
}

void FurnitureDrawer::refreshCounts() { window_.list("scroll")->refresh(); }

void FurnitureDrawer::showClasses(int mainType) {
  const DormFurnitureMaintypeTable& mainTypes = *tables::dormFurnitureMaintype;
  const std::vector<int>& types = mainType == 0 ? mainTypes.ids() : mainTypes.subTypes(mainType);
  mainType_ = mainType;
  subType_ = nth(types, 1);
  window_.setShown({{"all_text", mainType == 0}, {"return_icon", mainType != 0}});
  window_.button("all_select_icon")->setHighlighted(mainType == 0);
  window_.list("class_scroll")->show(types, [this](LayoutHost& cell, int type) {
    showClassCell(cell, type);
  });
  window_.list("class_scroll")->scrollTo(0);
  updateScrollList();
}

void FurnitureDrawer::showClassCell(LayoutHost& cell, int type) {
  auto showRow = [&](const auto& table) {
    cell.setTexts({{"class_name_txt", table.name(type)}});
    showFitted(*cell.node("icon_pos"), table.icon(type));
  };
  if (mainType_ == 0) {
    showRow(*tables::dormFurnitureMaintype);
  } else {
    showRow(*tables::dormFurnitureSubtype);
  }
  cell.setShown({{"class_select_icon", mainType_ != 0 && type == subType_}});
  cell.onTap("container", [this, type] {
    if (mainType_ == 0) return showClasses(type);
    subType_ = type;
    window_.list("class_scroll")->refresh();
    updateScrollList();
  });
}

void FurnitureDrawer::updateScrollList() {
  showItems();
  window_.list("scroll")->scrollTo(0);
}

void FurnitureDrawer::showItems() {
  window_.list("scroll")->show(getFurnitureIds(), [this](LayoutHost& cell, int item) {
    showFitted(*cell.node("icon_container"), tables::dormFurnitureItem->icon(item));
    cell.setTexts({{"comfort_txt", tables::dormFurnitureItem->comfort(item)},
                   {"num_txt", format("%'d/%'d", freeCount(item), itemCount(item))}});
    cell.onTap("icon_container", [this, item] { add_(item); });
  });
}

std::vector<int> FurnitureDrawer::getFurnitureIds() const {
  std::vector<int> items;
  auto addAllOf = [&](int subType) {
    for (int item : tables::dormFurnitureSubtype->itemIds(subType)) {
      if (!isShowOwnItem_ || freeCount(item) > 0) items.push_back(item);
    }
  };
  if (mainType_ != 0) {
    addAllOf(subType_);
    return items;
  }
  for (int mainType : tables::dormFurnitureMaintype->ids()) {
    std::ranges::for_each(tables::dormFurnitureMaintype->subTypes(mainType), addAllOf);
  }
  return items;
}

int64_t FurnitureDrawer::freeCount(int item) const { return itemCount(item) - editor_.inUse(item); }

}  // namespace vyn
