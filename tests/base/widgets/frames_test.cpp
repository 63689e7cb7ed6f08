#include "base/widgets/frames.h"

#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class DialogFrameTest : public GameTest {
 protected:
  DialogFrameTest() {
    dialog.setContentSize({600, 620});
    list.setPosition(50, 80);
    note.setPosition(50, 540);
  }

  void showRows(int count) {
    list.clear();
    for (int i = 0; i < count; ++i) {
      const Ref<Node> row = make<Node>();
      row->setContentSize({500, 100});
      list.push(row);
    }
    dialog.fitTo(list);
  }

  DialogFrame& dialog = director().runningScene()->add(make<Node>()).add(make<DialogFrame>());
  ListView& list = dialog.add(make<ListView>(Size{500, 400}));
  Node& note = dialog.add(make<Node>());
};

TEST_F(DialogFrameTest, IsAsHighAsItsRowsNeedAndShrinksNoMoreWhileItIsOpen) {
  const float middle = dialog.bounds().middle().y;
  struct {
    int rows;
    float height;
  } steps[] = {{0, 450}, {3, 520}, {1, 520}, {9, 620}};
  for (const auto& step : steps) {
    showRows(step.rows);
    EXPECT_EQ(dialog.contentSize().height, step.height) << step.rows;
    EXPECT_EQ(list.bounds().top(), step.height - 140);
    EXPECT_EQ(note.position().y, step.height - 80);
    EXPECT_EQ(dialog.bounds().middle().y, middle);
  }
}

TEST_F(DialogFrameTest, KeepsItsHeightWhenSomethingStandsBesideTheRows) {
  note.setPosition(560, 300);
  showRows(1);
  EXPECT_EQ(dialog.contentSize().height, 620);
}

TEST_F(DialogFrameTest, LeavesTheRowsAloneWhenTheyFit) {
  int filled = 0;
  list.setRows({.count = [] { return size_t{3}; },
                .length = [](size_t) { return 100.f; },
                .fill =
                    [&filled](size_t, const Ref<Node>&) {
                      ++filled;
                      return make<Node>();
                    }});
  dialog.fitTo(list);
  filled = 0;
  dialog.fitTo(list);
  EXPECT_EQ(filled, 0);
}

}  // namespace
}  // namespace vyn
