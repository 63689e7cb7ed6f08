#pragma once

#include <optional>

#include "base/data/config_table.h"

namespace vyn {

// What all tables of bundles for real money have, by charge id.
struct BundleTable : ConfigTable {
  Column<std::string> chargeName{this, "name"}, title{this, "title"};
  Column<int> type{this, "type"};
  Column<std::string> icon{this, "icon"}, banner{this, "banner"};
  Column<double> charge{this, "charge"}, originalCharge{this, "original_charge"};  // the prices
  Column<int> diamond{this, "diamond"}, totalValue{this, "total_value"};
  Column<int> giftId{this, "gift_id"};  // the row of the gift table with what it holds
  Column<int> startTime{this, "start"};
  Column<int> time{this, "time"};  // how many seconds an offer lasts
  Column<int> requireCharge{this, "require_charge"}, nextCharge{this, "next_charge"};
  Column<int> recommend{this, "recommend"};
  Column<std::string> iosProductID{this, "ios_product_id"};
};

// The gift bags of the crystal shop. Their `title` is a picture.
struct GiftbagTable : BundleTable {
  Column<std::string> chargeNameNew{this, "name_new", lines};
  Column<std::string> iconNew{this, "icon_new"};
  Column<std::string> condition{this, "condition"};
  Column<std::string> discribe{this, "time_limited"};
  Column<int> page{this, "page"}, seque{this, "seque", 1};
  Column<int> activity{this, "activity"};  // sold only while it runs; 0: always
  GiftbagTable() { parse("giftbag", "charge_id"); }

  std::vector<int> getChargeIds() const;            // those that are sold
  std::optional<int> chargeId(int position) const;  // from 1
  bool isNew(int id) const { return displayTime_(id) > 0; }
  // When the newest one of the types 2 and 3 was first shown.
  int lastShowTime2() const { return lastShowTime(2); }
  int lastShowTime3() const { return lastShowTime(3); }

 private:
  int lastShowTime(int ofType) const;

  Column<int> isOpen_{this, "is_open", -1};  // 0 for what is sold
  Column<int> displayTime_{this, "display_time"};
};

// What a VIP level brings for nothing.
struct VipFreeGiftTable : ConfigTable {
  Column<std::string> name{this, "name"}, desc{this, "description"};
  Column<int> vip{this, "vip"}, gift{this, "gift"};
  VipFreeGiftTable() { parse("vip_free_gift"); }

  std::map<int, int> gifts() const;  // by id
};

TABLE(GiftbagTable, giftbag)
TABLE(VipFreeGiftTable, vipFreeGift)

}  // namespace vyn
