#include "base/pictures/placing.h"
#include "game/events/minigames/fish/gambling/fish_gambling.h"
#include "game/events/minigames/fish/gambling/gambling_tables.h"
#include "game/items/backpack/backpack_window.h"
#include "game/items/backpack/sell_detail_window.h"
#include "game/shops/shop/shop_window.h"
#include "game/ui/window.h"
#include "names/ColorMode.h"
#include "names/EconomicType.h"
#include "names/ShopType.h"
#include "names/ui_align.h"

namespace vyn {
namespace {

constexpr const char* silverPicture = "windows/fish_gambling/fish_silver_coin.png";

// The window "fish_gambling_pledge": what the league gives silver coins for.
class FishGamblingPledgeWindow : public BackpackWindow {
  void willOpen(const Value& params) override {
    BackpackWindow::willOpen(params);
    onTap("make_button", [this] { openDetail(itemID); });
    node("sell_button")->setVisible(false);
    Node& action = *node("make_button");
    action.setPosition((action.position() + node("sell_button")->position()) * 0.5f);
  }

  void addTopBar() override {
    const int silver = tables::fishMisc->silverCoin;
    auto add = [this, silver] { openDetail(itemID ? itemID : silver); };
    addTopSidebar(*this, {.title = tr("FIGHT_FISH_PLEDGES"),
                          .money = {{.type = silver, .hasAddButton = true, .add = add},
                                    {.type = EconomicType::CRYSTAL, .hasAddButton = true}}});
  }
  void addInscriptionAssetsContainer() override {}
  void updateAssetsShowState(int) override {}

  std::vector<Backpack::Entry> getItemsByTypes(const Tab& tab) const override {
    std::vector<Backpack::Entry> entries = BackpackWindow::getItemsByTypes(tab);
    std::erase_if(entries, [](const Backpack::Entry& entry) {
      return !tables::activityFishGamblingPledge->isMortageItem(entry.itemID);
    });
    return entries;
  }

  void updateItemDetail(int item) override {
    BackpackWindow::updateItemDetail(item);
    showCoin(*node("img_currency"));
    setShown({{"price_bg", true}});
    setTexts({{"price_label", tr("ACTIVITY_FISH_GAMBLING_TEXT_17")},
              {"price_txt", tables::activityFishGamblingPledge->coinNumByItem(item)},
              {"detail_txt", tr("ACTIVITY_FISH_GAMBLING_TEXT_18")}});
  }

  void openDetail(int item) { openWindow("fish_gambling_sell_detail", {{"itemID", item}}); }

 public:
  static void showCoin(Node& place, const std::string& picture = silverPicture) {
    place.removeAllChildren();
    Ref<Sprite> icon = make<Sprite>(picture);
    displaySpriteOnContainer(icon, place);
  }
};
WINDOW(FishGamblingPledgeWindow)

// The window "fish_gambling_sell_detail" {itemID}: pledges items, or buys silver coins with
// crystals when it is opened for those.
class FishGamblingSellDetailWindow : public SellDetailWindow {
  bool isPurchase() const { return itemID == tables::fishMisc->silverCoin; }
  int64_t worth() const {
    return isPurchase() ? tables::fishMisc->crystalToCoin
                        : tables::activityFishGamblingPledge->coinNumByItem(itemID);
  }

  int64_t maxCount() const override {
    if (!isPurchase()) return SellDetailWindow::maxCount();
    return worth() > 0 ? selfPlayer().crystal / worth() : 0;
  }
  Reward rewardPerUnit() const override {
    return {tables::fishMisc->silverCoin, isPurchase() ? 1 : worth()};
  }

  void layout() override {
    SellDetailWindow::layout();
    unitPrice = worth();
    const std::string money = isPurchase() ? "images/icon/eco/icon_crystal.png" : silverPicture;
    FishGamblingPledgeWindow::showCoin(*node("img_currency1"), money);
    FishGamblingPledgeWindow::showCoin(*node("img_currency2"), money);
    setShown({{"sell", true}, {"sure_decompose_text", false}});
    auto text = [](int number) {
      return tr("ACTIVITY_FISH_GAMBLING_TEXT_" + std::to_string(number));
    };
    const std::string whole = text(isPurchase() ? 13 : 16);
    setTexts({{"sell", whole},
              {"txt_sell", whole},
              {"sell_label", text(isPurchase() ? 14 : 17)},
              {"total_label", whole},
              {"sell_num_label", text(isPurchase() ? 15 : 18)}});
    updateNum();
  }

  void sell() override {
    const Reward one = isPurchase() ? Reward{CRYSTAL_ICON, unitPrice} : Reward{itemID, 1};
    if (!picker_.check({one})) return;
    const Reward price{one.id, one.count * currentNum};
    const Reward silver{tables::fishMisc->silverCoin, rewardPerUnit().count * currentNum};
    offer(*this,
          {.cost = {price},
           .brings = {silver},
           .words = isPurchase() ? tr("ACTIVITY_FISH_GAMBLING_TEXT_12", currentNum)
                                 : tr("SELL_CONFIRM_AGAIN"),
           .colorMode = ColorMode::GREEN,
           .window = "alert_green",
           .settings = {{"align", ui_align::CENTER}}},
          [this] {
            const Done done = ifOk([this] {
              playSound("coin");
              close();
            });
            if (isPurchase()) return league_.buyCoins(currentNum, done);
            league_.pledge(itemID, currentNum, done);
          });
  }

  FishGambling& league_ = model<FishGambling>();
};
WINDOW(FishGamblingSellDetailWindow)

// The window "fish_gambling_shop", which takes gold coins.
class FishGamblingShopWindow : public ShopWindow {
  std::vector<int> getOpenList() const override { return {ShopType::FISH_GAMBLING}; }
  std::optional<int64_t> refreshCost() const override { return {}; }
  void updateTime() override { setTexts({{"txt_time", tr("FISH_FIGHT_SHOP_TEXT")}}); }
};
WINDOW(FishGamblingShopWindow)

}  // namespace
}  // namespace vyn
