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

struct ActivityCharge2Table : ActivityChargeTable {
  ActivityCharge2Table() : ActivityChargeTable("activity_charge2") {}
};
TABLE(ActivityCharge2Table, activityCharge2)

struct ActivityEveryDayChargeTable : ConfigTable {
  Column<int> level{this, "recharge"};  // on one day
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  ActivityEveryDayChargeTable() { parse("activity_day"); }
};
TABLE(ActivityEveryDayChargeTable, activityEveryDayCharge)

// What the second crystal week and market days show as their finest prizes.
struct FinestPrizesTable : ConfigTable {
  Column<int> itemID{this, "item_id"};
  Column<int> num{this, "nums"};
  Column<int> isRare{this, "is_valua"};

  std::vector<int> getItems() const { return allOf(itemID); }
  std::vector<int> getItemNum() const { return allOf(num); }

 private:
  std::vector<int> allOf(const Column<int>& column) const {
    std::vector<int> all;
    for (int id : ids()) {
      if (column(id) != 0) all.push_back(column(id));
    }
    return all;
  }
};
struct ActivityChargeGiftTable : FinestPrizesTable {
  ActivityChargeGiftTable() { parse("activity_charge_gift"); }
};
TABLE(ActivityChargeGiftTable, activityChargeGift)
struct ActivityConsumeGiftTable : FinestPrizesTable {
  ActivityConsumeGiftTable() { parse("activity_consume_gift"); }
};
TABLE(ActivityConsumeGiftTable, activityConsumeGift)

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
struct ActivityConsume2Table : ActivityConsumeTable {
  ActivityConsume2Table() : ActivityConsumeTable("activity_consume2") {}
};
TABLE(ActivityConsume2Table, activityConsume2)
struct ActivityConsumeTable2 : ActivityConsumeTable {
  ActivityConsumeTable2() : ActivityConsumeTable("activity_consume_kr") {}
};
TABLE(ActivityConsumeTable2, activityConsumeKr)
struct ActivityConsumeBrannocTable : ActivityConsumeTable {
  ActivityConsumeBrannocTable() : ActivityConsumeTable("activity_consume_brannoc") {}
};
TABLE(ActivityConsumeBrannocTable, activityConsumeBrannoc)
struct ActivityConsumeItemTable : ActivityConsumeTable {
  ActivityConsumeItemTable() : ActivityConsumeTable("activity_consume_item") {}
};
TABLE(ActivityConsumeItemTable, activityConsumeItem)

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
