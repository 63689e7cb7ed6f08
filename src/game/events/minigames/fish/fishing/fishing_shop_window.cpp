#include "base/tables/item.h"
#include "game/events/minigames/fish/fishing/fishing.h"
#include "game/shops/shop/shop_window.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

constexpr int pierShop = 97;  // its row among the shops

// The window "activity_fishing_shop": gear, bait and souvenirs.
class ActivityFishingShopWindow : public ShopWindow {
  void willOpen(const Value& params) override {
    follow(fishing_);
    // This shop has nothing below the list, so it may reach further down.
    constexpr float room = 70;
    CellList& shelves = *list("list");
    const Size size = shelves.contentSize();
    shelves.setPosition(shelves.position() - Point{0, room});
    shelves.setContentSize({size.width, size.height + room});
    ShopWindow::willOpen(params);
  }

  std::vector<int> getOpenList() const override { return {pierShop}; }
  void loadGoods(Done done) override { done(); }
  std::optional<int64_t> refreshCost() const override { return {}; }
  void updateTime() override {}
  void showState() override { updateItems(); }

  // Sold-out goods come last. Goods that need another item are left out until the player has it.
  std::vector<Ware> wares() override {
    const ActivityFishShopTable& shop = *tables::activityFishingShop;
    std::vector<Ware> offered, soldOut;
    for (int row = 1; row <= shop.getItemNum(); ++row) {
      const int needed = shop.needItem(row);
      if (needed > 0 && itemCount(needed) == 0) continue;
      (leftOf(row) == 0 ? soldOut : offered).push_back(wareOf(row));
    }
    offered.insert(offered.end(), soldOut.begin(), soldOut.end());
    return offered;
  }

  static int leftOf(int row) {
    const ActivityFishShopTable& shop = *tables::activityFishingShop;
    if (!shop.isLimited(row)) return -1;
    return std::max(shop.buyLimit(row) - static_cast<int>(model<Fishing>().bought(row)), 0);
  }

  Ware wareOf(int row) {
    const ActivityFishShopTable& shop = *tables::activityFishingShop;
    const int item = shop.itemID(row), limit = shop.buyLimit(row);
    const bool isLocked = fishing_.level().lev < shop.needLev(row);
    const char* limitText =
        shop.dailyRefresh(row) ? "ACTIVITY_FISHING_TEXT_21" : "ACTIVITY_FISHING_TEXT_22";
    std::string note = limit > 0 ? tr(limitText, fishing_.bought(row), limit) : "";
    if (isLocked) note = tr("ACTIVITY_FISHING_TEXT_20", shop.needLev(row));
    return {.goods = {item, 1},
            .name = tables::item->name(item),
            .price = shop.price(row),
            .money = moneyOf(row),
            .left = leftOf(row),
            .note = note,
            .isLocked = isLocked,
            .choose = [this, row] { offer(row); }};
  }

  static ShopMoney moneyOf(int row) {
    const ActivityFishShopTable& shop = *tables::activityFishingShop;
    return {shop.isForCoins(row) ? pierShop : shop.costType(row)};
  }

  void offer(int row) {
    constexpr int maxAtOnce = ActivityFishShopTable::maxAtOnce;
    const ActivityFishShopTable& shop = *tables::activityFishingShop;
    auto buy = [this, row](const Value& order) {
      fishing_.buy(row, order["num"].toInt(), ifOk([order] { order["done"](); }));
    };
    openWindow("activity_fishing_shop_detail",
               {{"itemID", shop.itemID(row)},
                {"itemNum", 1},
                {"sellPrice", shop.price(row)},
                {"sellType", moneyOf(row).type},
                {"max", [row] { return leftOf(row) < 0 ? maxAtOnce : leftOf(row); }},
                {"buy", buy}});
  }

  Fishing& fishing_ = model<Fishing>();
};
WINDOW(ActivityFishingShopWindow)

}  // namespace
}  // namespace vyn
