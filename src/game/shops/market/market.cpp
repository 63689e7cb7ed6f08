#include "game/shops/market/market.h"

#include "base/time/server_time.h"
#include "game/shops/market/market_tables.h"
#include "game/state/player/self_player.h"
#include "names/MarketType.h"
#include "names/event.h"

namespace vyn {

MODEL(Market)

void Market::onRegister() {
  registerEvent(event::LOGIN_RELOADED, [this](const Event&) { catalogue_.forget(); });
}

void Market::buy(int tableID, Done done) {
  ask(mid::MARKET_BUY, {{"table_id", tableID}})
      .grant(tables::market->item(tableID), tables::market->num(tableID))
      .onOk([this](const Value& reply) { onMarketBuy_(reply); })
      .then(done);
}

const Market::Entries& Market::getMarketInfos(int type) const { return lookUp(kinds_, type); }

const Market::Entry* Market::getMarketInfo(int tableID) const {
  const Entries& entries = getMarketInfos(tables::market->kind(tableID));
  const auto found = entries.find(tableID);
  return found == entries.end() ? nullptr : &found->second;
}

void Market::onMarketInfo_(const Value& reply) {
  expireTime = 0;
  catalogue_.keepUntil(INT64_MAX);
  for (const Value& entry : reply["list"]) {
    const int id = entry["table_id"].toInt(), kind = tables::market->kind(id);
    if (kind != MarketType::GLORY && kind != MarketType::NORMAL && kind != MarketType::SPECIAL) {
      continue;
    }
    kinds_[kind][id] = {id, entry["num"].toInt(), entry["created_time"].integer(),
                        entry["expire_time"].integer()};
    expireBy(entry["expire_time"].integer());
  }
  changed();
}

void Market::onMarketBuy_(const Value& reply) {
  const int id = reply["table_id"].toInt();
  if (!getMarketInfo(id)) return;
  const MarketTable& table = *tables::market;
  Entry& entry = kinds_[table.kind(id)][id];
  ++entry.num;
  entry.created_time = serverTime().getServerTime();
  update(entry.expire_time, reply["expire_time"]);
  expireBy(entry.expire_time);
  selfPlayer().getBackpack().showSummonGuide(table.item(id));
  changed();
}

void Market::expireBy(int64_t time) {
  if (time <= 0 || (expireTime > 0 && expireTime <= time)) return;
  expireTime = time;
  catalogue_.keepUntil(time);
}

}  // namespace vyn
