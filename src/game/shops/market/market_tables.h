#pragma once

#include <optional>

#include "base/data/config_table.h"

namespace vyn {

// What the market sells.
struct MarketTable : ConfigTable {
  Column<int> kind{this, "kind"};  // of MarketType
  Column<int> item{this, "item"}, num{this, "num", 1};
  Column<int> price{this, "price"}, money{this, "money"};  // a row of shop_money
  Column<int> limit{this, "limit"};                        // purchases; 0 is any number
  Column<int> days{this, "days"};  // after which the count is reset; 0 is never
  MarketTable() { parse("market"); }
};

// The market of an activity. For a missing row these return nothing instead of 0.
struct ActivityMarketItemTable : ConfigTable {
  Column<std::optional<double>> itemId{this, "item_id"}, num{this, "num"}, price{this, "price"};
  Column<std::string> name{this, "name"};
  Column<std::optional<double>> allserverLimitNum{this, "allserver_limit_num"};
  Column<std::optional<double>> personalLimitNum{this, "personal_limit_num"};
  ActivityMarketItemTable() { parse("activity_market_item"); }
};

struct ActivityMarketDiscountTable : ConfigTable {
  Column<std::optional<double>> discountLimit{this, "discount_limit"};
  Column<std::optional<double>> discountNum{this, "discount_num"};
  ActivityMarketDiscountTable() { parse("activity_market_discount"); }
};

struct ActivityMarketDialogueTable : ConfigTable {
  Column<std::string> content{this, "content"};
  ActivityMarketDialogueTable() { parse("activity_market_dialogue"); }
};

TABLE(MarketTable, market)
TABLE(ActivityMarketItemTable, activityMarketItem)
TABLE(ActivityMarketDiscountTable, activityMarketDiscount)
TABLE(ActivityMarketDialogueTable, activityMarketDialogue)

}  // namespace vyn
