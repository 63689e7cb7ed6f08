#pragma once

#include <functional>

#include "base/vyn.h"

namespace vyn {

// One voice at a time, while the music is silent. The player's own switch for it stays as it is. It
// is a member of the window that lets the heroes speak.
class VoiceLine {
 public:
  ~VoiceLine() { stop(); }
  // In place of the one before. `ended` isn't called when it is stopped.
  void play(Node& window, const std::string& path, int seconds, std::function<void()> ended);
  void stop();

 private:
  Timer timer_;
  bool plays_ = false;
  int sound_ = 0;
};

}  // namespace vyn
