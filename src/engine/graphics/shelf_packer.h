#pragma once

#include <map>
#include <optional>
#include <vector>

namespace engine {

// Finds room for small rectangles on a large one, and takes it back. They stand side by side on
// shelves that are hardly higher than they are.
class ShelfPacker {
 public:
  struct Spot {
    int x, y;
  };
  ShelfPacker(int width, int height);
  // Nothing when there is no room.
  std::optional<Spot> take(int width, int height);
  void giveBack(Spot spot, int width);

 private:
  struct Shelf {
    int y, height;
    std::map<int, int> gaps;  // where they begin, and how wide they are
    bool unused;
  };
  static std::map<int, int>::iterator gapFor(Shelf& shelf, int width);
  Shelf* shelfFor(int width, int height);
  void joinUnused();

  int width_;
  std::vector<Shelf> shelves_;  // from the top down, without holes between them
};

}  // namespace engine
