#pragma once

#include "base/data/config_table.h"

// The days for pets. Each row offers several gifts.
namespace vyn {

struct PetRowTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::vector<int>> gift{this, "gift"};
  Column<std::string> icon{this, "icon"};
  Column<std::vector<int>> modelID{this, "model_id"};
};

struct ActivityPetDayTable : PetRowTable {
  Column<int> recharge{this, "recharge"};
  Column<int> day{this, "day"};
  Column<std::string> desc{this, "desc"};
  ActivityPetDayTable() { parse("activity_petday"); }
};
TABLE(ActivityPetDayTable, activityPetDay)

struct ActivityPetSellTable : PetRowTable {
  Column<int> recharge{this, "recharge"};
  Column<std::string> giftlist{this, "gift_list"};
  ActivityPetSellTable() { parse("activity_petsell"); }
};
TABLE(ActivityPetSellTable, activityPetSell)

struct ActivityPetGrowUpTable : PetRowTable {
  Column<int> price{this, "price"};
  Column<std::string> giftlist{this, "gift_list"};
  ActivityPetGrowUpTable() { parse("activity_petgrowup"); }
};
TABLE(ActivityPetGrowUpTable, activityPetGrowUp)

}  // namespace vyn
