#pragma once

#include <string>
#include <vector>

namespace engine {

struct FigureFiles {
  std::string skeleton, atlas;
  friend auto operator<=>(const FigureFiles&, const FigureFiles&) = default;
};

// Reads the files of figures that will soon be seen, in this order and on another thread, so that
// the frame that shows them doesn't have to wait.
void prefetchFigures(const std::vector<FigureFiles>& figures);
// Drops the files that were read but not shown yet. No pictures were read with them.
void dropPrefetchedFigures();

}  // namespace engine
