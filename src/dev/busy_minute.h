#pragma once

#include <functional>
#include <vector>

#include "base/vyn.h"

namespace vyn {

// Plays about a minute by itself, fuller than any player could make it: windows open and close,
// lists scroll, a dozen heroes fight, pictures and a large archive come from the server, and it is
// asked all the time. It shows developers whether a frame waits for one of these.
class BusyMinute : public Object {
 public:
  // To be called before the game starts: many of its pictures are then still to be fetched.
  static void leavePicturesOnServer();

  // Begins at home.
  BusyMinute();
  bool isOver() const { return next_ > steps_.size(); }

 private:
  void planSteps();
  void goOn();
  void moveFinger(double seconds);
  void fetchArchive();
  void askServer();

  std::vector<std::function<void()>> steps_;
  size_t next_ = 0;
  double swiped_ = 0;  // seconds since the finger came down
};

}  // namespace vyn
