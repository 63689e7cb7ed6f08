#pragma once

#include <climits>

#include "base/text/text.h"
#include "game/shops/recharge/giftbag_tables.h"

namespace vyn {

// Offers for real money that the game makes to those who play in a certain way, by their charge id.
// Their `title` describes them.
struct GiftPushTable : BundleTable {
  Column<int> isOpen{this, "is_open"};  // 1: it can be made
  // The range for all that the player has ever paid. Without it nobody gets the offer.
  Column<int> chargeSum{this, "chargesum", INT_MAX}, chargeSumLimit{this, "chargesumlimit", -1};
  // "4:3|37:1": each GiftCondition with its amount. Empty where the server checks them.
  std::vector<std::string> condition(int id) const {
    return isFront_(id) == 1 ? condition_(id) : TableList<std::string>();
  }

  // The offers by the kinds of their conditions; one with two of a kind is listed twice.
  std::map<int, std::vector<int>> conditionMap() const {
    std::map<int, std::vector<int>> offers;
    for (int id : ids()) {
      for (const std::string& text : condition(id)) {
        offers[nth(splitToNumber(text, ':'), 1)].push_back(id);
      }
    }
    return offers;
  }

  GiftPushTable() { parse("giftpush2", "charge_id"); }

 private:
  Column<int> isFront_{this, "is_front"};
  Column<std::vector<std::string>> condition_{this, "condition"};
};

TABLE(GiftPushTable, giftPush)

}  // namespace vyn
