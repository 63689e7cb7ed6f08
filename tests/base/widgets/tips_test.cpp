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
