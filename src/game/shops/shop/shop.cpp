#include "game/shops/shop/shop.h"

#include "base/console.h"
#include "base/data/lists.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/tables/shop.h"
#include "base/time/server_time.h"
#include "game/shops/shop/shop_money.h"
#include "game/state/player/player_hooks.h"
#include "game/state/player/self_player.h"
#include "names/ShopType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Shop)

namespace {

constexpr int crystalsAsGoods = -1;

// A chapter's shop is for those who were in the guild before it began.
bool isTeamShopOpen(int shopType) {
  return std::ranges::any_of(Registered<GuildChapters>::all(), [&](const GuildChapters& guild) {
    const Value chapter = guild.chapter(tables::shop->teamDungeonHomologousId(shopType));
    return chapter["is_open"].integer() == 1 && chapter["chapter_version"].integer() == 2 &&
           guild.joinTime() < chapter["start_time"].integer();
  });
}

bool canBeSold(const ShopItemRecord& goods) {
  return (goods.item_id == crystalsAsGoods || tables::item->has(goods.item_id)) &&
         tables::shopMoney->has(goods.sell_type) && goods.sell_price >= 0;
}

// The part of a purchase's reply that is about one slot.
Value saleOf(const Value& reply, int index) {
  if (!reply.has("list")) return reply["index"].toInt() == index ? reply : Value();
  const std::vector<int> slots = reply["list"].integers();
  const size_t place = std::ranges::find(slots, index) - slots.begin();
  return {{"shop_type", reply["shop_type"]},
          {"index", reply["list"][place]},
          {"isbuy", reply["isbuy"][place]},
          {"buy_times", reply["buy_times"][place]}};
}

// The model has to be there before the first shop opens.
const Registered<OnPlayerRecord> shopsListen{{[](const Value&) { model<Shop>(); }}};

}  // namespace

ShopItemRecord ShopItemRecord::from(const Value& record) {
  return {record["index"].toInt(),     record["item_id"].toInt(),  record["item_num"].toInt(),
          record["buy_times"].toInt(), record["isbuy"].toInt(),    record["sell_price"].toInt(),
          record["sell_type"].toInt(), record["discount"].toInt(), record["stone_id"].toInt()};
}

Value ShopItemRecord::detailParams(int shopType) const {
  return {{"index", index},        {"itemID", item_id},     {"itemNum", item_num},
          {"isBuy", isbuy},        {"buyTimes", buy_times}, {"sellPrice", sell_price},
          {"sellType", sell_type}, {"shopType", shopType},  {"disCount", discount},
          {"stoneID", stone_id}};
}

void Shop::onRegister() {
  registerEvent(event::OPEN_SHOP_TYPE, [this](const Event& event) { onOpenShop_(event.params()); });
  registerEvent(event::CLOSE_SHOP_TYPE, [this](const Event& event) {
    if (!event.params().empty()) setStatus(event.params()["shopType"].toInt(), {});
  });
  registerEvent(event::UPDATE_SHOP_ONTIME, [this](const Event&) { statuses_.clear(); });
  registerEvent(event::NEW_DAY, [this](const Event&) {
    refreshTimes_.clear();
    dispatchEvent(event::SHOP_COST_REFRESH);
    changed();
  });
  // A purchase whose reply was lost may have emptied a slot.
  registerEvent(event::LOGIN_RELOADED, [this](const Event&) {
    for (auto& [shopType, status] : statuses_) status.loaded = false;
  });
}

// -- Requests

void Shop::loadShopList(const Value& params, Done done) {
  ask(mid::LOAD_SHOP_LIST, params)
      .onOk([this](const Value& reply) { onShopList_(reply); })
      .then(done);
}

void Shop::loadShopInfo(const Value& params, Done done) {
  const int shopType = params["shop_type"].toInt();
  if (isLoaded(shopType) && !canAutoRefresh(shopType)) return done();
  ask(mid::LOAD_SHOP, params).onOk([this](const Value& reply) { onShopInfo_(reply); }).then(done);
}

void Shop::refreshShop(const Value& params, Done done) {
  ask(mid::REFRESH_SHOP, params)
      .noRetryPrompt()
      .onOk([this](const Value& reply) { onShopInfo_(reply); })
      .then(done);
}

void Shop::buy(const Value& params, Done done) {
  Ask request(*this, mid::BUY_SHOP, params);
  trade(request, params["shop_type"].toInt(), params["index"].toInt());
  request.onOk([this](const Value& reply) { onShopBuy_(reply); }).then(done);
}

