#include "engine/widgets/list_view.h"

#include "engine/core/fence.h"
#include "engine/scene/touch.h"
#include "tests/engine/touch_fixture.h"

namespace engine {
namespace {

class ListViewTest : public TouchFixture {
 protected:
  // A window of 100 x 100 with rows that are called by what they show.
  ListView& list(ListRows rows, Direction direction = Direction::Vertical) {
    Ref<ListView> list = make<ListView>(Size{100, 100}, direction);
    scene->addChild(list);
    list->setRows(std::move(rows));
    return *list;
  }
  ListRows numbers(float length = 30) {
    return {.count = [this] { return count; },
            .length = [length](size_t) { return length; },
            .fill =
                [this](size_t index, Ref<Node> row) {
                  if (!row) {
                    row = make<Node>();
                    ++made;
                  }
                  row->setName(prefix + std::to_string(index));
                  onTap(*row, [this, index] { tapped += std::to_string(index) + ";"; });
                  return row;
                }};
  }
  // The rows that stand in the list now, from the top.
  static std::string shown(const ListView& list) {
    std::string names;
    for (size_t i = 0; i < 100000; ++i) {
      if (Ref<Node> row = list.shown(i)) names += row->name() + " ";
    }
    return names;
  }

  size_t count = 10000;
  int made = 0;
  std::string prefix, tapped;
};

TEST_F(ListViewTest, BuildsOnlyWhatIsInViewAndUsesItAgain) {
  ListView& numbers = list(this->numbers());
  EXPECT_EQ(shown(numbers), "0 1 2 3 ");
  EXPECT_EQ(numbers.shown(0)->worldBounds(), (Rect{0, 70, 100, 30}));
  numbers.scrollTo(numbers.startOf(5000) + 15);
  EXPECT_EQ(shown(numbers), "5000 5001 5002 5003 ");
  numbers.scrollTo(1e9f);
  EXPECT_EQ(shown(numbers), "9996 9997 9998 9999 ");
  EXPECT_EQ(numbers.shown(9999)->worldBounds().y, 0);
  EXPECT_EQ(numbers.content().children().size(), 4u);
  EXPECT_EQ(made, 4);
}

TEST_F(ListViewTest, RefreshesInPlace) {
  ListView& numbers = list(this->numbers());
  numbers.scrollTo(3000);
  Ref<Node> row = numbers.shown(101);
  prefix = "new";
  numbers.refresh();
  EXPECT_EQ(numbers.scrolled(), 3000);
  EXPECT_EQ(numbers.shown(101), row);
  EXPECT_EQ(row->name(), "new101");
  count = 50;  // and where there is less now, the end is shown
  numbers.refresh();
  EXPECT_EQ(shown(numbers), "new46 new47 new48 new49 ");
  count = 0;
  numbers.refresh();
  EXPECT_EQ(shown(numbers), "");
  count = 2;
  numbers.reload();
  EXPECT_EQ(shown(numbers), "new0 new1 ");
}

TEST_F(ListViewTest, GrowsWithoutFillingAgainWhatItShows) {
  ListView& numbers = list(this->numbers());
  prefix = "new";
  numbers.setContentSize({100, 150});
  EXPECT_EQ(shown(numbers), "0 1 2 3 new4 ");
  EXPECT_EQ(numbers.shown(0)->worldBounds(), (Rect{0, 120, 100, 30}));
  numbers.setContentSize({80, 150});  // its rows may have to look different
  EXPECT_EQ(shown(numbers), "new0 new1 new2 new3 new4 ");
}

TEST_F(ListViewTest, ADoubleTapTakesAwayOnlyOneRow) {
  count = 5;
  Ref<ListView> taken;
  ListRows rows = numbers();
  rows.fill = [&, fill = rows.fill](size_t index, const Ref<Node>& used) {
    const Ref<Node> row = fill(index, used);
    onTap(*row, [&] { --count, taken->refresh(); });
    return row;
  };
  taken = list(std::move(rows));
  tap({50, 85});
  pass(0.2);
  tap({50, 85});
  EXPECT_EQ(count, 4u);
  tap({50, 25});  // another one
  EXPECT_EQ(count, 3u);
  pass(0.4);
  tap({50, 25});
  EXPECT_EQ(count, 2u);

  pass(0.5);
  --count, taken->refresh();  // after a slow reply
  tap({50, 25});
  EXPECT_EQ(count, 1u);
  pass(0.2);
  tap({50, 85});
  EXPECT_EQ(count, 0u);
}

TEST_F(ListViewTest, TapsWhileAReplyIsAwaitedTakeAwayNoSecondRow) {
  ListView& numbers = list(this->numbers());
  tap({50, 85});
  EXPECT_EQ(std::exchange(tapped, ""), "0;");
  const Ref<Node> waiting = box(*scene, {0, 0, 100, 100});
  waiting->touch().setSwallow(true);
  for (double pause : {0.25, 0.25, 1.2, 0.25}) {
    pass(pause);
    tap({50, 85});
  }
  waiting->removeFromParent();
  --count, numbers.refresh();
  pass(0.2);
  tap({50, 85});
  EXPECT_EQ(tapped, "");
}

TEST_F(ListViewTest, ATapElsewhereDuringARequestCanBeRepeatedAtOnce) {
  ListView& numbers = list(this->numbers());
  onTap(box(*scene, {300, 0, 100, 100}), [this] { tapped += "beside"; });
  tap({50, 85});
  const Ref<Node> waiting = box(*scene, {0, 0, 400, 100});
  waiting->touch().setSwallow(true);
  pass(0.25);
  tap({350, 50});
  EXPECT_EQ(std::exchange(tapped, ""), "0;");
  waiting->removeFromParent();
  --count, numbers.refresh();
  pass(0.2);
  tap({350, 50});
  EXPECT_EQ(tapped, "beside");
}

TEST_F(ListViewTest, ASwipeRightAfterATapScrollsAndTapsNothing) {
  const ListView& numbers = list(this->numbers());
  tap({50, 15});
  input().noteScreenChange(0, true);
  pass(0.2);
  tapped.clear();
  input().touchBegan(1, {50, 15});
  input().touchMoved(1, {50, 25});
  EXPECT_EQ(numbers.scrolled(), 0);
  input().touchMoved(1, {50, 50});
  input().touchMoved(1, {50, 80});
  EXPECT_EQ(numbers.scrolled(), 30);
  input().touchEnded(1, {50, 80});
  EXPECT_EQ(tapped, "");
}

TEST_F(ListViewTest, TheWheelScrollsWhatLiesUnderTheMouse) {
  ListView& numbers = list(this->numbers());
  input().wheelTurned({50, 50}, -2);
  director().advance(1);
  EXPECT_EQ(numbers.scrolled(), 180);
  EXPECT_EQ(tapped, "");
  input().wheelTurned({50, 50}, 5);
  director().advance(1);
  EXPECT_EQ(numbers.scrolled(), 0);
  Node& cover = scene->add(make<Node>());
  cover.setContentSize({100, 100});
  cover.touch().setSwallow(true);
  input().wheelTurned({50, 50}, -2);
  director().advance(1);
  EXPECT_EQ(numbers.scrolled(), 0);
}

TEST_F(ListViewTest, ADragIsNoTap) {
  ListView& numbers = list(this->numbers());
  tap({50, 85});
  drag({50, 50}, {60, 69});
  EXPECT_EQ(tapped, "0;1;");
  EXPECT_EQ(numbers.scrolled(), 0);
  EXPECT_TRUE(numbers.wasDragged(19));
  EXPECT_FALSE(numbers.wasDragged(20));
  drag({50, 10}, {50, 90});
  EXPECT_EQ(numbers.scrolled(), 56);  // it follows from the moment that it is a drag
  EXPECT_EQ(tapped, "0;1;");
  EXPECT_EQ(numbers.shown(3)->scaleX(), 1);
  drag({50, 50}, {90, 55});  // across the list: a tap
  EXPECT_EQ(tapped, "0;1;3;");
  tap({50, 150});  // a row that is out of view
  EXPECT_EQ(tapped, "0;1;3;");
}

TEST_F(ListViewTest, GlidesOnAndSpringsBack) {
  ListView& numbers = list(this->numbers());
  drag({50, 10}, {50, 90}, 0);
  const float left = numbers.scrolled();
  pass(0.1);
  EXPECT_GT(numbers.scrolled(), left + 20);
  tap({50, 50});  // only stops it
  EXPECT_EQ(tapped, "");
  const float stopped = numbers.scrolled();
  pass(1);
  EXPECT_EQ(numbers.scrolled(), stopped);

  numbers.scrollTo(0);
  drag({50, 90}, {50, 10});
  EXPECT_LT(numbers.scrolled(), -20);
  pass(1);
  EXPECT_EQ(numbers.scrolled(), 0);
  numbers.setBounce(false);
  drag({50, 90}, {50, 10});
  EXPECT_EQ(numbers.scrolled(), 0);
  numbers.scrollTo(600, 0.5);
  pass(0.25);
  EXPECT_GT(numbers.scrolled(), 300);
  pass(0.3);
  EXPECT_EQ(numbers.scrolled(), 600);
}

TEST_F(ListViewTest, AFlickGoesEquallyFarWhateverTheFrames) {
  ListView& numbers = list(this->numbers());
  constexpr double interval = 1.0 / 120, length = 0.1;  // how often a screen reports the finger
  std::vector<FingerStep> flick;
  for (double time = 0; time < length; time += interval) {
    flick.push_back({0.1 + time, {50, 10 + static_cast<float>(time / length) * 200}});
  }
  flick.push_back({0.1 + length, {50, 210}});
  const auto wayOf = [&](double usual, double hitch, double from, bool isPhone) {
    numbers.scrollTo(0);
    bool isOver = false;
    const auto frame = [&](double now) {
      return now < from || std::exchange(isOver, true) ? usual : hitch;
    };
    play(flick, frame, isPhone);
    for (double left = 5; left > 0; left -= usual) director().advance(usual);
    return numbers.scrolled();
  };
  const float wanted = wayOf(1.0 / 60, 1.0 / 60, 0, true);
  EXPECT_GT(wanted, 500);
  for (const double usual : {1.0 / 144, 1.0 / 60, 1.0 / 30, 1.0 / 15}) {
    SCOPED_TRACE(usual);
    EXPECT_NEAR(wayOf(usual, usual, 0, false) / wanted, 1, 0.25);
    for (double from = 0; from < 0.3; from += 0.01) {
      EXPECT_NEAR(wayOf(usual, 0.25, from, true) / wanted, 1, 0.05) << "a hitch at " << from;
    }
  }
}

TEST_F(ListViewTest, AGridHasTitlesBetweenItsGroups) {
  count = 10;
  ListRows rows = numbers();
  rows.isTitle = [](size_t index) { return index == 0 || index == 5; };
  rows.length = [&](size_t index) { return rows.isTitle(index) ? 10.0f : 20.0f; };
  ListView& grid = list(rows);
  grid.setColumns(2);
  const std::pair<size_t, Rect> places[] = {{0, {0, 90, 100, 10}}, {1, {0, 70, 50, 20}},
                                            {2, {50, 70, 50, 20}}, {4, {50, 50, 50, 20}},
                                            {5, {0, 40, 100, 10}}, {6, {0, 20, 50, 20}}};
  for (const auto& [index, place] : places) {
    SCOPED_TRACE(index);
    ASSERT_TRUE(grid.shown(index));
    // A node made for a title may be wider than a cell; its middle is right anyway.
    EXPECT_EQ(grid.shown(index)->worldBounds().middle(), place.middle());
  }
}

TEST_F(ListViewTest, ScrollsSidewaysToo) {
  ListView& numbers = list(this->numbers(), Direction::Horizontal);
  EXPECT_EQ(numbers.shown(1)->worldBounds(), (Rect{30, 0, 30, 100}));
  drag({90, 50}, {10, 50});
  EXPECT_EQ(numbers.scrolled(), 56);
  EXPECT_EQ(shown(numbers), "1 2 3 4 5 ");
}

// The messages of a chat outlive its window, and can be tapped in the next one.
TEST_F(ListViewTest, LentRowsComeBackUnharmed) {
  std::vector<Ref<Node>> messages;
  for (int i = 0; i < 10; ++i) {
    messages.push_back(make<Node>());
    messages.back()->setContentSize({100, 50});
    onTap(*messages.back(), [this, i] { tapped += std::to_string(i); });
  }
  for (int window = 0; window < 2; ++window) {
    ListView& list = this->list({.count = [&] { return messages.size(); },
                                 .length = [](size_t) { return 50.0f; },
                                 .fill = [&](size_t index, auto) { return messages[index]; },
                                 .areLent = true});
    list.scrollTo(100);
    tap({50, 75});
    std::rotate(messages.begin(), messages.begin() + 1, messages.end());
    list.refresh();
    tap({50, 75});
    std::rotate(messages.rbegin(), messages.rbegin() + 1, messages.rend());
    list.removeFromParent();
  }
  EXPECT_EQ(tapped, "2323");
}

TEST_F(ListViewTest, FinishedRowsCanBePushed) {
  Ref<ListView> list = make<ListView>(Size{100, 100});
  scene->addChild(list);
  for (float height : {40.0f, 50.0f, 60.0f}) {
    Ref<Node> row = make<Node>();
    row->setContentSize({80, height});
    list->push(row);
  }
  EXPECT_EQ(list->length(), 150);
  EXPECT_EQ(list->shown(1)->worldBounds(), (Rect{10, 10, 80, 50}));
  list->clear();
  EXPECT_EQ(list->length(), 0);
  EXPECT_TRUE(list->content().children().empty());
}

TEST_F(ListViewTest, FinishedRowsOfAnyHeightAreStillThereOnTheWayBack) {
  Ref<ListView> list = make<ListView>(Size{100, 100});
  scene->addChild(list);
  for (float height : {20.0f, 20.0f, 60.0f, 90.0f, 20.0f, 20.0f, 90.0f}) {
    Ref<Node> row = make<Node>();
    row->setContentSize({80, height});
    list->push(row);
  }
  for (float place : {0.0f, 100.0f, 220.0f, 110.0f, 60.0f, 0.0f}) {
    list->scrollTo(place);
    for (size_t i = 0; i < 7; ++i) {
      if (Ref<Node> row = list->shown(i)) EXPECT_TRUE(row->parent()) << i << " at " << place;
    }
  }
}

TEST_F(ListViewTest, ARowMayChangeTheListWhileItIsFilled) {
  ListRows rows = numbers();
  ListView* list = nullptr;
  rows.fill = [&, fill = rows.fill](size_t index, Ref<Node> row) {
    if (list && count > 2) {
      count = 2;
      list->refresh();
    }
    if (index == 1) throw Error("a broken row");
    return fill(index, row);
  };
  testing::internal::CaptureStderr();
  list = &this->list(rows);
  list->refresh();
  director().advance(0.1);
  EXPECT_EQ(shown(*list), "0 ");
  EXPECT_NE(testing::internal::GetCapturedStderr().find("a broken row"), std::string::npos);
}

// A row that is refreshed under the finger stays where it is, and is still tapped.
TEST_F(ListViewTest, ARefreshDoesNotDisturbATap) {
  ListView& numbers = list(this->numbers());
  input().touchBegan(1, {50, 50});
  numbers.refresh();
  input().touchEnded(1, {50, 50});
  EXPECT_EQ(tapped, "1;");
  EXPECT_EQ(numbers.shown(1)->worldBounds(), (Rect{0, 40, 100, 30}));
}

}  // namespace
}  // namespace engine
