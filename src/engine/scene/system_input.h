#pragma once

#include <optional>

#include "engine/core/object.h"
#include "engine/scene/keys.h"

union SDL_Event;

namespace engine {

class EditBox;

// Passes the system's events of fingers, mouse and keyboard to input(). On a desktop the mouse is
// the one finger, and the clipboard works as everywhere.
class SystemInput {
 public:
  // Begins a frame that comes this many seconds after the last one. The clock advances from event
  // to event, so that whatever a touch starts begins at the time of the touch.
  void beginFrame(double seconds);
  // Takes any event, and ignores those that aren't the player's input.
  void hear(const SDL_Event& event);
  // After the frame's last event: brings the clock to the frame's end, and shows or hides the
  // keyboard. Time has passed then, so the game takes its step with advance(0).
  void endFrame();

 private:
  void passUntil(double time);
  bool isTypedIntoItsBox() const;

  double end_ = 0;                              // of the frame, by the clock
  std::optional<Keyboard> shown_ = Keyboard();  // most systems begin with one
  Weak<EditBox> box_;                           // for which it is shown
};

}  // namespace engine
