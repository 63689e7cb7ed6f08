#include <numeric>

#include "base/time/server_time.h"
#include "base/widgets/cell_list.h"
#include "base/widgets/tab_bar.h"
#include "base/windows/loading_proxy.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/input.h"
#include "tests/base/windows/window_test.h"

namespace vyn {
namespace {

struct HintWindow : BaseWindow {
  void willOpen(const Value&) override { addBlockLayer(); }
};
WINDOW(HintWindow)

class WindowShapes : public WindowTest {
 protected:
  Ref<BaseWindow> show(const std::string& lines, const char* name = "front") {
    writeFile(folder_ + "tables/test/extra/window.test.tsv",
              "win_name\tclass\tres\tkind\topen_animation\twnd_title\n"
              "behind\tBaseWindow\twindows/behind\tdialog\n"
              "front\tBaseWindow\twindows/front\tdialog\t\tFrom the row\n"
              "asking\tBaseWindow\twindows/asking\tmodal\t0\n"
              "hint\tHintWindow\twindows/hint\ttips\n");
    layout(name, lines);
    return open(name);
  }
  void tapAt(Point point) {
    input().touchBegan(1, point);
    input().touchEnded(1, point);
  }
};

TEST_F(WindowShapes, OwnSettingsWinOverAStyleWhereverItStands) {
  const Ref<BaseWindow> window = show(
      "dialog background\n"
      "  text plain style note style left\n"
      "  text large font 40 style note\n"
      "  text wrong style nothing\n");
  EXPECT_EQ(window->label("plain")->anchor().x, 0);
  EXPECT_EQ(window->label("large")->fontSize(), 40);
  EXPECT_EQ(window->label("large")->color(), window->label("plain")->color());
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_EQ(std::exchange(errors, {})[0], "windows/front.layout:4: unknown style \"nothing\"\n");

  window->label("large")->setStyle("note");
  EXPECT_EQ(window->label("large")->fontSize(), window->label("plain")->fontSize());
}

TEST_F(WindowShapes, AKindSaysWhatATapBesideTheWindowDoes) {
  show("dialog background close_name close_btn title_name txt_title\n");
  EXPECT_EQ(text("txt_title"), "From the row");
  show("dialog background no_close\n", "asking");
  EXPECT_FALSE(node("asking/close"));
  tapAt({5, 5});
  passTime(0.5);
  EXPECT_TRUE(isOpen("asking") && isOpen("front"));
  closeWindow("asking", {.immediately = true});
  tapAt({5, 5});
  passTime(0.5);
  EXPECT_FALSE(isOpen("front"));

  open("front");
  tap("close_btn");
  EXPECT_FALSE(isOpen("front"));

  openWindow("asking");
  EXPECT_FALSE(WindowManager::get().isMoving()) << "its row has switched the animation off";
}

TEST_F(WindowShapes, ADoubleTapNeitherClosesWhatItHasOpenedNorPressesAnythingThere) {
  show("dialog background\n");
  closeWindow("front", {.immediately = true});
  openWindow("front");
  passTime(0.1);
  tapAt({5, 5});
  tapAt(node("front/close")->worldBounds().middle());
  passTime(1);
  EXPECT_TRUE(isOpen("front"));

  layout("hint", "node background size 200,100\n");
  openWindow("hint");
  passTime(0.05);
  tapAt({5, 5});
  passTime(1);
  EXPECT_TRUE(isOpen("hint"));
  tapAt({5, 5});
  passTime(1);
  EXPECT_FALSE(isOpen("hint"));
}

TEST_F(WindowShapes, TheSecondTapOnAClosingWindowDoesNothingAnywhere) {
  int taps = 0;
  show("dialog background\n  textbutton ok at 50%,50%\n", "behind")->onTap("ok", [&] { ++taps; });
  const Ref<BaseWindow> front = show("dialog background\n  textbutton ok at 50%,50%\n");
  front->onTap("ok", [&] { ++taps, front->close(); });
  const Point ok = front->node("ok")->worldBounds().middle();
  tapAt(ok);
  passTime(0.05);
  tapAt(ok);
  tapAt({5, 5});
  passTime(0.5);
  EXPECT_EQ(taps, 1);
  EXPECT_TRUE(isOpen("behind"));
}

TEST_F(WindowShapes, ASlowDoubleTapDoesntAnswerWhatItHasAsked) {
  const Ref<BaseWindow> behind = show("dialog background\n  textbutton ask at 50%,50%\n", "behind");
  layout("front", "dialog background\n  textbutton ok at 50%,50%\n");
  const Point at = behind->node("ask")->worldBounds().middle();
  int asked = 0, agreed = 0;
  behind->onTap("ask", [&] {
    ++asked;
    openWindow("front")->onTap("ok", [&] { ++agreed, closeWindow("front"); });
  });
  for (int tapped = 1; tapped <= 2; ++tapped) {
    SCOPED_TRACE(tapped);
    for (double pause : {0.25, 0.15}) {
      tapAt(at);
      EXPECT_EQ(asked, tapped);
      EXPECT_EQ(agreed, tapped - 1);
      passTime(pause);
    }
    for (double pause : {0.25, 0.15}) {
      tapAt(at);
      EXPECT_EQ(asked, tapped);
      EXPECT_EQ(agreed, tapped);
      passTime(pause);
    }
  }
}

TEST_F(WindowShapes, ADoubleTapDoesntClaimWhatItHasOpened) {
  const Ref<BaseWindow> behind = show("dialog background\n  textbutton ask at 50%,50%\n", "behind");
  layout("front", "dialog background\n  textbutton ok \"@OBTAIN\" at 50%,50%\n");
  const Point at = behind->node("ask")->worldBounds().middle();
  int claimed = 0;
  behind->onTap("ask", [&] { openWindow("front")->onTap("ok", [&] { ++claimed; }); });
  tapAt(at);
  passTime(0.2);
  tapAt(at);
  EXPECT_EQ(claimed, 0);
  passTime(0.2);
  for (int tap = 1; tap <= 3; ++tap) {
    tapAt(at);
    EXPECT_EQ(claimed, tap);
    passTime(0.2);
  }
}

TEST_F(WindowShapes, TapsDuringARequestPressNothingThatItsReplyShows) {
  const Ref<BaseWindow> window = show(
      "dialog background\n  textbutton join \"Join\" at 50%,50%\n"
      "  textbutton leave \"Leave\" at 50%,50%\n");
  int left = 0;
  window->setShown({{"leave", false}});
  window->onTap("join", [] { LoadingProxy::get().addLoading(9); });
  window->onTap("leave", [&] { ++left; });
  passTime(0.5);
  const Point at = window->node("join")->worldBounds().middle();
  tapAt(at);
  passTime(1.2);
  tapAt(at);
  LoadingProxy::get().removeLoading();
  window->setShown({{"join", false}, {"leave", true}});
  passTime(0.2);
  tapAt(at);
  EXPECT_EQ(left, 0);
  passTime(0.2);
  tapAt(at);
  EXPECT_EQ(left, 1);
}

TEST_F(WindowShapes, TapsDuringARequestPressNothingInTheWindowThatItOpens) {
  const Ref<BaseWindow> behind =
      show("dialog background\n  textbutton ask \"Ask\" at 50%,50%\n", "behind");
  layout("front", "dialog background\n  textbutton buy \"Buy\" at 50%,50%\n");
  behind->onTap("ask", [] { LoadingProxy::get().addLoading(9); });
  passTime(0.5);
  const Point at = behind->node("ask")->worldBounds().middle();
  tapAt(at);
  passTime(1);
  tapAt(at);
  passTime(0.25);
  input().touchBegan(1, at);
  LoadingProxy::get().removeLoading();
  int bought = 0;
  openWindow("front")->onTap("buy", [&] { ++bought; });
  passTime(0.05);
  input().touchEnded(1, at);
  passTime(0.2);
  tapAt(at);
  EXPECT_EQ(bought, 0);
  passTime(0.4);
  tapAt(at);
  EXPECT_EQ(bought, 1);
}

TEST_F(WindowShapes, AnotherFingerDoesNotSplitADoubleTap) {
  const Ref<BaseWindow> behind = show(
      "dialog background\n  textbutton ask at 50%,50%\n  textbutton other at 50%,10%\n", "behind");
  layout("front", "dialog background\n  textbutton ok at 50%,50%\n");
  const Point at = behind->node("ask")->worldBounds().middle();
  const Point other = behind->node("other")->worldBounds().middle();
  int agreed = 0, others = 0;
  behind->onTap("ask", [&] { openWindow("front")->onTap("ok", [&] { ++agreed; }); });
  behind->onTap("other", [&] { ++others; });
  input().touchBegan(2, other);
  tapAt(at);
  passTime(0.1);
  input().touchEnded(2, other);
  EXPECT_EQ(others, 1);
  passTime(0.15);
  tapAt(at);
  EXPECT_EQ(agreed, 0);
  passTime(0.2);
  tapAt(at);
  EXPECT_EQ(agreed, 1);
}

TEST_F(WindowShapes, AKeyRightAfterATapIsNoDoubleTap) {
  const Ref<BaseWindow> behind = show("dialog background\n  textbutton ask at 50%,50%\n", "behind");
  layout("front", "dialog background\n  textbutton cancel at 50%,50%\n");
  const Point at = behind->node("ask")->worldBounds().middle();
  behind->onTap("ask", [&] { openWindow("front")->onTap("cancel", [] { closeWindow("front"); }); });
  tapAt(at);
  passTime(0.2);
  EXPECT_TRUE(input().tapByKey(*node("front/cancel"), at));
  passTime(0.2);
  EXPECT_FALSE(isOpen("front"));
}

TEST_F(WindowShapes, ADoubleTapBesideTheKeyboardKeepsWhatWasTyped) {
  const Ref<BaseWindow> window = show("dialog background\n  input words size 300,50 at 50%,50%\n");
  const Ref<engine::EditBox> box = window->node("words").as<engine::EditBox>();
  passTime(0.5);
  input().edit(box);
  tapAt({5, 5});
  passTime(0.2);
  tapAt({5, 5});
  passTime(0.5);
  ASSERT_TRUE(isOpen("front"));

  input().edit(box);
  input().touchBegan(1, {5, 5});
  input().touchBegan(2, {45, 5});
  input().touchEnded(1, {5, 5});
  input().touchEnded(2, {45, 5});
  passTime(0.5);
  ASSERT_TRUE(isOpen("front"));

  tapAt({5, 5});
  passTime(0.5);
  EXPECT_FALSE(isOpen("front"));
}

TEST_F(WindowShapes, TheSecondHalfOfADoubleTapPutsNoKeyboardAway) {
  layout("behind", "dialog background\n  input words size 300,50 at 50%,50%\n");
  show("dialog background\n");
  const Point at{100, 5};
  closeWindow("front", {.immediately = true});
  tapAt(at);
  const Ref<engine::EditBox> box = openWindow("behind")->node("words").as<engine::EditBox>();
  input().edit(box);
  passTime(0.2);
  input().touchBegan(1, at);
  input().touchMoved(1, at + Point{1, 0});
  input().touchEnded(1, at + Point{1, 0});
  EXPECT_EQ(input().edited(), box);
}

TEST_F(WindowShapes, TwoTapsBackGoBackTwice) {
  int taps = 0;
  const Ref<BaseWindow> page =
      show("node background size 800,600\n  button go at 50%,50%\n", "asking");
  const char* dialog = "dialog background size 600,400\n";
  show(dialog, "behind");
  const Point close = show(dialog)->node("close")->worldBounds().middle();
  Node& below = page->add(make<Node>());
  below.setContentSize(page->contentSize());
  engine::onTap(below, [&] { ++taps; });
  for (const Point at : {close, Point{5, 5}}) {
    for (const char* window : {"front", "behind"}) {
      EXPECT_TRUE(isOpen(window));
      tapAt(at);
      passTime(0.2);
      EXPECT_FALSE(isOpen(window));
    }
    tapAt(at);  // a button that doesn't lead back waits
    EXPECT_EQ(taps, 0);
    passTime(0.2);
    open("behind");
    open("front");
    passTime(0.4);
  }
  for (const char* window : {"front", "behind"}) closeWindow(window, {.immediately = true});
  tapAt(close);
  EXPECT_EQ(taps, 1);
}

TEST_F(WindowShapes, TwoTapsBackDoNotHideWhatComesMeanwhile) {
  const char* dialog = "dialog background size 600,400\n";
  show(dialog, "behind");
  const Point close = show(dialog)->node("close")->worldBounds().middle();
  closeWindow("behind", {.immediately = true});
  passTime(0.4);
  tapAt(close);
  passTime(0.17);
  openWindow("behind");
  passTime(0.17);
  tapAt(close);
  passTime(0.5);
  EXPECT_TRUE(isOpen("behind"));
}

TEST_F(WindowShapes, AFingerThatWasAlreadyDownEndsWithTheWindow) {
  int taps = 0;
  const Ref<BaseWindow> window = show("dialog background\n  textbutton ok at 50%,50%\n");
  window->onTap("ok", [&] { ++taps; });
  const Point ok = window->node("ok")->worldBounds().middle();
  input().touchBegan(1, ok);
  window->close();
  input().touchEnded(1, ok);
  EXPECT_EQ(taps, 0);
}

TEST_F(WindowShapes, AListMakesFreshCellsAndStaysWhereItWas) {
  layout("row", "node background size 300,50\n  text name\n  node mark hidden\n");
  const Ref<BaseWindow> window =
      show("dialog background\n  list rows cell \"windows/row\" empty \"None\" size 300,200\n");
  const Ref<CellList> list = window->list("rows");
  auto fill = [](LayoutHost& cell, int id) {
    cell.setTexts({{"name", id}});
    if (id == 0) cell.setShown({{"mark", true}});
  };
  std::vector<int> ids(1000);
  std::iota(ids.begin(), ids.end(), 0);
  list->show(ids, fill);
  EXPECT_EQ(list->content().children().size(), 4u);
  list->scrollToEntry(500);
  EXPECT_EQ(list->startOf(500) - list->scrolled(), 40);  // below what fades
  list->show(ids, fill);
  EXPECT_EQ(text("cell_501"), "500");
  for (size_t i = 500; i < 504; ++i) EXPECT_FALSE(list->cell(i)->node("mark")->visible());
  EXPECT_FALSE(isShown("rows_empty"));

  list->show(std::vector{7}, fill);
  EXPECT_EQ(text("cell_1"), "7");
  list->show(std::vector<int>(), fill);
  EXPECT_TRUE(isShown("rows_empty"));
}

TEST_F(WindowShapes, AListIsNotDraggedForTheGapAfterItsLastLine) {
  layout("row", "node background size 300,100\n");
  const Ref<BaseWindow> window = show(
      "dialog background\n"
      "  list rows cell \"windows/row\" gap 10 size 300,320\n"
      "  node frame\n"
      "    tabs pages horizontal size 467,56 tab_size 150,54\n");
  const Ref<CellList> list = window->list("rows");
  list->showCount(3, [](LayoutHost&, size_t) {});
  EXPECT_FLOAT_EQ(list->length(), 320);
  EXPECT_EQ(list->contentSize().height, 320);
  list->showCount(9, [](LayoutHost&, size_t) {});
  EXPECT_LE(list->startOf(3), 320);  // three are whole
  window->tabs("pages")->setTabs({"One", "Two", "Three"}, [](size_t) {});
  EXPECT_FLOAT_EQ(window->tabs("pages")->length(), 467);
}

TEST_F(WindowShapes, ACountdownReplacesTheOneBeforeAndEndsOnce) {
  const Ref<BaseWindow> window = show("dialog background\n  text time\n");
  const int64_t now = serverTime().getServerTime();
  int ends = 0;
  window->countdown("time", now + 1, {.atZero = AtZero::Close});
  window->countdown("time", now + 3, {.atZero = AtZero::Clear, .ended = [&] {
                                        ++ends;
                                        window->countdown("time", now, {.ended = [&] { ++ends; }});
                                      }});
  EXPECT_EQ(text("time"), "00:00:03");
  passTime(5);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(text("time"), "00:00:00");

  window->countdown("time", now + 7, {.atZero = AtZero::Close});
  passTime(4);
  EXPECT_FALSE(isOpen("front"));
}

TEST_F(WindowShapes, CallbacksTellSuccessFromFailure) {
  const Ref<BaseWindow> window = show("dialog background\n");
  std::string heard;
  const Done done = window->ifOk([&](const Value& reply) { heard += reply["word"].text(); },
                                 [&] { heard += " no"; });
  done(error::OK, {{"word", "yes"}});
  done(error::ERROR);
  window->always([&] { heard += " anyway"; })(error::ERROR);
  closeWindow("front", {.immediately = true});
  done(error::ERROR);
  EXPECT_EQ(heard, "yes no anyway");
}

}  // namespace
}  // namespace vyn
