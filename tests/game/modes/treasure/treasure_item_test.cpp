#include "game/modes/treasure/treasure_item.h"

#include "names/TreasureProductType.h"
#include "tests/fakes/custom_tables.h"

namespace vyn {
namespace {

using TreasureItemTest = CustomTables;

TEST_F(TreasureItemTest, OneHuntBringsAsMuchAsAnother) {
  write("misc",
        "key value\n"
        "treasure_exp_param 0.25\n"
        "treasure_inscript_param 50000\n"
        "treasure_inscript_item2 501\n");
  const Reward gold = getTreasureItem(TreasureProductType::MANA, 7);
  EXPECT_EQ(gold.id, -2);
  EXPECT_EQ(gold.count, 7);
  EXPECT_EQ(gold.picture, "images/icon/eco/jinbi.png");
  EXPECT_EQ(getTreasureItem(TreasureProductType::DRINK, 7).count, 1);
  const Reward stars = getTreasureItem(TreasureProductType::BLUE_STAR, 7);
  EXPECT_EQ(stars.id, 501);
  EXPECT_EQ(stars.count, 3);
  EXPECT_EQ(getTreasureItem(0, 7).count, 0);
}

}  // namespace
}  // namespace vyn