void Shop::buyMulti(const Value& params, Done done) {
  Ask request(*this, mid::BUY_SHOP_MULTI, params);
  for (int index : params["list"].integers()) trade(request, params["shop_type"].toInt(), index);
  request.onOk([this](const Value& reply) { onShopMultiBuy_(reply); }).then(done);
}

// Spends the price of a slot and grants its goods, as often as the reply says that it was bought.
// Money that isn't kept in the bag comes with the reply.
void Shop::trade(Ask& request, int shopType, int index) {
  using Sides = std::function<Value(const ShopItemRecord& goods, int64_t times)>;
  const auto each = [=, this](Sides side) {
    return [=, this](const Value& reply) {
      const ShopItemRecord* goods = item(shopType, index);
      const int64_t times =
          goods ? saleOf(reply, index)["buy_times"].integer() - goods->buy_times : 0;
      return times > 0 ? side(*goods, times) : Value();
    };
  };
  request.spend(each([](const ShopItemRecord& goods, int64_t times) -> Value {
    const int64_t price = goods.sell_price * times;
    const ShopMoney money{goods.sell_type, goods.stone_id};
    return {{"item_id", money.itemFor(price)}, {"item_num", price}};
  }));
  const auto brought = [](const ShopItemRecord& goods, int64_t times) {
    Value reward{{"table_id", goods.item_id}, {"item_num", goods.item_num * times}};
    if (goods.item_id == crystalsAsGoods) reward.set("crystal", reward["item_num"]);
    return reward;
  };
  request.grant(each(brought), shopType == ShopType::COURSE ? Show::AtOnce : Show::Nobody);
}

void Shop::closeShop(int shopType) {
  setStatus(shopType, {});
  ask(mid::CLOSE_SHOP, {{"shop_type", shopType}});
}

void Shop::buyExclusiveShop(const Value& params, Done done) {
  const int shopType = params["shop_type"].toInt();
  const bool isParcel = !params.has("skin");
  Ask request(*this, mid::BUY_EXCLUSIVE_SHOP, params);
  if (isParcel) request.spend(tables::misc->spaceShopItem, hotHero(shopType).cost_stone);
  request.grant("items", Show::ByCaller)
      .onOk([this, shopType, isParcel](const Value& reply) {
        if (isParcel) hotHero_[shopType].is_awarded = 1;
        for (const Value& item : reply["items"]) {
          selfPlayer().getBackpack().showSummonGuide(item["item_id"].toInt());
        }
        changed();
      })
      .then(done);
}

void Shop::loadSkinShopInfo(const Value&, Done done) {
  ask(mid::SKIN_SHOP_INFO)
      .onOk([this](const Value& reply) {
        ownSkin_ = {{"discounted", reply["discounted"]}};
      })
      .then(done.onlyOk());
}

// -- One shop

const Shop::Status& Shop::status(int shopType) const { return lookUp(statuses_, shopType); }
const Shop::HotHero& Shop::hotHero(int shopType) const { return lookUp(hotHero_, shopType); }
int Shop::refreshTimes(int shopType) const { return lookUp(refreshTimes_, shopType); }

const std::vector<ShopItemRecord>& Shop::items(int shopType) const {
  return lookUp(items_, shopType);
}

const ShopItemRecord* Shop::item(int shopType, int index) const {
  const auto found = std::ranges::find(items(shopType), index, &ShopItemRecord::index);
  return found == items(shopType).end() ? nullptr : &*found;
}

bool Shop::canAutoRefresh(int shopType) const {
  return isOutOfDate(shopType, status(shopType).received, serverTime().getServerTime());
}

bool Shop::isOutOfDate(int shopType, int64_t since, int64_t now) {
  if (since == 0) return true;
  const int64_t renewal = tables::shop->renewalAfter(shopType, since);
  return renewal > 0 && renewal < now;
}

int64_t Shop::nextRenewal(int shopType) const {
  const int64_t received = status(shopType).received;
  return received == 0 ? 0 : tables::shop->renewalAfter(shopType, received);
}

bool Shop::isCountDown(int shopType) const {
  return status(shopType).countDown && isOpen(shopType) && lookUp(openTimes_, shopType) > 0 &&
         !tables::shop->refreshTime(shopType).empty();
}

int64_t Shop::getLastTime(int shopType) const {
  return serverTime().getServerTime() - lookUp(openTimes_, shopType);
}

// -- The open ones

