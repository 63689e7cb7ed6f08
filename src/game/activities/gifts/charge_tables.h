#pragma once

#include "base/data/config_table.h"

// The steps of the activities that reward buying or spending crystals. Rows count from 1.
namespace vyn {

struct ActivityChargeTable : ConfigTable {
  Column<int> recharge{this, "recharge"};
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  Column<int> giftOpen{this, "gift_operation"};
  Column<int> giftOperationCardNums{this, "gift_operation_card_nums"};
  Column<int> giftOperationStoneNums{this, "gift_operation_stone_nums"};
  explicit ActivityChargeTable(const std::string& file = "activity_charge") { parse(file); }

  std::optional<int> defaultPartner() const { return defaultPartner_(1); }

 private:
  Column<std::optional<int>> defaultPartner_{this, "default_partner"};
};
TABLE(ActivityChargeTable, activityCharge)

struct ActivityConsumeTable : ConfigTable {
  Column<int> consume{this, "consume"};
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  explicit ActivityConsumeTable(const std::string& file = "activity_consume") { parse(file); }
};
TABLE(ActivityConsumeTable, activityConsume)

struct ActivityNewConsumeTable : ActivityConsumeTable {
  ActivityNewConsumeTable() : ActivityConsumeTable("activity_new_consume") {}
};
TABLE(ActivityNewConsumeTable, activityNewConsume)

// Steps whose gift the player chooses.
struct ChargeChoiceTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::vector<int>> gift{this, "gift"};
  Column<std::string> desc{this, "desc"};
  Column<std::string> icon{this, "icon"};
};

struct ActivityNewChargeTable : ChargeChoiceTable {
  Column<int> recharge{this, "charge"};
  ActivityNewChargeTable() { parse("activity_new_charge"); }
};
TABLE(ActivityNewChargeTable, activityNewCharge)

struct ActivityNewDayChargeTable : ChargeChoiceTable {
  Column<int> charge{this, "charge"};  // on one day
  ActivityNewDayChargeTable() { parse("activity_new_daycharge"); }
};
TABLE(ActivityNewDayChargeTable, activityNewDayCharge)

// Steps that the players of a region reach together.
struct ActivityServerChargeTable : ConfigTable {
  Column<int> num{this, "num"};  // of players who have bought crystals
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  Column<int> vip{this, "vip"};
  ActivityServerChargeTable() { parse("activity_servercharge"); }
};
TABLE(ActivityServerChargeTable, activityServerCharge)

}  // namespace vyn
