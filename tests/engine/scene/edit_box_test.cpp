#include "engine/scene/edit_box.h"

#include "tests/engine/touch_fixture.h"

namespace engine {
namespace {

class EditBoxTest : public TouchFixture {
 protected:
  void SetUp() override {
    TouchFixture::SetUp();
    box = make<EditBox>(Size{200, 40});
    scene->addChild(box);
    box->onEdit([this](EditEvent event) { log += "bcer"[static_cast<int>(event)]; });
  }
  void TearDown() override {
    box = {};
    TouchFixture::TearDown();
  }
  static void press(std::initializer_list<Key> keys, bool selecting = false) {
    for (Key key : keys) input().keyPressed(key, selecting);
  }

  Ref<EditBox> box;
  std::string log;
};

TEST_F(EditBoxTest, SendsEventsWhileItIsEdited) {
  input().textEntered("lost");
  EXPECT_FALSE(input().keyboard());
  box->setNumberPad(true);
  tap({100, 20});
  EXPECT_TRUE(input().keyboard()->numbers);
  EXPECT_EQ(input().keyboard()->field, (Rect{0, 0, 200, 40}));
  input().textEntered("12");
  press({Key::Return});
  EXPECT_EQ(log, "bcer");
  tap({100, 20});
  tap({100, 200});  // elsewhere
  EXPECT_FALSE(box->isEditing());
  EXPECT_EQ(log, "bcerber");
  EXPECT_EQ(box->text(), "12");
}

TEST_F(EditBoxTest, SendsNoEventsWhenItIsRemoved) {
  box->edit();
  box->removeFromParent();
  EXPECT_FALSE(input().keyboard());
  EXPECT_EQ(log, "b");
}

TEST_F(EditBoxTest, CountsLettersAndNotBytes) {
  box->setMaxLength(5);
  box->edit();
  input().textEntered("勇者小隊");
  input().textEntered("萬歲");
  EXPECT_EQ(box->text(), "勇者小隊萬");
  press({Key::Backspace, Key::Backspace});
  EXPECT_EQ(box->text(), "勇者小");
  press({Key::Left, Key::Left}, true);  // a selection makes room for what takes its place
  input().textEntered("a\nb\tcdef");
  EXPECT_EQ(box->text(), "勇abcd");
}

TEST_F(EditBoxTest, MovesAndSelectsWithKeys) {
  box->setText("one two");
  box->edit();
  press({Key::Home, Key::Delete, Key::Right});
  input().textEntered("-");
  EXPECT_EQ(box->text(), "n-e two");
  press({Key::End, Key::Left}, true);
  EXPECT_EQ(input().selectedText(), "e tw");
  press({Key::Left});  // to the front of what was selected
  input().textEntered("|");
  EXPECT_EQ(box->text(), "n-|e two");
  press({Key::SelectAll});
  EXPECT_EQ(input().selectedText(), "n-|e two");
  box->setPassword(true);
  EXPECT_EQ(input().selectedText(), "");
  press({Key::Delete, Key::Delete, Key::Backspace});
  EXPECT_EQ(box->text(), "");
}

TEST_F(EditBoxTest, TakesAComposedTextOnlyWhenItIsAccepted) {
  box->edit();
  input().textComposed("ni");
  press({Key::Backspace, Key::Return});  // these are the input method's
  EXPECT_TRUE(box->isEditing());
  EXPECT_EQ(box->text(), "");
  input().textEntered("你");
  EXPECT_EQ(box->text(), "你");
  EXPECT_EQ(log, "bc");

  input().textComposed("안");
  input().edit(nullptr);  // as a tap beside it does
  EXPECT_EQ(box->text(), "你안");
}

TEST_F(EditBoxTest, TheFingerPlacesTheCaretAndSelects) {
  box->setText("MMMM");
  tap({1, 20});
  input().textEntered("<");
  EXPECT_EQ(box->text(), "<MMMM");
  drag({1, 20}, {199, 20});
  EXPECT_EQ(input().selectedText(), "<MMMM");
}

// The chat keeps its text in a label of its own and empties the box.
TEST_F(EditBoxTest, AListenerMayChangeTheText) {
  std::string sent;
  box->onEdit([&](EditEvent event) {
    if (event == EditEvent::Began) box->setText("old");
    if (event != EditEvent::Return) return;
    sent = box->text();
    box->setText("");
  });
  tap({100, 20});
  input().textEntered("!");
  press({Key::Return});
  EXPECT_EQ(sent, "old!");
  EXPECT_EQ(box->text(), "");
}

}  // namespace
}  // namespace engine
