#include "base/pictures/picture_budget.h"
#include "engine/graphics/canvas.h"
#include "engine/graphics/pictures.h"
#include "tests/base/windows/window_test.h"

namespace vyn {
namespace {

class WindowCostTest : public WindowTest {
 protected:
  // How many plain pictures the next frame shows.
  size_t drawn() {
    canvas.start({1280, 720});
    director().draw(canvas);
    return canvas.vertices().size() / 4;
  }

  // Large pictures of their own, by number.
  std::string large(size_t number) {
    const std::string path = "tour/" + std::to_string(number) + ".png";
    if (!files().exists(path)) writeFile(folder_ + path, *files().read("images/ui/backdrop.png"));
    return path;
  }

  Canvas canvas{{1280, 720}};
};

TEST_F(WindowCostTest, NothingIsDrawnBelowAnOpaqueWindowThatHasComeIn) {
  rows("type\tpriority\topaque\topen_animation\tclose_animation",
       {"low\t0\t0\t0", "beside\t1\t0\t0", "page\t1\t1\t1\t1\t2", "bar\t1\t2\t0", "high\t2\t0\t0"});
  layout("small", "picture background \"images/ui/backdrop.png\" size 1280,720\n");
  director().runningScene()->add(make<Sprite>("images/ui/backdrop.png"));
  for (const char* window : {"low", "beside", "bar", "high"}) open(window);
  EXPECT_EQ(drawn(), 5u);

  openWindow("page");
  passTime(0.1);
  drawn();
  EXPECT_EQ(drawn(), 6u);
  passTime(0.1);
  drawn();
  EXPECT_EQ(drawn(), 3u);
  WindowManager::get().getWindow("page")->setVisible(false);
  EXPECT_EQ(drawn(), 5u);
  WindowManager::get().getWindow("page")->setVisible(true);
  closeWindow("page");
  EXPECT_EQ(drawn(), 6u);
}

TEST_F(WindowCostTest, PicturesOfClosedWindowsStayWithinTheBudget) {
  rows("type", {"page\t1"});
  auto show = [&](size_t number) {
    open("page")->add(make<Sprite>(large(number)));
    drawn();
    closeWindow("page");
    drawn();
    passTime(0.1);
  };
  // Whether showing it takes no new memory.
  auto isLoaded = [&](size_t number) {
    const size_t before = pictures().bytes();
    pictures().texture(large(number))->page();
    return pictures().bytes() == before;
  };
  show(0);
  const Ref<Texture> held = pictures().texture(large(0));
  const size_t count = pictureBudget / static_cast<size_t>(4 * held->width() * held->height()) + 5;
  for (size_t number = 1; number <= count; ++number) {
    show(number);
    EXPECT_LE(pictures().bytes(), pictureBudget);
  }
  EXPECT_TRUE(isLoaded(0));
  EXPECT_TRUE(isLoaded(count - 1));
  EXPECT_FALSE(isLoaded(1));
}

TEST_F(WindowCostTest, AWindowMakesRoomForItsPicturesBeforeTheyAreDrawn) {
  rows("type", {"page\t1"});
  size_t number = 0;
  while (pictures().bytes() < pictureBudget - (size_t{8} << 20)) {
    pictures().texture(large(number++))->page();
  }
  std::string album = "node background size 1280,720\n";
  for (char name = 'a'; name < 'm'; ++name) {
    album += std::string("  picture ") + name + " \"" + large(number++) + "\"\n";
  }
  layout("small", album);
  open("page");
  passTime(0.5);
  EXPECT_GE(drawn(), 12u);
  EXPECT_LE(pictures().bytes(), pictureBudget);
}

}  // namespace
}  // namespace vyn
