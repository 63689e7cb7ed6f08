#include "game/ui/rewards/item_rows.h"

#include "tests/fakes/custom_tables.h"
#include "tests/game/ui/icons/icon_test.h"

namespace vyn {
namespace {

class GiftItemsTest : public CustomTables {};

TEST_F(GiftItemsTest, NameTheItemsFirstAndOnlySomeMoney) {
  write("asset",
        "id backend_name transparent_icon\n-1 crystal gem\n-3 guild_coin coin\n"
        "-4 spirit_stone stone\n");
  write("gift",
        "id items item_nums crystal badge soul energy\n"
        "1 101|0|102 5|3 ~ ~ 8 9\n"
        "2 0 7 100 20 0 9\n");
  auto told = [](int gift) {
    std::string text;
    for (const Reward& item : getFormatItemsByGiftId(gift)) {
      text += std::to_string(item.id) + "x" + std::to_string(item.count) + " ";
    }
    return text;
  };
  EXPECT_EQ(told(1), "101x5 -4x8 ");
  EXPECT_EQ(told(2), "-1x100 -3x20 ");
  EXPECT_EQ(told(3), "");
}

using ItemRowsTest = IconTest;

TEST_F(ItemRowsTest, EachRowHasItsOwnNumbersForMoney) {
  EXPECT_TRUE(
      shows(*getItemWithNumBorder(moneyReward("guild_coin", 5)), "images/icon/eco/guild_coin.png"));
  EXPECT_TRUE(shows(*getItemWithNumBorder({-4, 5}), "images/icon/eco/march_coin.png"));
  EXPECT_TRUE(shows(*setItemWithTextNode(-4, "5"), "images/icon/eco/stone.png"));
  EXPECT_TRUE(shows(*getItemWithNumBorder(treasureReward(-4, 5)), "images/icon/eco/stone.png"));
  EXPECT_TRUE(setItemWithTextNode(-6, "5")->children().empty());
}

TEST_F(ItemRowsTest, ItemsKeepTheirDistance) {
  const std::vector<Reward> items(3, {50010011, 3});
  const float width = getItemWithNumBorder(items[0])->contentSize().width;
  struct {
    float gap, step;
  } cases[] = {{width, width}, {width - 10, 2 * width - 10}};
  for (auto [gap, step] : cases) {
    const Ref<Node> row = getItemsWithNum(items, gap);
    EXPECT_FLOAT_EQ(row->children()[1]->position().x, step);
    EXPECT_FLOAT_EQ(row->contentSize().width, 2 * step);
  }
  EXPECT_EQ(getItemsWithNum({}, 10)->contentSize().width, 0);
}

}  // namespace
}  // namespace vyn
