#include "base/pictures/placing.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "base/widgets/chosen_tab.h"
#include "game/campus/dormitory/dorm_tables.h"
#include "game/items/common/item_texts.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/hero_picker/speak_cell.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/window.h"
#include "names/FurnitureType.h"
#include "names/ItemType.h"
#include "names/StorageType.h"
#include "names/mid.h"

// Making furniture: first a drawing from fragments, then the piece itself from materials.
namespace vyn {
namespace {

using FurnitureTabs = std::vector<std::pair<const char*, int>>;
const FurnitureTabs factoryTabs{{"btn_furniture", FurnitureType::FURNITURE},
                                {"btn_decoration", FurnitureType::DECORATION},
                                {"btn_electronic", FurnitureType::ELECTRONIC},
                                {"btn_fixture", FurnitureType::FIXTURE}};

// Begins with the first.
void setUpFurnitureTabs(LayoutHost& window, const FurnitureTabs& tabs,
                        const std::function<void(int)>& show) {
  auto choose = [&window, tabs, show](int chosen) {
    for (const auto& [name, type] : tabs) {
      showChosen(*window.button(name), type == chosen);
      window.button(name)->touch().setEnabled(type != chosen);
    }
    show(chosen);
    window.list("item_list")->scrollTo(0);
  };
  for (const auto& [name, type] : tabs) {
    window.onTap(name, [choose, type = type] { choose(type); }, {.sound = "ui_switch_page"});
  }
  choose(tabs.front().second);
}

int drawingOf(int furniture) { return tables::dormFurnitureItem->paper(furniture); }

struct DrawingFragments {
  explicit DrawingFragments(int furniture)
      : item(nth(tables::item->compose(drawingOf(furniture)), 1)),
        needed(nth(tables::item->composeNum(drawingOf(furniture)), 1)),
        held(itemCount(item)) {}
  bool areEnough() const { return held >= needed; }
  int item, needed;
  int64_t held;
};

std::vector<Reward> materialsOf(int furniture) {
  return rewardsOf(tables::item->compose(furniture), tables::item->composeNum(furniture));
}

// In the middle of the container, with a plus between each two.
void showMaterials(Node& container, int furniture) {
  container.removeAllChildren();
  const float side = container.contentSize().height, gap = side / 4 - 1 + 29;
  Node& row = container.add(make<Node>());
  float end = -gap;
  for (const Reward& material : materialsOf(furniture)) {
    if (material.id == 0) continue;
    if (end > 0) {
      addPicture(row, "windows/furniture_factory/plus2.png", centerAnchor,
                 {end + gap / 2, side / 2});
    }
    Node& slot = row.add(make<Node>());
    slot.setContentSize({side, side});
    slot.setPosition(end + gap, 0);
    setItemAndAddTips(slot, material.id, material.count);
    end += gap + side;
  }
  row.setPosition((container.contentSize().width - end) / 2, 0);
}

class FurnitureFactoryWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    onTap("btn_add", [this] { offerGlue(); });
    onTap("glue_touch", [] { toast(tr("GLUE_TIP")); }, {.swallow = false, .scale = PressScale()});
    onTap("btn_storage", [this] { openWindow("furniture_storage"); });
    onTap("btn_make", [this] { offerMaking(); });
    onTap("btn_detail", [this] {
      openWindow("backpack_item_detail_window", {{"itemID", DrawingFragments(chosen_).item}});
    });
    onTap("btn_compose", [this] {
      if (!checkBagRoom({{drawingOf(chosen_), 1}})) return;
      selfPlayer().makeItem({{"item_id", drawingOf(chosen_)}}, ifOk([this] { choose(chosen_); }));
    });
    setUpFurnitureTabs(*this, factoryTabs, [this](int type) { showDrawings(type); });
  }

  void showState() override {
    list("item_list")->refresh();
    updateBottomContainer();
  }

  void updateBottomContainer() {
    const bool hasDrawing = chosen_ != 0 && itemCount(drawingOf(chosen_)) > 0;
    setTexts({{"glue_num", format("%'d/%'d", selfPlayer().glue, tables::misc->glueBuyLimit)}});
    setShown({{"compose_container", hasDrawing}, {"piece_container", chosen_ != 0 && !hasDrawing}});
    if (hasDrawing) {
      node("compose_item")->removeAllChildren();
      setItemAndAddTips(*node("compose_item"), chosen_);
      showMaterials(*node("material"), chosen_);
    } else if (chosen_ != 0) {
      const DrawingFragments fragments(chosen_);
      showItemIcon(*node("piece_item"), fragments.item);
      const float share = static_cast<float>(fragments.held) / static_cast<float>(fragments.needed);
      fillBar(*picture("pieceBar"), 384, fragments.areEnough() ? 1 : share);
      setTexts({{"piece_num", format("%'d/%'d", fragments.held, fragments.needed)}});
      setShown({{"btn_compose", fragments.areEnough()}, {"btn_detail", !fragments.areEnough()}});
    }
  }

