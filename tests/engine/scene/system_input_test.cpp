#include "engine/scene/system_input.h"

#include <SDL.h>

#include "engine/graphics/canvas.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/shapes.h"
#include "tests/engine/touch_fixture.h"

namespace engine {
namespace {

class SystemInputTest : public TouchFixture {
 protected:
  void SetUp() override {
    TouchFixture::SetUp();
    system.endFrame();
  }
  EditBox& editBox(Point at) {
    EditBox& box = scene->add(make<EditBox>(Size{100, 40}));
    box.setPosition(at.x, at.y);
    return box;
  }
  void tapOn(const Node& node) {
    const Point at = node.worldBounds().middle();
    const Size stage = director().visibleSize();
    SDL_Event event;
    event.tfinger = {.x = at.x / stage.width, .y = 1 - at.y / stage.height};
    for (auto type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
      event.type = type;
      system.hear(event);
    }
  }
  void press(SDL_Keycode key, bool isHeld = false) {
    SDL_Event event;
    event.key = {.type = SDL_KEYDOWN, .repeat = isHeld, .keysym = {.sym = key}};
    system.hear(event);
  }
  void type(const char* letters) {
    SDL_Event event;
    event.text = {.type = SDL_TEXTINPUT};
    std::strcpy(event.text.text, letters);
    system.hear(event);
  }
  void compose(const char* letters) {
    SDL_Event event;
    event.edit = {.type = SDL_TEXTEDITING};
    std::strcpy(event.edit.text, letters);
    system.hear(event);
  }

  SystemInput system;
};

TEST_F(SystemInputTest, HandsOverFingersAndKeys) {
  director().setFrameSize({2560, 1440});
  const EditBox& box = editBox({640, 680});  // the top of the middle
  tapOn(box);
  ASSERT_TRUE(box.isEditing());
  system.endFrame();

  type("勇a");
  press(SDLK_BACKSPACE);
  EXPECT_EQ(box.text(), "勇");
  press(SDLK_AC_BACK);
  EXPECT_FALSE(box.isEditing());
}

TEST_F(SystemInputTest, AHeldKeyRepeatsOnlyWhatIsTyped) {
  int backs = 0;
  onBackKey(*scene, [&] { ++backs; });
  press(SDLK_ESCAPE);
  press(SDLK_ESCAPE, true);
  EXPECT_EQ(backs, 1);

  const EditBox& name = editBox({100, 100});
  tapOn(name);
  system.endFrame();
  type("abc");
  press(SDLK_BACKSPACE);
  press(SDLK_BACKSPACE, true);
  EXPECT_EQ(name.text(), "a");
}

TEST_F(SystemInputTest, AnInputMethodCarriesNoLettersIntoTheNextBox) {
  const EditBox &name = editBox({100, 100}), &words = editBox({300, 100});
  tapOn(name);
  system.endFrame();
  compose("ni");
  tapOn(words);
  compose("nih");
  system.endFrame();
  type("你");  // sent late, as the method ends
  system.endFrame();
  EXPECT_EQ(name.text(), "ni");
  EXPECT_EQ(words.text(), "");
  type("a");
  EXPECT_EQ(words.text(), "a");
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
