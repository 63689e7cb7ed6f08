#include "base/phone/store.h"
#include "game/shops/gift_push/gift_push_table.h"
#include "game/shops/recharge/charge_table.h"
#include "names/mid.h"
#include "server/belongings.h"

namespace server {
using vyn::mid;

namespace {

constexpr int64_t day = 86'400;

void countCardDays(Value& player, int64_t now) {
  const int64_t left = player["privilege_month_card_end"].integer() - now;
  player.set("privilege_left_card_day", std::max<int64_t>(0, (left + day - 1) / day));
}
const AsTimePasses cards{countCardDays};

// Days that are left of a card count on.
void addCardDays(Value& player, int days, int64_t now) {
  const int64_t end = std::max(player["privilege_month_card_end"].integer(), now);
  player.set("privilege_month_card_end", end + days * day);
  countCardDays(player, now);
}

Value sellCrystals(Value& player, int id, int64_t bought, int64_t now) {
  const vyn::ChargeTable& table = *vyn::tables::charge;
  const int64_t crystals =
      table.diamond(id) + (bought == 0 ? table.firstExtraDiamond(id) : table.extraDiamond(id));
  earn(player, "crystal", crystals);
  charge(player, table.diamond(id));
  if (int days = table.monthCard(id)) addCardDays(player, days, now);
  return {{"delta", crystals}};
}

// An offer that was bought is over.
Value sellOffer(Value& player, int id) {
  constexpr int crystalsForOne = 60;  // what the shop's smallest heap brings for its price
  charge(player, vyn::tables::giftPush->charge(id) * crystalsForOne);
  Value others = Value::list();
  for (const Value& offer : player["gift_infos"]) {
    if (offer["gift_id"] != Value(id)) others.add(offer);
  }
  player.set("gift_infos", others);
  return {{"items", grantGift(player, vyn::tables::giftPush->giftId(id))}};
}

}  // namespace

// How often the player has bought what the store sells.
ANSWER(mid::QUERY_CHARGE_DATA) {
  Value charges = Value::list();
  auto tell = [&](const std::vector<int>& ids) {
    for (int id : ids) {
      charges.add(
          {{"charge_id", id}, {"charge_count", player["charges"][std::to_string(id)].integer()}});
    }
  };
  tell(vyn::tables::charge->ids());
  tell(vyn::tables::giftPush->ids());
  return {{"charges", charges}};
}

ANSWER(vyn::buyWithPlayMoney) {
  const int id = request["charge_id"].toInt();
  const bool isOffer = vyn::tables::giftPush->has(id);
  if (!isOffer && !vyn::tables::charge->has(id)) throw Refusal{notPossible};

  const std::string name = std::to_string(id);
  const int64_t bought = player["charges"][name].integer();
  player.edit("charges").set(name, bought + 1);
  Value recharge = isOffer ? sellOffer(player, id) : sellCrystals(player, id, bought, game.now());
  recharge.set("charge_id", id);
  recharge.set("total", player["crystal"]);
  for (const char* told :
       {"vip", "charge", "privilege_left_card_day", "privilege_month_card_end"}) {
    recharge.set(told, player[told]);
  }
  game.push(player["region"].toInt(), mid::RECHARGE, {{"params", recharge}});
  return Value::record();
}

}  // namespace server
