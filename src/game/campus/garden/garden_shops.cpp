// The garden's two shops, for seeds and for nectar. Each is a list of offers and a window that asks
// how many.

#include "base/tables/item.h"
#include "base/widgets/price_button.h"
#include "game/campus/garden/flower_facts.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/rewards/item_desc.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

struct GardenOffer {
  int id, item, count, price;
  const char* money;  // as the asset table knows it
  int64_t balance;
  int limit = 0, bought = 0;

  static GardenOffer ofSeeds(int id) {
    const ActivityGardenSeedShopTable& table = *tables::activityGardenSeedShop;
    return {
        id,
        table.itemId(id),
        1,
        table.sellPrice(id),
        table.sellType(id) == table.Crystals ? "crystal" : "gold_seed",
        table.sellType(id) == table.GoldSeeds ? model<Garden>().goldSeed() : selfPlayer().crystal};
  }
  static GardenOffer ofNectar(int id) {
    const ActivityGardenShopTable& table = *tables::activityGardenShop;
    const Garden& garden = model<Garden>();
    return {id,       table.itemId(id), table.itemNum(id),  table.sellPrice(id),
            "nectar", garden.nectar(),  table.buyLimit(id), garden.exchangeTimes(id)};
  }

  int64_t max() const {
    const int64_t paid = price > 0 ? std::max<int64_t>(balance / price, 0) : 0;
    return limit > 0 ? std::clamp<int64_t>(limit - bought, 0, paid) : paid;
  }
  // For checkFunds(), which doesn't know the garden's money.
  std::vector<Reward> missing() const {
    return balance < price ? std::vector{coins(money, price)} : std::vector<Reward>();
  }
  void showPrice(LayoutHost& host, const char* name, int times = 1) const {
    const Ref<PriceLabel> label = host.node<PriceLabel>(name);
    label->setMoney(moneyIcon(money));
    label->setText(num2ThousandsStr(int64_t{price} * times));
  }
  const char* buttonStyle() const {
    return money == std::string_view("crystal") ? "gold" : "green";
  }
  static std::string moneyIcon(const std::string& name) {
    return tables::asset->transparentIcon(tables::asset->getIdByBackendName(name).value_or(0));
  }
};

class GardenShopWindow : public BaseWindow {
 protected:
  void openShop(const char* title, const char* money, const Detail<int64_t>& balance) {
    label("title")->setText(tr(title));
    node<PriceLabel>("own_num_txt")->setMoney(GardenOffer::moneyIcon(money));
    balance_ = &balance;
    follow(garden_);
    follow(selfPlayer());
    showMainTop(false);
  }

  void showOffer(LayoutHost& cell, const GardenOffer& offer, const char* buyWindow) {
    setItemAndAddTips(*cell.node("icon"), offer.item, offer.count);
    PriceButton& button = *cell.node<PriceButton>("buy_btn");
    button.setStyle(offer.buttonStyle());
    button.setMoney(GardenOffer::moneyIcon(offer.money));
    button.setPrice(offer.price, offer.balance);
    cell.setTexts({{"name", tables::item->name(offer.item)}});
    if (offer.limit > 0)
      cell.setTexts({{"limit", tr("STICK_BLESS_BUY_LIMIT", offer.bought, offer.limit)}});
    cell.onTap("buy_btn", [this, offer, buyWindow] {
      if (!checkBagRoom({{offer.item, offer.count}})) return;
      openWindow(buyWindow, {{"id", offer.id}, {"itemID", offer.item}});
    });
  }

  Garden& garden_ = model<Garden>();

 private:
  void showState() override {
    setTexts({{"own_num_txt", (*balance_)()}, {"crystal_num_txt", selfPlayer().crystal}});
    list("offers")->refresh();
  }
  void willClose(const Value&) override { showMainTop(true); }

  static void showMainTop(bool visible) {
    withWindow("garden", [visible](BaseWindow& garden) {
      garden.node("top_container")->setVisible(visible);
    });
  }

