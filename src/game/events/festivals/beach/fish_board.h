#pragma once

#include "engine/scene/skeleton.h"
#include "game/events/festivals/beach/fish_shoal.h"

namespace vyn {
using namespace engine;

// The board with the sixteen fish. A finger joins them to a path, and lets the last one go when it
// returns to the one before. The path stays until the next begins.
class FishBoard : public Node {
 public:
  // Calls back with each change of the path.
  explicit FishBoard(std::function<void()> pathChanged);

  // Laying the same layout again keeps the path. An incomplete one changes nothing.
  void lay(int layout);
  const FishShoal& shoal() const { return shoal_; }
  const std::vector<int>& path() const { return path_; }
  void clearPath();

  // Points are in this node's coordinates. A quick finger leaves no fish out.
  void begin(Point point);
  void drag(Point from, Point to);

  // The fish of the path burst one after the other. The board then gets a new layout.
  void burst(std::function<void()> done);

  static Point middleOf(int place);

 private:
  void reach(Point point);
  void play(int place, const char* animation, bool loop);
  void showLinks();

  std::function<void()> pathChanged_;
  int laid_ = 0;  // the layout; 0 once fish have burst
  FishShoal shoal_;
  std::vector<int> path_;
  std::vector<Ref<Skeleton>> fish_;
  Ref<Node> links_;
  Timer bursting_;
};

}  // namespace vyn
