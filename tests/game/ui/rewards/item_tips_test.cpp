#include "game/ui/rewards/item_tips.h"

#include "base/tables/media.h"
#include "engine/scene/input.h"
#include "game/state/player/self_player.h"
#include "game/ui/icons/item_icon.h"
#include "game/ui/rewards/item_desc.h"
#include "game/ui/rewards/reward_row.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

constexpr int sword = 50010011, egg = 50022001;

class ItemTipsTest : public PlayedGame {
 protected:
  ItemTipsTest() { logIn(); }
  // A place for an icon on the screen.
  static Node& slot(Point place) {
    Node& node = director().runningScene()->add(make<Node>());
    node.setContentSize({200, 80});
    node.setPosition(place);
    return node;
  }
};

TEST_F(ItemTipsTest, AHeldIconExplainsItselfUntilItIsReleased) {
  selfPlayer().getBackpack().addItemsByID(egg, 3);
  setItemAndAddTips(slot({100, 500}), egg);
  setItemAndAddTips(slot({1100, 100}), sword);

  input().touchBegan(1, {140, 540});
  passTime(0.5);
  EXPECT_EQ(text("new_item_tips/name"), "Biscuit's egg");
  EXPECT_EQ(text("new_item_tips/num"), "Owned: 3");
  const Rect panel = node("new_item_tips/container")->worldBounds();
  EXPECT_FLOAT_EQ(panel.x, 180);      // at its right
  EXPECT_FLOAT_EQ(panel.top(), 580);  // with their tops aligned

  input().touchBegan(2, {1140, 140});  // one explanation at a time
  passTime(0.5);
  EXPECT_EQ(text("new_item_tips/name"), "Biscuit's egg");
  input().touchEnded(2, {1140, 140});
  input().touchEnded(1, {140, 540});
  passTime(0.5);
  EXPECT_FALSE(isOpen("new_item_tips"));

  input().touchBegan(1, {1140, 140});
  passTime(0.5);
  EXPECT_EQ(text("new_item_tips/num"), "Owned: 0");
  EXPECT_LE(node("new_item_tips/container")->worldBounds().right(), 1100);
  input().touchCancelled(1);
  passTime(0.5);
  EXPECT_FALSE(isOpen("new_item_tips"));
}

TEST_F(ItemTipsTest, MoneyAmongRewardsSaysWhatItIsFor) {
  change([](Value& player) { player.set("arena_coin", 70); });
  showRewards(slot({100, 500}), {{ARENA_COIN_ICON, 5}}, {.align = 0});
  input().touchBegan(1, {140, 540});
  passTime(0.5);
  EXPECT_EQ(text("new_item_tips/name"), "Arena coins");
  EXPECT_EQ(text("new_item_tips/num"), "Owned: 70");
  for (int money : tables::asset->ids()) EXPECT_NE(getItemDesc(money), "") << money;
}

}  // namespace
}  // namespace vyn
