#include "engine/scene/system_input.h"

#include <SDL.h>

#include "engine/scene/director.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/input.h"

namespace engine {
namespace {

constexpr int mouse = -1;  // its number as a finger

// From a place in the window, counted from the top left. The stage stands in its middle, as large
// as it fits.
Point world(Point place, Size window) {
  const Size stage = director().visibleSize();
  const float unit = std::min(window.width / stage.width, window.height / stage.height);
  return {(place.x - window.width / 2) / unit + stage.width / 2,
          (window.height / 2 - place.y) / unit + stage.height / 2};
}

Size windowSize(uint32_t windowId) {
  int width = 0, height = 0;
  if (SDL_Window* window = SDL_GetWindowFromID(windowId)) {
    SDL_GetWindowSize(window, &width, &height);
  }
  return {static_cast<float>(width), static_cast<float>(height)};
}

Point mousePoint(int x, int y, uint32_t windowId) {
  const Size window = windowSize(windowId);
  if (window.width == 0 || window.height == 0) return {};
  return world({static_cast<float>(x), static_cast<float>(y)}, window);
}

void hearMouse(const SDL_Event& event) {
  if (event.type == SDL_MOUSEMOTION) {
    if (event.motion.which == SDL_TOUCH_MOUSEID) return;  // the finger's own event comes as well
    input().touchMoved(mouse, mousePoint(event.motion.x, event.motion.y, event.motion.windowID));
    return;
  }
  const SDL_MouseButtonEvent& button = event.button;
  if (button.which == SDL_TOUCH_MOUSEID || button.button != SDL_BUTTON_LEFT) return;
  const Point point = mousePoint(button.x, button.y, button.windowID);
  if (event.type == SDL_MOUSEBUTTONDOWN) {
    input().touchBegan(mouse, point);
  } else {
    input().touchEnded(mouse, point);
  }
}

void hearWheel(const SDL_MouseWheelEvent& wheel) {
  int x = 0, y = 0;
  SDL_GetMouseState(&x, &y);
  const float steps = wheel.preciseY != 0 ? wheel.preciseY : -wheel.preciseX;
  input().wheelTurned(mousePoint(x, y, wheel.windowID), steps);
}

void hearFinger(const SDL_TouchFingerEvent& finger) {
  const int id = static_cast<int>(finger.fingerId & 0x7FFFFFFF);
  Size window = windowSize(finger.windowID);
  if (window.width == 0 || window.height == 0) window = director().visibleSize();
  const Point point = world({finger.x * window.width, finger.y * window.height}, window);
  if (finger.type == SDL_FINGERDOWN) input().touchBegan(id, point);
  if (finger.type == SDL_FINGERMOTION) input().touchMoved(id, point);
  if (finger.type == SDL_FINGERUP) input().touchEnded(id, point);
}

void copy() {
  const std::string text = input().selectedText();
  if (!text.empty()) SDL_SetClipboardText(text.c_str());
}

void paste() {
  char* text = SDL_GetClipboardText();
  input().textEntered(text);
  SDL_free(text);
}

void hearShortcut(SDL_Keycode letter) {
  if (letter == SDLK_a) input().keyPressed(Key::SelectAll);
  if (letter == SDLK_c) copy();
  if (letter == SDLK_v) paste();
  if (letter == SDLK_x && !input().selectedText().empty()) {
    copy();
    input().keyPressed(Key::Delete);
  }
}

void hearKey(const SDL_Keysym& key) {
  if (key.mod & (KMOD_CTRL | KMOD_GUI)) return hearShortcut(key.sym);
  static constexpr std::pair<SDL_Keycode, Key> keys[] = {
      {SDLK_AC_BACK, Key::Back},    {SDLK_ESCAPE, Key::Back},   {SDLK_RETURN, Key::Return},
      {SDLK_KP_ENTER, Key::Return}, {SDLK_DELETE, Key::Delete}, {SDLK_BACKSPACE, Key::Backspace},
      {SDLK_LEFT, Key::Left},       {SDLK_RIGHT, Key::Right},   {SDLK_HOME, Key::Home},
      {SDLK_END, Key::End},
  };
  if (key.sym == SDLK_SPACE && !input().edited()) return input().keyPressed(Key::Return);
  for (const auto& [code, meaning] : keys) {
    if (key.sym == code) input().keyPressed(meaning, key.mod & KMOD_SHIFT);
  }
}

}  // namespace

void SystemInput::beginFrame(double seconds) {
  end_ = clock().seconds() + clock().playableOf(seconds);
}

void SystemInput::passUntil(double time) {
  clock().advance(std::max(std::min(time, end_) - clock().seconds(), 0.0));
}

void SystemInput::hear(const SDL_Event& event) {
  // Phones stamp an event when it happens, most desktops only when it is polled here.
  passUntil(end_ - (SDL_GetTicks() - event.common.timestamp) / 1000.0);
  switch (event.type) {
    case SDL_MOUSEMOTION:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      return hearMouse(event);
    case SDL_MOUSEWHEEL:
      return hearWheel(event.wheel);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      return hearFinger(event.tfinger);
    case SDL_APP_WILLENTERBACKGROUND:
      return input().cancelAllTouches();
    case SDL_KEYDOWN:
      // A held key repeats letters, but never confirms twice.
      if (event.key.repeat == 0 || input().edited()) hearKey(event.key.keysym);
      return;
    case SDL_TEXTINPUT:
      if (isTypedIntoItsBox()) input().textEntered(event.text.text);
      return;
    case SDL_TEXTEDITING:
      if (isTypedIntoItsBox()) input().textComposed(event.edit.text);
      return;
  }
}

// Late text that an input method sends for the box before isn't meant for the next one.
bool SystemInput::isTypedIntoItsBox() const { return shown_ && input().edited() == box_.lock(); }

void SystemInput::endFrame() {
  passUntil(end_);
  const Ref<EditBox> box = input().edited();
  // Between two boxes the keyboard hides for a frame, so that an input method begins a new word.
  const bool isNextBox = shown_ && box != box_.lock();
  const std::optional<Keyboard> wanted = isNextBox ? std::nullopt : input().keyboard();
  box_ = box;
  if (wanted == shown_) return;
  shown_ = wanted;
  if (!wanted) return SDL_StopTextInput();
  const float scale = director().pixelsPerUnit();
  const Rect field = wanted->field;
  const SDL_Rect place{static_cast<int>(field.x * scale),
                       static_cast<int>((director().visibleSize().height - field.top()) * scale),
                       static_cast<int>(field.width * scale),
                       static_cast<int>(field.height * scale)};
  SDL_SetTextInputRect(&place);
  SDL_StartTextInput();
}

}  // namespace engine
