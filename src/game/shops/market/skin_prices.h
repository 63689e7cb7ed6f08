#pragma once

#include <map>

#include "game/state/hero/skins/skin_mall_tables.h"

namespace vyn {

// The row of shop_money for a kind of payment of the skin mall; 0 for real money.
inline int moneyOfSkinPayment(int kind) {
  constexpr int crystals = 2, skinCoins = 3, clothesTickets = 23;
  return kind == crystals ? crystals : kind == skinCoins ? clothesTickets : 0;
}

// What an offer of the skin mall costs, by the kind of payment.
inline std::map<int, double> skinPrices(int offer, bool isDiscounted) {
  for (AvartarMallTable::Offer& skin : tables::avartarMall->getAllSkins()) {
    if (skin.id != offer) continue;
    if (!isDiscounted) return skin.price;
    skin.discount.merge(skin.price);
    return skin.discount;
  }
  return {};
}

}  // namespace vyn
