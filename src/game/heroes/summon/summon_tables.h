#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What each kind of summon (SummonType) costs. One list serves all kinds of money; a price that it
// lacks is 0.
struct SummonTable : ConfigTable {
  Column<std::vector<int>> crystals{this, "summon_cost"};
  SummonTable() { parse("summon"); }

  int crystal(int id) const { return nth(crystals(id), 1); }
  int crystalTen(int id) const { return nth(crystals(id), 2); }
  int stone(int id) const { return nth(crystals(id), 1); }
  int mana(int id) const { return nth(crystals(id), 2); }
  int manaTen(int id) const { return nth(crystals(id), 3); }
  int manaHundred(int id) const { return nth(crystals(id), 4); }
};

// Who may come to each kind of summon.
struct SummonListShowTable : ConfigTable {
  Column<std::vector<int>> herolist{this, "get_hero_id"};
  SummonListShowTable() { parse("summon_list"); }
};

// What the server draws from for gold and for crystals.
struct SummonDropTable : ConfigTable {
  Column<int> summon{this, "summon"}, item{this, "item_id"};
  Column<std::string> what{this, "what"};
  Column<int> min{this, "min"}, max{this, "max"};
  Column<double> weight{this, "weight"};
  Index<int> ofSummon{&summon};
  SummonDropTable() { parse("summon_drop"); }
};

TABLE(SummonDropTable, summonDrop)
TABLE(SummonTable, summon)
TABLE(SummonListShowTable, summonListShow)

// The items with which the bag summons: of each kind one for a single hero, and one for ten.
constexpr int summonCoupon = 50001024, tenSummonCoupon = 50001039;
constexpr int discountCard = 50001046, tenDiscountCard = 50001047;

// One way to summon: the summon_type and the summon_index of its request.
struct SummonOrder {
  int type = 0, index = 0;

  int draws() const;       // 0 for an order that doesn't exist
  bool takesGold() const;  // else crystals
  int64_t price() const;
  int ticket() const;  // the item that it takes besides; 0 for none
};

}  // namespace vyn
