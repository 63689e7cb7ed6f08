#include <cmath>

#include "base/tables/item.h"
#include "game/shops/market/skin_prices.h"
#include "names/Activities.h"
#include "names/FunctionID.h"
#include "names/ShopType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/shops/shop.h"
#include "server/answers/shops/store.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

namespace {

const Registered<ServedActivity> wardrobeWeek{{.id = vyn::Activities::NewSkinSell}};

bool isSkinOnSale(int offer, World& world) {
  const int sale = vyn::tables::avartarMall->discountActivity(offer);
  return isActivityOpen(world, vyn::tables::avartarMallActivity->actId(sale));
}

// Whether the player has it permanently, in the bag or on its hero.
bool hasSkinForGood(const Value& player, int item) {
  const std::string model = std::to_string(vyn::tables::item->skinModel(item));
  return itemCount(player, item) > 0 ||
         std::ranges::any_of(player["heros"], [&](const Value& hero) {
           return hero["skin_ids"][model].integer() == -1;
         });
}

int skinOfCharge(int chargeID) {
  const vyn::AvartarMallTable& mall = *vyn::tables::avartarMall;
  for (int id : mall.ids()) {
    if (mall.chargeid(id) == chargeID || mall.discountChargeid(id) == chargeID) return id;
  }
  return 0;
}

const Registered<StoreProduct> skinsInStore{
    {[](int chargeID, World&) { return chargeID != 0 && skinOfCharge(chargeID) != 0; },
     [](int chargeID, Value& player, World&) {
       const int offer = skinOfCharge(chargeID), item = vyn::tables::avartarMall->item(offer);
       if (hasSkinForGood(player, item)) throw Refusal{soldOut};
       const bool isCheaper = chargeID != vyn::tables::avartarMall->chargeid(offer);
       const Value items = grant(player, {{item, 1}});
       for (const auto& [kind, price] : vyn::skinPrices(offer, isCheaper)) {
         if (vyn::moneyOfSkinPayment(kind) == 0) countTowardsVip(player, price, items);
       }
       countDeed(player, {deed::bought, vyn::ShopType::SKIN, item});
       return Value{{"items", items}};
     }}};

}  // namespace

Value sellSkin(const Value& request, Value& player, World& world) {
  requireOpen(player, vyn::FunctionID::ID_SKIN_SHOP);
  const int offer = request["skin"].toInt(), kind = request["kind"].toInt();
  const std::map<int, double> prices = vyn::skinPrices(offer, isSkinOnSale(offer, world));
  if (!prices.contains(kind) || vyn::moneyOfSkinPayment(kind) == 0) throw Refusal{notPossible};
  const int64_t price = std::llround(prices.at(kind));
  if (price != request["price"].integer()) throw Refusal{goodsHaveChanged};
  const int item = vyn::tables::avartarMall->item(offer);
  if (hasSkinForGood(player, item)) throw Refusal{soldOut};
  payInShop(player, vyn::moneyOfSkinPayment(kind), price);
  grant(player, {{item, 1}});
  countDeed(player, {deed::bought, vyn::ShopType::SKIN, item});
  return {{"items", Value::list({{{"item_id", item}, {"item_num", 1}}})}};
}

ANSWER(mid::SKIN_SHOP_INFO) {
  std::vector<int> discounted = vyn::tables::avartarMall->ids();
  std::erase_if(discounted, [&](int offer) { return !isSkinOnSale(offer, world); });
  return {{"discounted", discounted}};
}

// The player has nothing of what the mall sells.
PREPARATION(no_skins) {
  for (const auto& [offer, item] : vyn::tables::avartarMall->getItems()) {
    takeItem(player, item, itemCount(player, item));
  }
  for (size_t place = 0; place < player["heros"].size(); ++place) {
    player.edit("heros").edit(place).set("skin_ids", {}).set("current_skin_id", 0);
  }
}

}  // namespace server
