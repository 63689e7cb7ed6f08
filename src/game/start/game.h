#pragma once

#include "base/vyn.h"

namespace vyn {

// The game itself, once its files are current: from here to the login, and through the phone's
// sleep. There is one for each run.
class Game : public Object {
 public:
  static Game& get();

  void run();
  static void setupScreen();
  // The program's loop calls these when the device shows another app, and ours again.
  void onEnterBackground();
  void onEnterForeground();

 private:
  void registerEngineEvents();
};

// How a run begins, once the program has a screen and a host.
void startRun();

}  // namespace vyn
