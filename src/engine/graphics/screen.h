#pragma once

#include <memory>
#include <string>

#include "engine/graphics/canvas.h"
#include "engine/graphics/picture_file.h"

struct SDL_Window;

namespace engine {

class Graphics;

// The window, or the whole screen of a phone. While there is none, everything works but nothing
// is seen.
class Screen {
 public:
  // Throws an Error where no screen can be had.
  explicit Screen(int width, int height, const std::string& title = "");
  ~Screen();
  Size size() const;  // in pixels; a player can change it

  // An empty canvas for the next frame.
  Canvas& canvas();
  // Shows what was drawn on it.
  void present();
  // What the last canvas looks like once all its pictures are there.
  Pixels pixels();
  // The same in a PNG file, given by its full path. Returns whether it was written.
  bool save(const std::string& file);

  // To be called when the system has taken the memory of the graphics card away.
  void restore();

 private:
  Screen();
  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  std::unique_ptr<Graphics> graphics_;
  Canvas canvas_;
};

}  // namespace engine
