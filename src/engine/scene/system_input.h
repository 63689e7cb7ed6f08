#pragma once

#include <optional>

#include "engine/core/object.h"
#include "engine/scene/keys.h"

union SDL_Event;

namespace engine {

class EditBox;

// Hands what the system tells of fingers, mouse and keyboard to input(). On a desktop the mouse is
// the one finger, and the clipboard works as everywhere.
class SystemInput {
 public:
  // A frame comes so many seconds after the last one. The clock goes on from event to event, so
  // that nothing which begins with a touch is older than it.
  void beginFrame(double seconds);
  // Takes any event; those that are none of a player's are left alone.
  void hear(const SDL_Event& event);
  // Once all are heard: shows or hides the keyboard. The game may take its step, of no more time.
  void endFrame();

 private:
  void passUntil(double time);
  bool isTypedIntoItsBox() const;

  double end_ = 0;                              // of the frame, by the clock
  std::optional<Keyboard> shown_ = Keyboard();  // most systems begin with one
  Weak<EditBox> box_;                           // for which it is shown
};

}  // namespace engine
