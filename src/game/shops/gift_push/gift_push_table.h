#pragma once

#include <climits>

#include "base/data/config_table.h"

namespace vyn {

// Offers for real money that the game makes to those who play in a certain way, by their charge id.
struct GiftPushTable : ConfigTable {
  Column<std::string> chargeName{this, "name"};
  Column<std::string> title{this, "title"};  // describes the offer
  Column<int> type{this, "type"};
  Column<std::string> icon{this, "icon"}, banner{this, "banner"};
  Column<int> charge{this, "charge"}, originalCharge{this, "original_charge"};  // the prices
  Column<int> diamond{this, "diamond"}, totalValue{this, "total_value"};
  Column<int> giftId{this, "gift_id"};  // the row of the gift table with what it holds
  Column<int> startTime{this, "start"};
  Column<int> time{this, "time"};  // how many seconds an offer lasts
  Column<int> requireCharge{this, "require_charge"}, nextCharge{this, "next_charge"};
  Column<int> recommend{this, "recommend"};
  Column<std::string> iosProductID{this, "ios_product_id"};

  // -- To whom the offer is made

  Column<int> isOpen{this, "is_open"};  // 1: at all
  // All that the player has ever paid lies between these. Without them nobody gets it.
  Column<int> chargeSum{this, "chargesum", INT_MAX}, chargeSumLimit{this, "chargesumlimit", -1};
  // "4:3|37:1": of each GiftCondition so much. Only the game's own: the server judges the others.
  std::vector<std::string> condition(int id) const {
    return isFront_(id) == 1 ? condition_(id) : std::vector<std::string>();
  }

  GiftPushTable() { parse("giftpush2", "charge_id"); }

 private:
  Column<int> isFront_{this, "is_front"};
  Column<std::vector<std::string>> condition_{this, "condition"};
};

TABLE(GiftPushTable, giftPush)

}  // namespace vyn