std::vector<int> Shop::getShownOpenList() const {
  constexpr int ofFeatures[] = {ShopType::ARENA,         ShopType::TOP,    ShopType::MARCH,
                                ShopType::GUILD,         ShopType::HONOR,  ShopType::REGION,
                                ShopType::ILLUSION,      ShopType::MAGIC,  ShopType::TEATALK,
                                ShopType::ACADEMY_ARENA, ShopType::SUMMON, ShopType::ULTRA_SKIN,
                                ShopType::TUTOR};
  std::vector<int> shown = openList_;
  std::erase_if(shown, [&](int shopType) {
    return isInTable(ofFeatures, shopType) || tables::shop->isTeamShop(shopType) == 1;
  });
  return shown;
}

void Shop::setStatus(int shopType, Status status) {
  statuses_[shopType] = status;
  updateOpenList();
}

void Shop::updateOpenList() {
  openList_.clear();
  guildOpenList_.clear();
  for (const auto& [shopType, status] : statuses_) {
    if (!status.open) continue;
    const int isTeamShop = tables::shop->isTeamShop(shopType);
    if (isTeamShop == 0) openList_.push_back(shopType);
    if (isTeamShop == 1 && isTeamShopOpen(shopType)) guildOpenList_.push_back(shopType);
  }
}

// -- News from the server

void Shop::onShopList_(const Value& reply) {
  std::vector<int> listed = reply["list"].integers();
  if (listed.empty()) return;
  std::ranges::sort(listed);
  openList_.clear();
  guildOpenList_.clear();
  for (int shopType : listed) {
    if (shopType == ShopType::HONOR) continue;
    if (tables::shop->isTeamShop(shopType) == 1) {
      if (isTeamShopOpen(shopType)) guildOpenList_.push_back(shopType);
    } else if (shopType != ShopType::ACADEMY_ARENA) {
      openList_.push_back(shopType);
      statuses_[shopType].open = true;
    }
  }
}

void Shop::onShopInfo_(const Value& reply) {
  if (!reply.has("shop_type")) return;
  const int shopType = reply["shop_type"].toInt();
  refreshTimes_[shopType] = reply["refresh_times"].toInt();
  openTimes_[shopType] = reply["open_time"].integer();
  std::vector<ShopItemRecord>& shelves = items_[shopType];
  shelves.clear();
  for (const Value& record : reply["items"]) {
    const ShopItemRecord goods = ShopItemRecord::from(record);
    if (canBeSold(goods)) {
      shelves.push_back(goods);
    } else {
      console("Shop " + std::to_string(shopType) + " can't sell " + std::to_string(goods.item_id) +
              " for money " + std::to_string(goods.sell_type));
    }
  }
  hotHero_[shopType] = {reply["hot_hero"].toInt(), reply["cost_stone"].toInt(),
                        reply["is_awarded"].toInt()};
  statuses_[shopType] = {.loaded = !shelves.empty(),
                         .open = reply["is_open"].integer() == 1,
                         .countDown = reply["count_down"].integer() == 1,
                         .received = serverTime().getServerTime()};
  dispatchEvent(event::LOAD_SHOP, {{"params", reply}});
  dispatchEvent(event::SHOP_COST_REFRESH);
  changed();
}

void Shop::onShopBuy_(const Value& reply) {
  const int shopType = reply["shop_type"].toInt();
  for (ShopItemRecord& goods : items_[shopType]) {
    if (goods.index != reply["index"].toInt()) continue;
    update(goods.buy_times, reply["buy_times"]);
    update(goods.isbuy, reply["isbuy"]);
    selfPlayer().getBackpack().showSummonGuide(goods.item_id);
  }
  dispatchEvent(event::BUY_SHOP, {{"params", reply}});
  changed();
  if (shopType == ShopType::MAGIC) dispatchEvent(event::REFRESH_MAGIC_GIFT);
}

void Shop::onShopMultiBuy_(const Value& reply) {
  for (int index : reply["list"].integers()) onShopBuy_(saleOf(reply, index));
}

void Shop::onOpenShop_(const Value& params) {
  if (params.empty()) return;
  const int shopType = params["shopType"].toInt();
  setStatus(shopType, {.open = true, .countDown = static_cast<bool>(params["countDown"])});
  // Nobody waits for these goods.
  ask(mid::LOAD_SHOP, {{"shop_type", shopType}}).quiet().onOk([this](const Value& reply) {
    onShopInfo_(reply);
  });
}

}  // namespace vyn
