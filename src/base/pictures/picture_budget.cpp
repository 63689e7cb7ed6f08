#include "base/pictures/picture_budget.h"

#include "engine/graphics/pictures.h"
#include "engine/scene/skeleton_file.h"

namespace vyn {

// In both, the figures go first: a cached one holds its sheet.
void keepPicturesInBudget() {
  if (engine::pictures().bytes() > pictureBudget) engine::dropUnusedSkeletons();
  engine::pictures().keepWithin(pictureBudget);
}

void dropUnusedPictures() {
  engine::dropUnusedSkeletons();
  engine::pictures().dropUnused();
}

}  // namespace vyn
