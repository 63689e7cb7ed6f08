#include "engine/scene/system_input.h"

#include <SDL.h>

#include "engine/graphics/canvas.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/shapes.h"
#include "tests/engine/touch_fixture.h"

namespace engine {
namespace {

using SystemInputTest = TouchFixture;

TEST_F(SystemInputTest, HandsOverFingersAndKeys) {
  director().setFrameSize({2560, 1440});
  Ref<EditBox> box = make<EditBox>(Size{100, 40});
  box->setPosition(640, 680);  // the top of the middle
  scene->addChild(box);

  SystemInput system;
  SDL_Event event{};
  event.type = SDL_FINGERDOWN;
  event.tfinger.x = 0.51f;
  event.tfinger.y = 0.02f;
  system.hear(event);
  event.type = SDL_FINGERUP;
  system.hear(event);
  ASSERT_TRUE(box->isEdited());

  event = {};
  event.type = SDL_TEXTINPUT;
  std::strcpy(event.text.text, "勇a");
  system.hear(event);
  event = {};
  event.type = SDL_KEYDOWN;
  event.key.keysym.sym = SDLK_BACKSPACE;
  system.hear(event);
  EXPECT_EQ(box->text(), "勇");
  event.key.keysym.sym = SDLK_AC_BACK;
  system.hear(event);
  EXPECT_FALSE(box->isEdited());
}

// A stage of 1280 x 720 in a window that is twice as high.
TEST_F(SystemInputTest, TheStageStandsInTheMiddleOfAWindowOfAnotherShape) {
  Node& tall = box(*scene, {0, 0, 1280, 720});
  Node& above = tall.add(make<ColorLayer>(Color{255, 0, 0}, Size{1280, 5000}));
  above.setGlobalZ(1);
  Canvas canvas{{1280, 1440}};
  director().draw(canvas);
  ASSERT_EQ(canvas.vertices().size(), 12u);
  EXPECT_EQ(canvas.vertices()[0].at.y, 360);
  // Two bars cover what sticks out.
  Rect covered[2];
  for (size_t i = 0; i < 2; ++i) {
    const auto corners = canvas.vertices().subspan(4 + 4 * i, 4);
    EXPECT_EQ(corners[0].color, (Color{0, 0, 0}));
    const Point size = corners[3].at - corners[0].at;
    covered[i] = {corners[0].at.x, corners[0].at.y, size.x, size.y};
  }
  EXPECT_EQ(covered[0], (Rect{0, 0, 1280, 360}));
  EXPECT_EQ(covered[1], (Rect{0, 1080, 1280, 360}));
}

}  // namespace
}  // namespace engine
