#include "game/shops/market/magic_shop.h"

#include "base/tables/hero.h"
#include "base/tables/media.h"
#include "base/tables/misc.h"
#include "base/time/server_time.h"
#include "base/windows/window_manager.h"
#include "game/state/backpack/rune_tables.h"
#include "game/state/backpack/scroll.h"
#include "game/state/player/self_player.h"
#include "names/ItemType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(MagicShop)

void MagicShop::onRegister() {
  // A purchase whose reply was lost may have emptied a slot, or opened one.
  registerEvent(event::LOGIN_RELOADED, [this](const Event&) { isLoaded = false; });
}

void MagicShop::loadShopInfo(Done done) {
  if (isLoaded && serverTime().getServerTime() < nextRefreshTime) return done();
  ask(mid::LOAD_MAGIC_SHOP)
      .onOk([this](const Value& reply) { onMagicShopInfo_(reply); })
      .then(done);
}

void MagicShop::refresh(Done done) {
  ask(mid::SHOP_MAGIC_REFRESH)
      .noRetryPrompt()
      .onOk([this](const Value& reply) { onMagicShopInfo_(reply); })
      .then(done);
}

void MagicShop::buy(int pos, Done done) {
  const Reward pieces = getItemType(pos) == ItemType::SCROLL ? goodsIn(pos) : Reward();
  const auto hero = [this](const Value& reply) {
    const int pos = reply["pos"].toInt();
    if (getItemType(pos) != ItemType::HERO || !reply.has("partner_id")) return Value();
    Value record = items[pos]["item"];
    record.set("partner_id", reply["partner_id"]).set("player_id", selfPlayer().playerID);
    return Value::list({record.set("is_partner", 1)});
  };
  ask(mid::SHOP_MAGIC_BUY, {{"pos", pos}})
      .grant(pieces.id, pieces.count)
      .grant(hero)
      .onOk([this](const Value& reply) { onMagicShopBuy_(reply); })
      .then(done);
}

void MagicShop::unlock(Done done) {
  const std::vector<int>& cost = unlockCost(items.size());
  Ask request(*this, mid::SHOP_MAGIC_UNLOCK);
  if (cost.size() == 2) request.spend(cost[0], cost[1]);
  request.onOk([this](const Value& reply) { onMagicUnlock_(reply); }).then(done);
}

const std::vector<int>& MagicShop::unlockCost(size_t openSlots) {
  const MiscTable& misc = *tables::misc;
  return nth(misc.magicShopItems, static_cast<int>(openSlots - misc.magicShopNormal.size()) + 1);
}

int MagicShop::getItemType(int pos) const {
  return lookUp(items, pos)["item_type"].toInt(ItemType::UNKOWN);
}

int MagicShop::getItemID(int pos) const { return lookUp(items, pos)["item"]["table_id"].toInt(); }

std::string MagicShop::getItemIcon(int pos) const {
  if (lookUp(items, pos)["is_bought"].integer() == 1) return {};
  switch (getItemType(pos)) {
    case ItemType::RUNE:
      return tables::rune->getRuneImage(getItemID(pos));
    case ItemType::HERO:
      return tables::model->avatar(tables::hero->modelID(getItemID(pos)));
    case ItemType::SCROLL:
      return tables::scroll->icon(getItemID(pos));
    default:
      return {};
  }
}

std::string MagicShop::getItemName(int pos) const {
  switch (getItemType(pos)) {
    case ItemType::RUNE:
      return tables::rune->getMainName(getItemID(pos));
    case ItemType::HERO:
      return tables::hero->name(getItemID(pos));
    case ItemType::SCROLL:
      return tables::scroll->name(getItemID(pos));
    default:
      return {};
  }
}

Reward MagicShop::goodsIn(int pos) const {
  if (getItemType(pos) == ItemType::HERO) return {getItemID(pos)};
  const Value& item = lookUp(items, pos)["item"];
  const int pieces = tables::hero->stoneID(item["hero_id"].toInt());
  return pieces ? Reward{pieces, item["num"].integer()} : Reward{.picture = getItemIcon(pos)};
}

void MagicShop::onMagicShopInfo_(const Value& reply) {
  const int left = reply["left_time"].toInt(-1);
  nextRefreshTime = left < 0 ? 0 : serverTime().getServerTime() + left;
  isLoaded = true;
  items.clear();
  for (const Value& slot : reply["items"]) items[slot["table_id"].toInt()] = slot;
  noticeHandler.cancel();
  noticeHandler = scheduler().once(std::max(left, 0), *this, [] {
    if (!WindowManager::get().isWindowOpen("shop")) dispatchEvent(event::SHOP_CAN_REFRESH);
  });
  changed();
}

void MagicShop::onMagicShopBuy_(const Value& reply) {
  const int pos = reply["pos"].toInt();
  if (!items.contains(pos)) return;
  Value& slot = items[pos].set("is_bought", 1);
  switch (getItemType(pos)) {
    case ItemType::RUNE:
      slot.edit("item").set("rune_id", reply["rune_id"]);
      break;
    case ItemType::SCROLL:
      selfPlayer().changeScroll(getItemID(pos), 1);
      break;
  }
  changed();
}

void MagicShop::onMagicUnlock_(const Value& reply) {
  if (const Value& slot = reply["item"]) items[slot["table_id"].toInt()] = slot;
  changed();
}

}  // namespace vyn
