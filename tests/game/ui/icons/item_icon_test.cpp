#include "game/ui/icons/item_icon.h"

#include "base/tables/hero.h"
#include "game/state/player/self_player.h"
#include "tests/game/ui/icons/icon_test.h"

namespace vyn {
namespace {

class ItemIconTest : public IconTest {
 protected:
  static Ref<Node> icon(int item, const ItemIcon& options = {}, float side = 108) {
    Ref<Node> icon = slot(side, side);
    setItemBorder(*icon, item, options);
    return icon;
  }
  // What the count says; empty without one.
  static std::string count(const Ref<Node>& icon) {
    Ref<Node> label = icon->find("num_label");
    return label ? label.as<Label>()->text() : "";
  }
};

TEST_F(ItemIconTest, CountsAreShownFromTwoOn) {
  constexpr int sword = 50010013;
  EXPECT_EQ(count(icon(sword, {.num = 1})), "");
  EXPECT_EQ(count(icon(sword, {.num = 2})), "2");
  EXPECT_EQ(count(icon(sword, {.num = 0, .forceNum = true})), "0");
  EXPECT_EQ(count(icon(sword, {.num = 1, .forceNum = true})), "1");
  EXPECT_EQ(count(icon(sword, {.effect = true, .num = 1234567})), "1234567");
  EXPECT_EQ(count(icon(sword, {.num = 7, .hideBg = true})), "7");
}

TEST_F(ItemIconTest, WindowsFindTheirNodes) {
  const Ref<Node> slot = icon(50060005, {.num = 3}, 54);
  const Ref<Node> clipper = slot->childByName("clipper");
  ASSERT_TRUE(clipper);
  EXPECT_EQ(clipper->z(), -1);
  EXPECT_EQ(clipper->contentSize(), slot->contentSize());
  const Ref<Node> badge = clipper->childByName("digit_bg");
  ASSERT_TRUE(badge);
  EXPECT_EQ(badge->position(), (Point{54, 3}));
  EXPECT_TRUE(badge->childByName("num_label"));
  EXPECT_TRUE(slot->childByName("element_icon"));
}

TEST_F(ItemIconTest, ADotMarksWhatSomeHeroStillLacks) {
  constexpr int sword = 50010011;
  const Value wren{{"partner_id", 1}, {"table_id", 10001001}, {"color", 1}};
  selfPlayer().applyHeros({{"heros", Value::list({wren})}}, {});
  const int wanted = tables::hero->equipList(10001001, 1).front();
  auto parts = [](int item, bool hint) {
    return icon(item, {.equipHint = hint})->children().size();
  };
  EXPECT_EQ(parts(wanted, true), parts(wanted, false) + 1);
  EXPECT_EQ(parts(sword, true), parts(sword, false));
}

TEST_F(ItemIconTest, OnlyTheMiddleQualitiesGlow) {
  EXPECT_FALSE(getItemEffect(2));
  EXPECT_TRUE(getItemEffect(3));
  EXPECT_TRUE(getItemEffect(5));
  EXPECT_FALSE(getItemEffect(6));
}

TEST_F(ItemIconTest, UnknownItemsAndQualitiesAreWhite) {
  EXPECT_EQ(getItemBorder(0), "images/common/item_border_white.png");
  EXPECT_EQ(getItemBorder(7), "images/common/item_border_white.png");
  EXPECT_EQ(getItemBorder(6), "images/common/item_border_red.png");
  EXPECT_TRUE(icon(99999999)->childByName("clipper"));
}

}  // namespace
}  // namespace vyn