  const Detail<int64_t>* balance_ = nullptr;
};

class GardenFlowerShopWindow : public GardenShopWindow {
  void willOpen(const Value&) override {
    list("offers")->show(tables::activityGardenSeedShop->ids(), [this](LayoutHost& cell, int id) {
      showOffer(cell, GardenOffer::ofSeeds(id), "garden_flower_sure_buy");
    });
    openShop("GARDEN_SEED_SHOP", "gold_seed", garden_.goldSeed);
  }
};

class GardenNectarShopWindow : public GardenShopWindow {
  void willOpen(const Value&) override {
    list("offers")->show(table_.ids(), [this](LayoutHost& cell, int id) {
      showOffer(cell, GardenOffer::ofNectar(id), "garden_nectar_sure_exchange");
      showLock(cell, id);
    });
    openShop("GARDEN_NECTAR_SHOP", "nectar", garden_.nectar);
    serverTime().every(1, *this, [this] {
      for (size_t index = 0; int id : table_.ids()) {
        if (const Ref<LayoutHost> cell = list("offers")->cell(index++)) showLock(*cell, id);
      }
    });
  }

  void showLock(LayoutHost& cell, int id) const {
    const int64_t left = table_.opens(id, garden_.period().start) - serverTime().getServerTime();
    const bool isLocked = left > 0;
    cell.setShown({{"offer", !isLocked}, {"locked", isLocked}});
    if (!isLocked) return;
    cell.setTexts({{"open_time", tr("GARDEN_SHOP_ITEM_OPEN_TIME",
                                    secondsToString1(static_cast<double>(left)))}});
  }

  const ActivityGardenShopTable& table_ = *tables::activityGardenShop;
};

// {id}, the row of its shop.
class GardenBuyWindow : public BaseWindow {
 protected:
  virtual GardenOffer offer() const = 0;
  virtual void describe() = 0;
  virtual void buy(int count, Done done) = 0;

  int id_ = 0;

 private:
  void willOpen(const Value& params) override {
    id_ = params["id"].toInt();
    setItemBorder(*node("icon"), offer().item, {.num = offer().count});
    label("name")->setText(tables::item->name(offer().item));
    offer().showPrice(*this, "price");
    node("ok")->setStyle(offer().buttonStyle());
    describe();
    picker_.attach(
        *this, {.max = [this] { return offer().max(); }, .brings = {offer().item, offer().count}},
        [this](int count) { offer().showPrice(*this, "total", count); });
    follow(model<Garden>());
    follow(selfPlayer());
    onTap("ok", [this] {
      if (!picker_.check(offer().missing())) return;
      buy(picker_.count(), ifOk([this] { close(); }));
    });
  }
  void showState() override { picker_.refresh(); }

  CountPicker picker_;
};

class GardenFlowerSureBuyWindow : public GardenBuyWindow {
  GardenOffer offer() const override { return GardenOffer::ofSeeds(id_); }
  void buy(int count, Done done) override { model<Garden>().buySeed(id_, count, done); }

  void describe() override {
    const std::optional<int> flower = tables::activityGardenFlower->getBySeedId(offer().item);
    if (flower) return showFlowerFacts(*this, Garden::getFlowerInfos(*flower));
    label("desc")->setText(tables::item->desc1(offer().item));
  }
};

class GardenNectarSureExchangeWindow : public GardenBuyWindow {
  GardenOffer offer() const override { return GardenOffer::ofNectar(id_); }
  void buy(int count, Done done) override { model<Garden>().exchange(id_, count, done); }
  void describe() override { label("desc")->setText(getItemDesc(offer().item)); }
};

}  // namespace

WINDOW(GardenFlowerShopWindow)
WINDOW(GardenNectarShopWindow)
WINDOW(GardenFlowerSureBuyWindow)
WINDOW(GardenNectarSureExchangeWindow)

}  // namespace vyn
