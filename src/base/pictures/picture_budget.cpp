#include "base/pictures/picture_budget.h"

#include <limits>

#include "engine/graphics/pictures.h"
#include "engine/scene/figures_ahead.h"
#include "engine/scene/skeleton_file.h"

namespace vyn {

// Both drop unused skeletons first, since a cached skeleton keeps its texture loaded.
void keepPicturesInBudget() {
  engine::pictures().keepWithin(std::numeric_limits<size_t>::max());  // counts what is to be drawn
  if (engine::pictures().bytes() <= pictureBudget) return;
  engine::dropUnusedSkeletons();
  engine::pictures().keepWithin(pictureBudget);
}

void dropUnusedPictures() {
  engine::forgetFiguresAhead();
  engine::dropUnusedSkeletons();
  engine::pictures().dropUnused();
}

}  // namespace vyn
