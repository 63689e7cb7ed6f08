#include "base/tables/item.h"
#include "game/home/home_button.h"
#include "game/items/backpack/item_panel.h"
#include "game/items/common/item_texts.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/ItemType.h"

namespace vyn {
namespace {

// The window "fragment": the parts of equipment and of patterns, to be sold or made whole.
class FragmentWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this);
    addReturnPulse(*node("top_sidebar")->find("return_btn"));
    tabs("tabs")->setTabs({tr("BACKPACK_TEXT_7"), tr("BACKPACK_TEXT_9"), tr("BACKPACK_TEXT_10")},
                          [this](size_t) {
                            refreshDisplayOption();
                            list("list")->scrollTo(0);
                          });
    setTexts({{"detail_txt", tr("FRAGMENT_COMPOSE")}});
    onTap("sell_button", [this] { openWindow("sell_detail", {{"itemID", itemID_}}); });
    onTap("make_button", [this] { openWindow("fragment_make", {{"itemID", itemID_}}); });
    selfPlayer().loadBackpack(ifOk([this] { tabs("tabs")->choose(0); }));
  }

  void showState() override {
    refreshDisplayOption();
    updateItemDetail(itemID_);
  }

  void addReturnPulse(Node& back) {
    auto pulse = [&back] { back.run(forever(sequence(scaleTo(0.3, 1.5f), scaleTo(0.3, 1)))); };
    auto rest = [&back] {
      back.stopActions();
      back.setScale(1);
    };
    onTap(back, [this] { close(); }, {.scale = PressScale(), .press = pulse, .release = rest});
  }

  void refreshDisplayOption() {
    constexpr size_t perRow = 4;
    const size_t tab = tabs("tabs")->chosen().value_or(0);
    const std::vector<int> kinds[] = {{ItemType::EQUIPMENT_FRAGMENT, ItemType::REEL_FRAGMENT},
                                      {ItemType::EQUIPMENT_FRAGMENT},
                                      {ItemType::REEL_FRAGMENT}};
    std::vector<Backpack::Entry> entries = selfPlayer().getBackpack().getItemsByTypes(kinds[tab]);
    // Each row begins with its best.
    for (size_t first = 0; first < entries.size(); first += perRow) {
      std::ranges::reverse(
          std::span(entries).subspan(first, std::min(perRow, entries.size() - first)));
    }
    list("list")->show(entries, [this](LayoutHost& cell, const Backpack::Entry& entry) {
      showBackpackItem(cell, entry);
      onTap(cell, [this, item = entry.itemID] { updateItemDetail(item); },
            {.limit = {20, unlimited}});
    });
  }

  void updateItemDetail(int item) {
    itemID_ = item;
    showItemPanel(*this, item, -200);
    ItemPrice{.picture = "images/jinbi.png"}.showMoney(*node("img_currency"));
    const int price = tables::item->mana(item);
    setShown({{"price_bg", price > 0}});
    setTexts({{"price_txt", price}});
    button("sell_button")->setEnabled(price > 0);
  }

  int itemID_ = 0;
};
WINDOW(FragmentWindow)

// The window "fragment_make": how many items to make from the fragment `itemID`.
class FragmentMake : public BaseWindow {
  void willOpen(const Value& params) override {
    const ItemTable& items = *tables::item;
    from_ = params["itemID"].toInt();
    to_ = items.composeItem(from_);
    need_ = items.itemNum(from_);
    held_ = itemCount(from_);
    setTexts({{"name_txt", tr("FRAGMENT_COMPOSE") + items.name(to_)}, {"txt_to", items.name(to_)}});
    showItemIcon(*node("img_from"), from_);
    showItemIcon(*node("img_to"), to_);
    setShown({{"adjust_panel", !isBook()}});
    setCount(1);
    onHold(*node("add_button"), [this] { setCount(count_ + 1); });
    onHold(*node("sub_button"), [this] { setCount(count_ - 1); });
    onTap("max_button", [this] { setCount(max()); });
    onTap("make_button", [this] { compose(); }, {.sound = "hero_combine_equip"});
  }

  bool isBook() const { return tables::item->type(from_) == ItemType::BOOK_FRAGMENT; }
  int64_t max() const { return need_ > 0 ? std::min(held_ / need_, bagRoomFor(to_)) : 0; }

  void setCount(int64_t count) {
    count_ = std::max<int64_t>(std::min(count, max()), 1);
    const int64_t price = tables::item->composeMana(to_) * count_;
    setTexts({{"txt_from", format("%'d/%'d", held_, need_ * count_)},
              {"txt_num", format("%'d/%'d", count_, max())},
              {"price_num", price}});
    label("price_num")
        ->setTextColor(selfPlayer().mana < price ? Color{255, 0, 0, 255}
                                                 : Color{254, 113, 54, 255});
    button("sub_button")->setEnabled(count_ > 1);
    for (const char* more : {"add_button", "max_button"}) button(more)->setEnabled(count_ < max());
  }

  void compose() {
    if (need_ <= 0 || itemCount(from_) < need_) return toast(tr("ITEM_COMPOSE_NOT_ENOUGH"));
    if (isBook() && itemCount(to_) > 0) return toast(tr("ITEM_COMPOSE_BOOK_HAD"));
    if (!checkBagRoom({{to_, 1}})) return;
    selfPlayer().makeItem({{"item_id", to_}, {"item_num", count_}}, ifOk([this] { close(); }));
  }

  int from_ = 0, to_ = 0;
  int64_t need_ = 0, held_ = 0, count_ = 1;
};
WINDOW(FragmentMake)

const Registered<HomeButton> fragmentButton{{.id = "fragment",
                                             .bar = HomeBar::Bottom,
                                             .order = 25,
                                             .text = "HOME_FRAGMENTS",
                                             .picture = "images/icon/function/equipment.png"}};

}  // namespace
}  // namespace vyn