 private:
  // First what can be put together, then by level.
  void showDrawings(int type) {
    auto levelOf = [](int furniture) { return tables::item->level(drawingOf(furniture)); };
    std::vector<int> listed = tables::dormFurnitureItem->getIds();
    std::erase_if(listed, [&](int furniture) {
      return tables::dormFurnitureItem->subtype(furniture) != type || drawingOf(furniture) == 0 ||
             levelOf(furniture) > selfPlayer().lev;
    });
    std::ranges::stable_sort(listed, {}, [&](int furniture) {
      return std::pair(!DrawingFragments(furniture).areEnough(), levelOf(furniture));
    });
    list("item_list")->show(listed, [this](LayoutHost& cell, int furniture) {
      const bool isHeld = itemCount(drawingOf(furniture)) > 0;
      const bool canCompose = DrawingFragments(furniture).areEnough();
      setItemBorder(*cell.node("icon"), drawingOf(furniture), {.gray = !isHeld});
      cell.setShown({{"can_make", !isHeld && canCompose},
                     {"not_have", !isHeld && !canCompose},
                     {"chosen", furniture == chosen_}});
      cell.onTap("icon", [this, furniture] { choose(furniture); });
    });
    choose(nth(listed, 1));
  }

  void choose(int furniture) {
    chosen_ = furniture;
    list("item_list")->refresh();
    updateBottomContainer();
    for (const char* place : {"tips", "piece"}) node(place)->removeAllChildren();
    if (furniture == 0) return;
    showPiece(*node("piece"), tables::dormFurnitureItem->icon(furniture));
    const ItemTable& items = *tables::item;
    const std::string line =
        tr("FURNITURE_COMPOSE_INFOMATION", items.name(drawingOf(furniture)), items.name(furniture),
           tables::dormFurnitureItem->comfort(furniture), items.glue(furniture));
    node("tips")->add(make<SpeakCell>(Speech{.msgs = {line}, .times = {100}})).onclick();
  }

  // As large as fits.
  static void showPiece(Node& place, const std::string& path) {
    const Ref<Sprite> piece = make<Sprite>(path);
    const Size room = place.contentSize(), size = piece->contentSize();
    piece->setScale(std::min(room.width / size.width, room.height / size.height));
    displaySpriteOnContainer(piece, place, false);
  }

  void offerGlue() {
    const int bought = selfPlayer().buyGlueTimes,
              price = tables::refreshCost->buyGlueCost(bought + 1);
    if (selfPlayer().glue >= tables::misc->glueBuyLimit) return toast(tr("GLUE_LIMIT"));
    if (bought >= tables::vip->numGlue(selfPlayer().vip)) {
      return toast(withVipHint(tr("BUY_GLUE_VIP_NOT_ENOUGH")));
    }
    const Value question = Value::list({tr("GLUE_REFRESH", tables::misc->glueBuyNumber, price),
                                        tr("GLUE_REFRESH_CONTINUE", bought)});
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = question}, [this] {
      Ask(selfPlayer(), mid::BUY_GLUE)
          .onOk([bought = selfPlayer().buyGlueTimes](const Value& reply) {
            selfPlayer().setBuyGlueTimes(reply["buy_glue_times"].toInt(bought));
          })
          .then(ifOk([this] { updateBottomContainer(); }));
    });
  }

  void offerMaking() {
    const bool lacksMaterial = std::ranges::any_of(
        materialsOf(chosen_),
        [](const Reward& material) { return itemCount(material.id) < material.count; });
    if (selfPlayer().glue < tables::item->glue(chosen_)) return toast(tr("GLUE_NOT_ENOUGH"));
    if (lacksMaterial) return toast(tr("FURNITURE_MATERIAL_NOT_ENOUGH"));
    openWindow("produce_confirm", {{"item", chosen_}});
  }

  int chosen_ = 0;  // none on an empty tab
};
WINDOW(FurnitureFactoryWindow)

// What making the furniture `item` takes.
class ProduceConfirmWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    const int item = params["item"].toInt();
    setItemAndAddTips(*node("item"), item);
    showMaterials(*node("material"), item);
    setTexts({{"name", tables::item->name(item)},
              {"held", tr("FURNITURE_HELD", itemCount(item))},
              {"glue", tr("FURNITURE_GLUE_COST", tables::item->glue(item))}});
    onTap("btn_ok", [this, item] {
      if (!checkBagRoom({{item, 1}})) return;
      selfPlayer().makeItem({{"item_id", item}}, ifOk([this, item] {
                              toast(tr("FURNITURE_MADE", tables::item->name(item)));
                              close();
                            }));
    });
  }
};
WINDOW(ProduceConfirmWindow)

// The furniture and the materials that the player has.
class FurnitureStorageWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    FurnitureTabs all = factoryTabs;
    all.emplace_back("btn_material", StorageType::MATERIAL);
    setUpFurnitureTabs(*this, all, [this](int type) {
      type_ = type;
      showState();
    });
  }

  void showState() override {
    std::vector<int> listed = tables::item->getItemsByTypes(ItemType::FURNITURE);
    std::erase_if(listed, [type = type_](int item) {
      const bool belongs = type == StorageType::MATERIAL
                               ? tables::item->subType(item) == ItemType::FURNITURE
                               : tables::dormFurnitureItem->subtype(item) == type;
      return !belongs || itemCount(item) < 1;
    });
    list("item_list")->show(listed, [](LayoutHost& cell, int item) {
      setItemAndAddTips(*cell.node("icon"), item, itemCount(item));
    });
  }

 private:
  int type_ = 0;
};
WINDOW(FurnitureStorageWindow)

}  // namespace
}  // namespace vyn
