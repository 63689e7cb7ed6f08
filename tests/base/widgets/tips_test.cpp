#include "base/widgets/tips.h"

#include "engine/scene/input.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class TipsTest : public GameTest {
 protected:
  static Node& area(Rect place) {
    Node& node = director().runningScene()->add(make<Node>());
    node.setContentSize({place.width, place.height});
    node.setPosition(place.x, place.y);
    return node;
  }
};

TEST_F(TipsTest, ASlideEndsTheTipsOfAGiftButNotItsTap) {
  int taps = 0;
  addGiftTips(area({100, 100, 100, 100}), {{"gift_id", 1}}, [&] { ++taps; });
  struct {
    Point to;
    bool staysOpen;
    int taps;
  } slides[] = {{{150, 140}, true, 1}, {{150, 141}, false, 2}, {{400, 110}, true, 2}};
  for (const auto& slide : slides) {
    input().touchBegan(1, {150, 110});
    input().touchMoved(1, slide.to);
    passTime(0.5);
    EXPECT_EQ(isOpen("gift_tips"), slide.staysOpen);
    input().touchEnded(1, slide.to);
    passTime(0.5);
    EXPECT_FALSE(isOpen("gift_tips"));
    EXPECT_EQ(taps, slide.taps);
  }
}

TEST_F(TipsTest, PressingAgainAtOnceShowsTheTipsAgain) {
  const std::pair<const char*, Value> tips[] = {{"gift_tips", {{"gift_id", 1}}},
                                                {"course_tip", {{"book_id", 1}}},
                                                {"book_skill_tip", {{"id", 1}, {"lev", 1}}}};
  Node& place = area({100, 100, 100, 100});
  for (const auto& [window, params] : tips) {
    addTips(place, window, params);
    for (double pause : {0.05, 0.2, 0.3}) {
      SCOPED_TRACE(std::string(window) + " after " + std::to_string(pause));
      input().touchBegan(1, {150, 150});
      passTime(0.3);
      input().touchEnded(1, {150, 150});
      passTime(pause);
      input().touchBegan(1, {150, 150});
      passTime(0.5);
      EXPECT_TRUE(isOpen(window));
      input().touchEnded(1, {150, 150});
      passTime(0.5);
      EXPECT_FALSE(isOpen(window));
    }
  }
}

TEST_F(TipsTest, AnotherFingersTapClosesTheTipsOfACourseAndNothingElse) {
  bool isFelt = false;
  onTap(area({0, 0, 1280, 720}), [&] { isFelt = true; }, {.scale = PressScale()});
  addTips(area({100, 100, 100, 100}), "course_tip", {{"book_id", 1}});
  input().touchBegan(1, {150, 150});
  passTime(0.5);
  for (Point corner : {Point{5, 5}, Point{1275, 715}}) {
    open("course_tip", {{"book_id", 1}});
    input().touchBegan(2, corner);
    input().touchEnded(2, corner);
    passTime(0.5);
    EXPECT_FALSE(isOpen("course_tip"));
  }
  EXPECT_FALSE(isFelt);
  input().touchCancelled(1);
}

TEST_F(TipsTest, ATapOnTheBannerAlsoReachesWhatLiesBelow) {
  bool isFelt = false;
  onTap(area({0, 0, 1280, 720}), [&] { isFelt = true; }, {.scale = PressScale()});
  open("broadcast", {{"text", "Wren has {#ff0000#won}"}});
  tap("top_word_bg");
  EXPECT_FALSE(isOpen("broadcast"));
  EXPECT_TRUE(isFelt);
}

}  // namespace
}  // namespace vyn
