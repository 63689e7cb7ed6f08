#pragma once

#include <optional>

#include "engine/scene/keys.h"

union SDL_Event;

namespace engine {

// Hands what the system tells of fingers, mouse and keyboard to input(). On a desktop the mouse is
// the one finger, and the clipboard works as everywhere.
class SystemInput {
 public:
  // Takes any event; those that are none of a player's are left alone.
  void hear(const SDL_Event& event);
  // Once a frame: shows or hides the keyboard.
  void update();

 private:
  std::optional<Keyboard> shown_;
};

}  // namespace engine
