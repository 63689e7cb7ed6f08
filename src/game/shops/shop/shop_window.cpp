#include "game/shops/shop/shop_window.h"

#include "base/console.h"
#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/refresh_cost.h"
#include "base/widgets/price_button.h"
#include "engine/scene/input.h"
#include "game/home/home_button.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/ShopMessageType.h"
#include "names/ShopType.h"
#include "names/currencyType.h"
#include "names/event.h"

namespace vyn {

WINDOW(ShopChangeWindow)

namespace {

int purchasesLeftOf(int shopType, const ShopItemRecord& goods) {
  const int limit = nth(tables::shop->limitTimes(shopType), goods.index);
  const bool isSuit = tables::item->skinModel(goods.item_id) != 0;
  if (goods.isbuy == 1 || (isSuit && selfPlayer().hasSkin(goods.item_id))) return 0;
  return limit > 0 ? std::max(limit - goods.buy_times, 0) : -1;
}

// All goods for gold whose number is limited: what is left of them, as far as the bag has room.
struct Basket {
  Value list = Value::list(), nums = Value::list();
  int64_t gold = 0;
  std::vector<Reward> goods = {};
};
Basket allForGold(int shopType) {
  Basket basket;
  for (const ShopItemRecord& goods : model<Shop>().items(shopType)) {
    if (goods.sell_type != currencyType::MANA) continue;
    int64_t room = bagRoomFor(goods.item_id);
    for (const Reward& other : basket.goods) room -= other.id == goods.item_id ? other.count : 0;
    const int64_t packs = room / std::max<int64_t>(goods.item_num, 1);
    const int64_t times = std::min<int64_t>(purchasesLeftOf(shopType, goods), packs);
    if (times <= 0) continue;
    basket.list.add(goods.index);
    basket.nums.add(times);
    basket.gold += goods.sell_price * times;
    basket.goods.push_back({goods.item_id, goods.item_num * times});
  }
  return basket;
}

const Registered<Feature> shops{{.name = "shop",
                                 .load = [](Done done) { model<Shop>().loadShopList({}, done); },
                                 .opensAnyway = true}};

const Registered<HomeButton> shopButton{{.id = "shop",
                                         .text = "SHOP_TITLE",
                                         .picture = "images/icon/function/shop.png",
                                         .function = FunctionID::ID_SHOP}};

}  // namespace

void ShopWindow::willOpen(const Value& params) {
  addTopSidebar(*this);
  onTap("refresh_button", [this] { offerRefresh(); });
  onTap("buy_all", [this] { offerAllForGold(); });
  onTap("change_button", [this] {
    openWindow(changeWindow(), {{"window", name()}, {"tabs", getOpenList()}});
  });
  onTap("keeper", [this] { say(tables::shop->dialogClick(shopType_)); }, {.sound = "none"});

  follow(shop_);
  listen(event::SHOP_DIALOG, *this, [this](const Event& event) {
    const bool hasBought = event["messageType"].toInt() == ShopMessageType::BUY;
    say(hasBought ? tables::shop->dialogBuy(shopType_) : tables::shop->dialogSoldOut(shopType_));
  });
  updateNewShop(params["shop_type"].toInt(nth(getOpenList(), 1)));
}

// Before the goods are there, updateNewShop() asks for them.
void ShopWindow::loadState(Done loaded) {
  if (hasGoods_) return loadGoods(loaded);
  loaded();
}

void ShopWindow::showState() {
  if (hasGoods_) updateView_();
}

// -- Which shop

std::vector<int> ShopWindow::getOpenList() const {
  std::vector<int> shown = shop_.getShownOpenList();
  std::erase_if(shown, [](int shopType) { return tables::shop->isAlone(shopType) == 1; });
  std::stable_partition(shown.begin(), shown.end(),
                        [](int shopType) { return shopType == ShopType::NORMAL; });
  return shown;
}

bool ShopWindow::isOpen(int shopType) const {
  // The model forgets what is open whenever goods renew; the tabs stay.
  return shop_.isOpen(shopType) || isInTable(shop_.getOpenList(), shopType) ||
         tables::shop->isTeamShop(shopType) == 1 || tables::shop->isAlone(shopType) == 1;
}

void ShopWindow::updateNewShop(int shopType) {
  if (!isOpen(shopType)) {
    console("shop type is not open!");
    shopType = ShopType::NORMAL;
  }
  shopType_ = shopType;
  hasGoods_ = false;
  leavingTime_ = 0;
  loadOpenList();
  updateAssetsContainer();
  updateLeftHeroImg();
  resetScrollNode();
  list("list")->setEmptyText("");
  list("list")->showCount(0, {});
  setShown({{"refresh", false}, {"buy_all", false}});
  showRenewal(0);
  selfPlayer().loadBackpack(ifOk([this] { loadShopInfo(); }));
}

void ShopWindow::loadOpenList() {
  std::vector<int> shops = getOpenList();
  if (!isInTable(shops, shopType_)) shops.insert(shops.begin(), shopType_);
  const Ref<TabBar> bar = tabs("type_scroll");
  if (shops != openList) {
    openList = shops;
    std::vector<std::string> names;
    for (int shopType : openList) names.push_back(tables::shop->name(shopType));
    const float width = bar->contentSize().width / static_cast<float>(names.size()) - bar->look.gap;
    bar->look.size.width = std::clamp(width, 124.f, 180.f);
    bar->setTabs(names, [this](size_t tab) {
      // The tabs may change, and must not while one of them is being tapped.
      after(0, [this, shopType = openList[tab]] { updateNewShop(shopType); });
    });
  }
  const auto chosen =
      static_cast<size_t>(std::ranges::find(openList, shopType_) - openList.begin());
  bar->highlight(chosen);
  const float step = bar->look.size.width + bar->look.gap;
  const float before = bar->scrolled();
  bar->scrollTo(
      std::max((static_cast<float>(chosen) + 1.5f) * step - bar->contentSize().width, 0.f));
  if (bar->scrolled() != before)
    input().noteContentChange(*bar);  // another tab is under the finger
  const bool hasOthers = openList.size() > 1;
  setShown({{"type_scroll", hasOthers}, {"change_button", hasOthers}});
  node<LayoutHost>("top_sidebar")
      ->setTexts({{"txt_title", hasOthers ? tr("SHOP_TITLE") : tables::shop->name(shopType_)}});
}

void ShopWindow::traderLeaves() {
  shop_.closeShop(shopType_);
  closeWindow(detailWindow());
  toast(tr("SHOP_HAS_LEFT"));
  shop_.loadShopList({}, always([this] { updateNewShop(ShopType::NORMAL); }));
}

// -- The shelves

void ShopWindow::loadShopInfo() {
  loadGoods(always([this, shopType = shopType_](const Value&) {
    if (shopType != shopType_) return;
    list("list")->setEmptyText(tr("SHOP_EMPTY"));
    hasGoods_ = true;
    updateView_();
  }));
}

void ShopWindow::loadGoods(Done done) { shop_.loadShopInfo({{"shop_type", shopType_}}, done); }

void ShopWindow::updateView_() {
  updateItems();
  updateCost();
  updateTime();
}

std::vector<ShopWindow::Ware> ShopWindow::wares() {
  std::vector<Ware> wares;
  if (shop_.hotHero(shopType_).hot_hero != 0) wares.push_back(parcel());
  for (const ShopItemRecord& goods : shop_.items(shopType_)) {
    wares.push_back({.goods = {goods.item_id, goods.item_num},
                     .name = Reward{goods.item_id}.name(),
                     .price = goods.sell_price,
                     .money = {goods.sell_type, goods.stone_id},
                     .discount = goods.discount,
                     .left = purchasesLeftOf(shopType_, goods),
                     .choose = [this, params = goods.detailParams(shopType_)] {
                       openWindow(detailWindow(), params);
                     }});
  }
  return wares;
}

ShopWindow::Ware ShopWindow::parcel() {
  const Shop::HotHero& hot = shop_.hotHero(shopType_);
  constexpr int starCoins = 26;  // a row of shop_money
  auto buy = [this](const Value& order) {
    shop_.buyExclusiveShop({{"shop_type", shopType_}}, ifOk([this, order](const Value& reply) {
                             order["done"]();
                             openWindow("exclusive_buy_result", {{"items", reply["items"]}});
                           }));
  };
  // Another parcel may have replaced this one.
  auto left = [&shop = shop_, shopType = shopType_, hot] {
    return hot.is_awarded == 0 && shop.hotHero(shopType) == hot ? 1 : 0;
  };
  const Value params{{"itemID", tables::hero->stoneID(hot.hot_hero)},
                     {"name", tr("SHOP_PARCEL")},
                     {"desc", tr("SHOP_PARCEL_DESC", tables::hero->name(hot.hot_hero))},
                     {"sellPrice", hot.cost_stone},
                     {"sellType", starCoins},
                     {"max", left},
                     {"buy", buy}};
  return {.goods = {.id = tables::hero->stoneID(hot.hot_hero),
                    .picture = "images/icon/item/gift_3.png"},
          .name = tr("SHOP_PARCEL"),
          .price = hot.cost_stone,
          .money = {starCoins},
          .left = left(),
          .choose = [this, params] { openWindow("shop_detail_window", params); }};
}

void ShopWindow::updateItems() {
  list("list")->show(wares(), [this](LayoutHost& cell, const Ware& ware) { showWare(cell, ware); });
  setShown({{"buy_all", allForGold(shopType_).list.size() > 1}});
}

void ShopWindow::showWare(LayoutHost& cell, const Ware& ware) {
  const bool isSoldOut = ware.left == 0 && !ware.isLocked;
  ware.goods.showIcon(*cell.node("icon"));
  if (isSoldOut) cell.node("icon")->setOpacity(110);
  if (ware.isLocked) GrayNode(*cell.node("icon"));
  cell.setTexts(
      {{"name", ware.name},
       {"price", ware.priceText.empty() ? num2ThousandsStr(ware.price) : ware.priceText},
       {"left", ware.left > 1 && ware.note.empty() ? tr("SHOP_LEFT", ware.left) : ware.note},
       {"discount", tr("SHOP_DISCOUNT", ware.discount)}});
  cell.node<PriceLabel>("price")->setMoney(ware.money.icon());
  cell.setShown(
      {{"sale", ware.discount > 0 && !isSoldOut}, {"tag", !isSoldOut}, {"sold_out", isSoldOut}});
  auto regret = [] {
    dispatchEvent(event::SHOP_DIALOG, {{"messageType", ShopMessageType::SOLD_OUT}});
  };
  if (ware.isLocked) return;
  cell.onTap(cell, isSoldOut ? regret : ware.choose, {.scale = PressScale()});
}

void ShopWindow::resetScrollNode() { list("list")->scrollTo(0); }

void ShopWindow::offerAllForGold() {
  const Basket basket = allForGold(shopType_);
  if (basket.list.empty()) return toast(tr("SHOP_BACKPACK_IS_FULL"));
  const Deal deal{.cost = {{MANA_ICON, basket.gold}},
                  .brings = basket.goods,
                  .words = tr("SHOP_BUY_ALL_QUESTION", num2ThousandsStr(basket.gold)),
                  .until = leavingTime_ ? leavingTime_ : shop_.nextRenewal(shopType_)};
  offer(*this, deal, [this, basket] {
    // With the sum, by which the server notices that the goods have changed during the question.
    shop_.buyMulti({{"shop_type", shopType_},
                    {"list", basket.list},
                    {"nums", basket.nums},
                    {"price", basket.gold}},
                   ifOk([this] {
                     playSound("coin");
                     say(tables::shop->dialogBuy(shopType_));
                   }));
  });
}

// -- New goods

void ShopWindow::updateTime() {
  if (!shop_.isCountDown(shopType_)) {
    // The model forgets all times whenever goods renew somewhere. The countdown still holds then.
    if (const int64_t renewal = shop_.nextRenewal(shopType_)) showRenewal(renewal);
    return;
  }
  const int64_t left = TMP_SHOP_LAST_TIME - shop_.getLastTime(shopType_);
  if (left <= 0) return traderLeaves();
  leavingTime_ = serverTime().getServerTime() + left;
  countdown("txt_time", leavingTime_,
            {.format = [this](int64_t left) { return tr("SHOP_LEAVES_IN", secondsToString(left)); },
             .ended = [this] { traderLeaves(); }});
}

void ShopWindow::showRenewal(int64_t time, const std::string& words) {
  if (time == 0) {
    stopCountdown("txt_time");
    return label("txt_time")->setText("");
  }
  countdown("txt_time", time + 1,
            {.format = [=, this](int64_t left) { return tr(words, secondsToString(left)); },
             .ended = [this] { loadShopInfo(); }});
}

std::string ShopWindow::secondsToString(int64_t seconds) const {
  return vyn::secondsToString(static_cast<double>(seconds));
}

std::optional<int64_t> ShopWindow::refreshCost() const {
  return tables::refreshCost->shopRefreshCost(shop_.refreshTimes(shopType_) + 1, shopType_);
}

void ShopWindow::updateCost() {
  const std::optional<int64_t> cost = refreshCost();
  setShown({{"refresh", cost.has_value()}});
  if (!cost) return;
  const ShopMoney money{tables::shop->refreshType(shopType_)};
  PriceButton& button = *node<PriceButton>("refresh_button");
  button.setMoney(money.icon());
  if (*cost > 0) return button.setPrice(*cost, money.held());
  button.hidePrice();
}

void ShopWindow::offerRefresh() {
  const int64_t cost = refreshCost().value_or(0);
  if (cost == 0) return toast(tr("SHOP_REFRESH_USED_UP"));
  offer(*this,
        {.cost = {ShopMoney{tables::shop->refreshType(shopType_)}.of(cost)},
         .words = refreshQuestion(cost),
         .until = leavingTime_,
         .check = [this, cost] { return mayRefresh(cost); }},
        [this] { refresh(); });
}

Value ShopWindow::refreshQuestion(int64_t cost) const {
  const ShopMoney money{tables::shop->refreshType(shopType_)};
  Value question = Value::list({tr("SHOP_REFRESH", priceText({money.of(cost)}))});
  const int times = shop_.refreshTimes(shopType_);
  if (times > 0) question.add(tr("SHOP_REFRESH_CONTINUE", times));
  return question;
}

void ShopWindow::refresh() {
  shop_.refreshShop({{"shop_type", shopType_}}, ifOk([this] { resetScrollNode(); }));
}

// -- The money

void ShopWindow::updateAssetsContainer() {
  std::vector<EcoSlot> slots;
  for (int money : tables::shop->money(shopType_)) slots.push_back(ShopMoney{money}.slot());
  showMoney(slots);
}

void ShopWindow::showMoney(std::vector<EcoSlot> slots) {
  const Ref<Node> old = node("eco_sidebar");
  const Ref<EcoDisplaySidebar> bar = make<EcoDisplaySidebar>(std::move(slots), colorMode());
  bar->setAnchor(old->anchor());
  bar->setPosition(old->position());
  old->parent()->addChild(bar);
  old->removeFromParent();
  addName(bar);
}

void ShopWindow::upadteEco() { node<CurrencyBar>("eco_sidebar")->update(); }

// -- The keeper

void ShopWindow::updateLeftHeroImg() {
  const ShopTable& table = *tables::shop;
  Node& place = *node("keeper");
  place.removeAllChildren();
  Ref<Node> keeper = make<Sprite>(table.imagePath(shopType_));
  if (table.isDynamic(shopType_) == 1) {
    keeper = make<EffectLoader>(table.dynamicImagePath(shopType_), EffectLoader::HomeCard);
  }
  const auto scale = static_cast<float>(table.scaling(shopType_) * 0.7);
  keeper->setScale(table.isFlip(shopType_) ? -scale : scale, scale);
  keeper->setAnchor(0.5f, 0);
  keeper->setPosition(Point{place.contentSize().width / 2, -30} + table.location(shopType_));
  place.addChild(keeper);
  say(table.dialogClick(shopType_));
}

void ShopWindow::say(const ShopTable::Line& line) {
  constexpr double usualSeconds = 4;
  Node& bubble = *node("dialog");
  bubble.stopActions();
  bubble.setVisible(!line.text.empty());
  label("dialog_text")->setText(line.text);
  if (!line.sound.empty()) playSound(line.sound);
  bubble.run(sequence(delay(line.seconds > 0 ? line.seconds : usualSeconds), hide()));
}

// -- The choice of shops

void ShopChangeWindow::willOpen(const Value& params) {
  window_ = params.has("window") ? params["window"].text() : "shop";
  tabs_ = params["tabs"].integers();
  initShopList();
  list("shops")->show(shopOpenList,
                      [this](LayoutHost& cell, int shopType) { initShopItemCell(cell, shopType); });
}

void ShopChangeWindow::initShopList() {
  shopOpenList = tabs_;
  for (int shopType : shop.getOpenList()) {
    const bool isAlone = tables::shop->isAlone(shopType) == 1;
    if (!isAlone && !isInTable(tabs_, shopType)) shopOpenList.push_back(shopType);
  }
}

void ShopChangeWindow::initShopItemCell(LayoutHost& cell, int shopType) {
  const Size size = cell.node("sign")->contentSize();
  cell.picture("sign")->setPicture(tables::shop->shopChangePath(shopType));
  cell.node("sign")->setContentSize(size);
  cell.setTexts({{"name", tables::shop->shopChangeName(shopType)}});
  auto choose = [this, shopType] {
    withWindow<ShopWindow>(window_, [&](ShopWindow& window) { window.updateNewShop(shopType); });
    close();
  };
  cell.onTap(cell, choose, {.scale = PressScale()});
}

}  // namespace vyn
