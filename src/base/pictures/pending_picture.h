#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/vyn.h"
#include "engine/scene/label.h"

namespace vyn {

// A mixin for nodes that stand in for something whose files are still being downloaded. It shows
// the percentage in their middle.
class PendingPicture {
 public:
  void setPercent(int percent);

 protected:
  ~PendingPicture() = default;
  struct Waiting {
    std::vector<std::string> files;
    float fontSize = 28;                     // of the percentage; 0 shows none
    std::function<void()> showStandIn = {};  // only when something has to be fetched
    std::function<void()> show;
  };
  // Shows it once the files are there: at once when nothing is missing, never when the node is gone
  // by then.
  void await(Node& self, Waiting waiting);
  // For nodes whose files are fetched elsewhere: the label that setPercent() writes to.
  void showPercentage(Node& self, float fontSize, Point middle, Color outline = {136, 15, 0});
  void hidePercentage();

 private:
  Ref<Label> label_;  // while files are missing
};

}  // namespace vyn
