#include "base/widgets/menus.h"

#include "base/widgets/input_box.h"
#include "engine/scene/input.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class MenusTest : public GameTest {
 protected:
  static Ref<Button> button(float x) {
    Ref<Button> button = make<Button>("images/ui/tab-normal.png", "images/ui/tab-selected.png");
    button->setContentSize({80, 80});
    button->setPosition(x, 100);
    return button;
  }
  // A finger that begins at the first place and lifts at the last, all at one height.
  static void slide(const std::vector<float>& way) {
    input().touchBegan(1, {way.front(), 100});
    for (float x : way) input().touchMoved(1, {x, 100});
    input().touchEnded(1, {way.back(), 100});
  }
  static Scene& scene() { return *director().runningScene(); }
};

TEST_F(MenusTest, OneIsChosenWhereTheFingerLifts) {
  Ref<ExclusiveMenu> menu = make<ExclusiveMenu>();
  scene().addChild(menu);
  const Ref<Button> one = button(100), two = button(200), three = button(300);
  std::string chosen;
  menu->addItem(one, [&] { chosen += '1'; });
  menu->addItem(two, [&] { chosen += '2'; });
  menu->addItem(three, [&] { chosen += '3'; });

  slide({200, 300});
  EXPECT_EQ(menu->getSelectedItem(), three);
  slide({300});       // is chosen already
  slide({100, 500});  // lifts beside them
  slide({500, 100});  // began beside them
  EXPECT_EQ(chosen, "3");
  slide({100});
  EXPECT_EQ(chosen, "31");

  menu->removeItem(three);
  EXPECT_EQ(menu->getSelectedItem(), one);
  menu->removeItem(one);
  EXPECT_FALSE(menu->getSelectedItem());
  slide({100});
  EXPECT_EQ(chosen, "31");

  menu->setSelectedIndex(1);
  EXPECT_EQ(chosen, "312");
  EXPECT_EQ(menu->getSelectedIndex(), 1);
  menu->clear();
  EXPECT_FALSE(menu->getSelectedItem());
}

TEST_F(MenusTest, TipsFollowTheFinger) {
  Ref<TipsMenu> menu = make<TipsMenu>();
  scene().addChild(menu);
  const Ref<TipsLayer> tips = make<TipsLayer>();
  const float lowest = tips->contentSize().height;
  menu->setTipsLayer(tips);
  menu->addItem(button(100), "Spark", "Burns one foe.");
  menu->addItem(button(200), "Flood", "Soaks all foes,\nand puts out fires.");

  input().touchBegan(1, {100, 100});
  EXPECT_TRUE(tips->visible());
  EXPECT_EQ(tips->label("Label_name")->text(), "Spark");
  const float one = tips->contentSize().height;
  EXPECT_GT(one, lowest);
  input().touchMoved(1, {150, 100});
  EXPECT_FALSE(tips->visible());
  input().touchMoved(1, {200, 100});
  EXPECT_EQ(tips->label("Label_name")->text(), "Flood");
  EXPECT_GT(tips->contentSize().height, one);
  input().touchEnded(1, {200, 100});
  EXPECT_FALSE(tips->visible());
}

TEST_F(MenusTest, AnInputBoxIsNeverLeftEmpty) {
  Ref<CommonInputBox> box = make<CommonInputBox>(Size{300, 50}, "", "Name a hero");
  scene().addChild(box);
  box->edit();
  EXPECT_EQ(box->text(), "");
  input().textEntered("Moth");
  input().keyPressed(Key::Return);
  EXPECT_EQ(box->text(), "Moth");
  box->edit();
  input().keyPressed(Key::Return);
  EXPECT_EQ(box->text(), "Name a hero");
}

}  // namespace
}  // namespace vyn
