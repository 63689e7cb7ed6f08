#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The kinds of fireworks. Times are seconds since one was launched.
struct ActivityFireworkTypeTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> itemID{this, "item_id"};
  Column<std::string> desc{this, "desc"};
  Column<int> recharge{this, "recharge"};            // buying this many crystals in the event
  Column<int> num{this, "num"};                      // brings this many of them
  Column<int> sendTicket{this, "send_ticket"};       // for sending one
  Column<int> shotTicket{this, "shot_ticket"};       // for a good photo of one
  Column<double> middleStage{this, "middle_stage"};  // from then on it is in full bloom
  Column<double> endStage{this, "end_stage"};        // until then
  Column<int> fever{this, "fever"};
  ActivityFireworkTypeTable() { parse("activity_firework_type"); }
};
TABLE(ActivityFireworkTypeTable, activityFireworkType)

// The levels that the fever climbs with each firework sent.
struct ActivityFireworkFeverTable : ConfigTable {
  Column<int> feverReq{this, "fever_req"};  // from the level before
  Column<int> totalReq{this, "total_req"};  // from the beginning
  Column<int> gift{this, "gift"};
  ActivityFireworkFeverTable() { parse("activity_firework_fever"); }
};
TABLE(ActivityFireworkFeverTable, activityFireworkFever)

// What the tickets buy.
struct ActivityFireworkShopTable : ConfigTable {
  static constexpr int noLimit = -1;
  Column<int> gift{this, "gift"};
  Column<std::string> desc{this, "desc"};
  Column<int> ticket{this, "ticket"};
  Column<int> buyLimit{this, "buy_limit"};
  ActivityFireworkShopTable() { parse("activity_firework_shop"); }
};
TABLE(ActivityFireworkShopTable, activityFireworkShop)

}  // namespace vyn
