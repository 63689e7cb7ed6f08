#pragma once

#include <chrono>
#include <functional>
#include <thread>

#include "engine/scene/director.h"

namespace engine {

// Plays frames until something has happened that other threads or a server take part in. Returns
// false when it doesn't happen. The game's clock stands still unless frames are given a length.
inline bool playUntil(const std::function<bool()>& happened,
                      const std::function<void()>& eachFrame = {}, double frame = 0) {
  auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
  while (!happened()) {
    if (std::chrono::steady_clock::now() > end) return false;
    director().advance(frame);
    if (eachFrame) {
      eachFrame();
    } else {
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
  }
  return true;
}

}  // namespace engine
