#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/vyn.h"
#include "engine/graphics/screen.h"

namespace vyn {

// Whether the start is over.
bool isHome();
// As a finger does it, on a window that is open.
void tap(const std::string& window, const std::string& node);

// Walks from the start to the player's home by itself, saves a picture of each stop and prints how
// long the way there took: for developers, and for machines without a display. On the very first
// start it skips through the opening and takes a name, up to the first hero.
class Tour {
 public:
  // Without a folder it saves no pictures.
  explicit Tour(std::string folder);
  // After each frame, with the seconds that it took. The time for the pictures doesn't count.
  void step(Screen& screen, double seconds);
  bool isOver() const { return next_ == stops_.size() || hasFailed_; }
  bool hasFailed() const { return hasFailed_; }

 private:
  struct Stop {
    std::string name;
    std::function<bool()> isReached;
    double rest = 0;  // seconds until all stands still
    std::function<void()> goOn = {};
    bool isOfFirstStart = false;
  };
  void arrive(const std::string& name);

  std::string folder_;
  std::vector<Stop> stops_;
  size_t next_ = 0;
  double seconds_ = 0, total_ = 0;  // on the way to the next stop, and since the start
  bool isResting_ = false, hasFailed_ = false;
};

}  // namespace vyn
