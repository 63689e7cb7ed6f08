#pragma once

#include "base/data/config_table.h"

// What lies in the gold mine of the anniversary, where, and what it is worth. Places are pixels of
// the field, 1280 x 720, whose y grows upwards.
namespace vyn {

// The kinds of things in the mine, which are the rows of its first table.
namespace GoldKind {
enum : int {
  BigGold = 1,
  MiddleGold,
  SmallGold,
  BigStone,
  MiddleStone,
  SmallStone,
  Diamond,
  LuckyBag
};
constexpr int last = LuckyBag;
}  // namespace GoldKind

struct ActivityAnni4thGoldItemTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> type{this, "type"};
  Column<int> price{this, "price"};  // below 0 for a lucky bag, which is opened
  // Pixels a step while it hangs on the hook; each catch draws one of these speeds.
  Column<std::vector<int>> speed{this, "speed"};
  Column<double> multiple{this, "multiple"};            // on that speed, by a clock
  Column<std::vector<int>> sequence{this, "sequence"};  // the first slot of this kind, and the last
  Column<int> height{this, "height"};                   // how far below the claws its middle hangs
  ActivityAnni4thGoldItemTable() { parse("activity_anni_4th_gold_item"); }
};

// What may be in a lucky bag. The first three are tools, all others points.
struct ActivityAnni4thGoldLuckybagTable : ConfigTable {
  enum Tool { Bomb = 1, Clock, GoldenWater };
  Column<std::string> item{this, "item"};
  Column<int> type{this, "tyoe"};  // as the table spells it
  Column<int> num{this, "num"};
  Column<int> rate{this, "rate"};
  ActivityAnni4thGoldLuckybagTable() { parse("activity_anni_4th_gold_luckybag"); }
};

// The layouts. A slot's cell is empty where the layout lacks it; "x|y" is its place; one of several
// pairs is drawn; and "0|group|x|y|x|y" shares its pairs with all slots of that group.
struct ActivityAnni4thGoldMapTable : ConfigTable {
  static constexpr int slots = 80, layouts = 25;
  NumberedColumn<std::vector<int>> level{this, "level_", layouts};
  ActivityAnni4thGoldMapTable() { parse("activity_anni_4th_gold_map"); }
};

// The levels of a run.
struct GoldRunTable : ConfigTable {
  Column<int> level{this, "level"};
  Column<std::vector<int>> mapSequence{this, "map_sequence"};  // one of these layouts is drawn
  Column<int> score{this, "score"};  // the run's points that lead on to the next level

 protected:
  explicit GoldRunTable(const char* name) { parse(name); }
};
struct ActivityAnni4thGoldNormalTable : GoldRunTable {
  ActivityAnni4thGoldNormalTable() : GoldRunTable("activity_anni_4th_gold_normal") {}
};
struct ActivityAnni4thGoldSpecialTable : GoldRunTable {
  ActivityAnni4thGoldSpecialTable() : GoldRunTable("activity_anni_4th_gold_special") {}
};

// Where the hook touches a thing: pairs of offsets from its middle, one for each pixel.
struct GoldCatchItemTable : ConfigTable {
  Column<std::vector<int>> pos{this, "pos"};
  GoldCatchItemTable() { parse("gold_catch_item"); }
};

// What its points buy.
struct ActivityAnni4thGoldShopTable : ConfigTable {
  Column<int> itemId{this, "item_id"}, itemNum{this, "num"}, price{this, "price"};
  Column<int> limitNum{this, "limit_num"};  // 0 for none
  ActivityAnni4thGoldShopTable() { parse("activity_anni_4th_gold_shop"); }
};

// Ten fixed layouts of the first edition, and the kinds of their slots.
struct GoldMapItemsTable : ConfigTable {
  NumberedColumn<std::vector<int>> level{this, "level_", 10};
  GoldMapItemsTable() { parse("gold_map_items"); }
};
struct GoldMapItemsTypeTable : ConfigTable {
  Column<int> type{this, "type"};
  GoldMapItemsTypeTable() { parse("gold_map_items_type"); }
};

TABLE(ActivityAnni4thGoldItemTable, activityAnni4thGoldItem)
TABLE(ActivityAnni4thGoldLuckybagTable, activityAnni4thGoldLuckybag)
TABLE(ActivityAnni4thGoldMapTable, activityAnni4thGoldMap)
TABLE(ActivityAnni4thGoldNormalTable, activityAnni4thGoldNormal)
TABLE(ActivityAnni4thGoldSpecialTable, activityAnni4thGoldSpecial)
TABLE(GoldCatchItemTable, goldCatchItem)
TABLE(ActivityAnni4thGoldShopTable, activityAnni4thGoldShop)
TABLE(GoldMapItemsTable, goldMapItems)
TABLE(GoldMapItemsTypeTable, goldMapItemsType)

}  // namespace vyn
