#include "base/tables/item.h"
#include "base/widgets/frames.h"
#include "game/items/common/gain_ways.h"
#include "game/items/common/item_texts.h"
#include "game/items/inscription/inscription.h"
#include "game/state/backpack/inscription_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/ItemType.h"

namespace vyn {
namespace {

// The window "backpack_item_detail_window": what the item `itemID` is good for, and where it comes
// from.
class BackpackItemDetailWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const ItemTable& items = *tables::item;
    const int item = item_ = params["itemID"].toInt();
    showItemIcon(*node("item_icon"), item);
    setTexts({{"item_name", items.name(item)}});
    if (!items.canCompose(item).empty()) {
      addTitle("ITEM_DETAIL_CAN_COMPOSE");
      addIcons(items.canCompose(item));
    }
    if (const std::vector<int> wearers = items.hero(item); !wearers.empty()) {
      addTitle("ITEM_DETAIL_CAN_EQUIP");
      addIcons(wearers);
    }
    addTitle("ITEM_DETAIL_GAIN_WAY");
    if (items.type(item) == ItemType::INSCRIPTION) addMaking(item);
    const std::vector<Ref<Node>> ways = makeGainWays(item);
    for (const Ref<Node>& way : ways) list("list")->push(way);
    if (ways.empty() && items.type(item) != ItemType::INSCRIPTION) addRow("detail_none");
    fitDialogTo(*list("list"));
  }

  void showState() override { setTexts({{"item_held", tr("HAS_NUM", itemCount(item_))}}); }

  LayoutHost& addRow(const std::string& layout) {
    const Ref<BaseNode> row = make<BaseNode>();
    row->loadRes("windows/backpack_window/" + layout);
    list("list")->push(row);
    return *row;
  }

  void addTitle(const char* key) { addRow("detail_title").setTexts({{"title_name", tr(key)}}); }

  // Of items or heroes.
  void addIcons(const std::vector<int>& ids) {
    constexpr size_t perRow = 5;
    for (size_t first = 0; first < ids.size(); first += perRow) {
      std::vector<Reward> row;
      for (size_t i = first; i < std::min(first + perRow, ids.size()); ++i) row.push_back({ids[i]});
      showRewards(*addRow("detail_icons").node("bg"), row, {.gap = 12, .align = 0});
    }
  }

  void addMaking(int item) {
    const int kind = tables::inscription->itemType(tables::item->inscriptId(item));
    addRow("detail_make").onTap("make_btn", [this, kind] {
      model<Inscription>().setCurrentInscriptionType(kind);
      openWindow("inscription_make");
    });
  }

  int item_ = 0;
};
WINDOW(BackpackItemDetailWindow)

}  // namespace
}  // namespace vyn
