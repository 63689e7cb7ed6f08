#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The skins that are for sale.
struct AvartarMallTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> item{this, "item"};
  Column<int> saletype{this, "saletype"};  // the kind of payment, or one of five pairs of kinds
  Column<std::vector<double>> price{this, "price"}, discount{this, "discount"};
  Column<int> chargeid{this, "chargeid"}, discountChargeid{this, "discount_chargeid"};
  Column<std::string> iosProductId{this, "ios_product_id"};
  Column<std::string> discountIosProductId{this, "discount_ios_product_id"};
  Column<int> giftId{this, "gift_id"};
  Column<int> discountActivity{this, "discount_activity"};
  AvartarMallTable() { parse("avartar_mall"); }

  struct Offer {
    int id;
    std::string name;
    int item, saletype;
    std::map<int, double> price, discount;  // by the kind of payment
    int chargeid, giftId, discountActivity;
  };
  std::vector<Offer> getAllSkins() const;
  std::map<int, int> getItems() const;  // by offer
};

// The activities during which skins cost less.
struct AvartarMallActivityTable : ConfigTable {
  Column<int> discountType{this, "discount_type"}, actId{this, "act_id"};
  Column<std::string> info{this, "info"};
  AvartarMallActivityTable() { parse("avartar_mall_activity", "discount_type"); }
};

TABLE(AvartarMallTable, avartarMall)
TABLE(AvartarMallActivityTable, avartarMallActivity)

}  // namespace vyn
