#include "engine/graphics/screen.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include "engine/graphics/graphics.h"
#include "engine/graphics/picture_reader.h"

namespace engine {

namespace {

bool hasDisplay() {
  const char* driver = SDL_GetCurrentVideoDriver();
  return !driver || std::string_view(driver) != "offscreen";
}

}  // namespace

Screen::Screen() : canvas_({1, 1}) {
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  // Without a display the library would draw for nobody.
  if (!hasDisplay() && !SDL_getenv("SDL_VIDEODRIVER")) {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw Error("no display was found; set SDL_VIDEODRIVER=offscreen to draw without one");
  }
}

// Delegates to the other constructor, so that the destructor runs when this one fails.
Screen::Screen(int width, int height, const std::string& title) : Screen() {
  auto fail = [] { throw Error(std::string("can't open a window: ") + SDL_GetError()); };
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  window_ =
      SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                       SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!window_) fail();
  context_ = SDL_GL_CreateContext(window_);
  if (!context_) fail();
  SDL_GL_SetSwapInterval(1);
  graphics_ = std::make_unique<Graphics>();
}

Screen::~Screen() {
  graphics_.reset();
  if (context_) SDL_GL_DeleteContext(context_);
  if (window_) SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Size Screen::size() const {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window_, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

Canvas& Screen::canvas() {
  canvas_.start(size());
  return canvas_;
}

void Screen::present() {
  graphics_->draw(canvas_);
  SDL_GL_SwapWindow(window_);
  // A display sets the pace. Without one, frames would pile up in the driver.
  if (!hasDisplay()) glFinish();
}

Pixels Screen::pixels() {
  graphics_->draw(canvas_);  // asks for what is missing
  pictureReader().finish();
  graphics_->draw(canvas_);
  return graphics_->pixels(static_cast<int>(canvas_.size().width),
                           static_cast<int>(canvas_.size().height));
}

bool Screen::save(const std::string& file) { return writePicture(file, pixels()); }

void Screen::restore() { graphics_->initContext(); }

}  // namespace engine
