#pragma once

#include <string>
#include <vector>

namespace engine {

struct FigureFiles {
  std::string skeleton, atlas;
  friend auto operator<=>(const FigureFiles&, const FigureFiles&) = default;
};

// Has another thread read the files of figures that will soon be seen, in this order. Then nobody
// waits for them in the frame that shows them.
void readFiguresAhead(const std::vector<FigureFiles>& figures);
// Drops what was read and not shown yet. It holds no pictures.
void forgetFiguresAhead();

}  // namespace engine
