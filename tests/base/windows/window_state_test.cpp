#include "base/models/model.h"
#include "base/time/server_time.h"
#include "base/windows/window_manager.h"
#include "engine/scene/input.h"
#include "names/event.h"
#include "tests/base/windows/window_test.h"

namespace vyn {

// Shows what the server has, which changes at midnight.
class BoardWindow : public BaseWindow {
 public:
  static inline int onServer = 0, boss = 1, asked = 0;
  static inline bool isMoving = false, isDown = false;

  void loadState(Done loaded) override {
    known_ = onServer;
    ++asked;
    loaded(isDown ? error::ERROR : error::OK);
  }
  void showState() override { shown = known_; }
  bool mayShowState() const override { return !isMoving; }
  Value subject() const override { return boss; }

  int shown = -1;

 private:
  int known_ = 0;
};
WINDOW(BoardWindow)

struct StateTeller : BaseModel {
  using BaseModel::changed;
  Standing standing() const override { return {.phase = isOver, .isOver = isOver}; }
  bool isOver = false;
};
MODEL(StateTeller)

namespace {

class WindowStateTest : public WindowTest {
 protected:
  WindowStateTest() {
    BoardWindow::onServer = BoardWindow::boss = 1;
    BoardWindow::isMoving = BoardWindow::isDown = false;
    layout("small", "node background size 400,300\n");
    writeFile(folder_ + "tables/test/extra/window.test.tsv",
              "win_name\tclass\tres\ttype\twhen_outdated\n"
              "daily\tBoardWindow\twindows/small\t2\t\n"
              "above\tBaseWindow\twindows/small\t2\t\n"
              "question\tBaseWindow\twindows/small\t2\tcloses\n");
  }
  static int shown() { return WindowManager::get().getWindow("daily").as<BoardWindow>()->shown; }
  void turnDay() {
    for (int name : {event::NEW_DAY, event::OUTDATED}) dispatchEvent(name);
    passTime(0.1);
  }
};

TEST_F(WindowStateTest, AWindowShowsTheNewDayButNotUnderAFingerOrAnAnimation) {
  openWindow("daily");
  EXPECT_EQ(shown(), 1);
  BoardWindow::onServer = 2;
  input().touchBegan(1, {640, 360});
  turnDay();
  EXPECT_EQ(shown(), 1);
  BoardWindow::isMoving = true;
  input().touchEnded(1, {640, 360});
  passTime(0.1);
  EXPECT_EQ(shown(), 1);
  BoardWindow::isMoving = false;
  passTime(0.1);
  EXPECT_EQ(shown(), 2);
}

TEST_F(WindowStateTest, WhatAsksAboutYesterdayCloses) {
  for (const char* name : {"daily", "above", "question"}) openWindow(name);
  turnDay();
  EXPECT_TRUE(isOpen("above"));
  EXPECT_FALSE(isOpen("question"));
  BoardWindow::boss = 2;
  turnDay();
  EXPECT_TRUE(isOpen("daily"));
  EXPECT_FALSE(isOpen("above"));
}

TEST_F(WindowStateTest, ATapForAQuestionThatHasJustClosedByItselfReachesNothingBelow) {
  int taps = 0;
  const Ref<BaseWindow> below = openWindow("daily");
  below->onTap("background", [&] { ++taps; });
  openWindow("question", {{"until", serverTime().getServerTime() + 3}});
  passTime(1);
  ASSERT_TRUE(isOpen("question"));
  while (isOpen("question")) passTime(0.02);
  passTime(0.2);
  const auto tapBelow = [&] {
    input().touchBegan(1, below->worldBounds().middle());
    input().touchEnded(1, below->worldBounds().middle());
  };
  tapBelow();
  EXPECT_EQ(taps, 0);
  passTime(0.5);
  tapBelow();
  EXPECT_EQ(taps, 1);

  openWindow("question");
  passTime(1);
  turnDay();
  passTime(0.2);
  tapBelow();
  EXPECT_EQ(taps, 1);
}

TEST_F(WindowStateTest, AFailedLoadClosesOnlyAWindowThatHasNothingToShow) {
  openWindow("daily");
  BoardWindow::isDown = true;
  turnDay();
  EXPECT_EQ(shown(), 1);
  closeWindow("daily");
  openWindow("daily");
  EXPECT_FALSE(isOpen("daily"));
}

TEST_F(WindowStateTest, AWindowFollowsAModelOnceAFrame) {
  const Ref<BaseWindow> board = openWindow("daily");
  board->follow(model<StateTeller>());
  board.as<BoardWindow>()->shown = 0;
  model<StateTeller>().changed();
  EXPECT_EQ(shown(), 0);
  passTime(0.1);
  EXPECT_EQ(shown(), 1);
}

TEST_F(WindowStateTest, AGameThatGoesOnPastItsEventAsksTheServerForNothingMore) {
  const Ref<BaseWindow> board = openWindow("daily");
  board->follow(model<StateTeller>());
  BoardWindow::isMoving = true;
  model<StateTeller>().isOver = true;
  model<StateTeller>().changed();
  const int asked = BoardWindow::asked;
  turnDay();
  EXPECT_EQ(BoardWindow::asked, asked);
  BoardWindow::isMoving = false;
  passTime(1);
  EXPECT_FALSE(isOpen("daily"));
}

}  // namespace
}  // namespace vyn
