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
  box(*scene, {0, 0, 1280, 720}).add(make<ColorLayer>(Color{255, 0, 0}, Size{1280, 5000}));
  Canvas canvas{{1280, 1440}};
  director().draw(canvas);
  const Canvas::Batch& batch = canvas.batches().front();
  const Rect seen = canvas.clip(batch).area;
  EXPECT_EQ(seen.y, 360);
  EXPECT_EQ(seen.height, 720);
  EXPECT_EQ(canvas.vertices()[batch.firstVertex].at.x, 0);
  EXPECT_GE(canvas.vertices()[batch.firstVertex].at.y, 360);
}

}  // namespace
}  // namespace engine
