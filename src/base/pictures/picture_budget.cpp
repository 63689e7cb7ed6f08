#include "base/pictures/picture_budget.h"

#include <limits>

#include "engine/graphics/pictures.h"
#include "engine/scene/figure_prefetch.h"
#include "engine/scene/skeleton_file.h"

namespace vyn {

// Both drop unused skeletons first, since a cached skeleton keeps its texture loaded.
void keepPicturesInBudget() {
  engine::pictures().trimTo(std::numeric_limits<size_t>::max());  // counts what is to be drawn
  if (engine::pictures().bytes() <= pictureBudget) return;
  engine::dropUnusedSkeletons();
  engine::pictures().trimTo(pictureBudget);
}

void dropUnusedPictures() {
  engine::dropPrefetchedFigures();
  engine::dropUnusedSkeletons();
  engine::pictures().dropUnused();
}

}  // namespace vyn
