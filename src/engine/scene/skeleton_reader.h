#pragma once

#include <map>

#include "engine/core/value.h"
#include "engine/scene/figure_prefetch.h"
#include "engine/scene/skeleton_file.h"

namespace engine {

// The skeletons that others are "like", by path, so that one that all heroes share is read once.
using SkeletonBases = std::map<std::string, Value>;

// A figure as its files describe it. Its parts have no textures yet, and their areas are in units.
struct SkeletonDraft {
  std::shared_ptr<SkeletonFile> file = std::make_shared<SkeletonFile>();
  std::vector<std::string> pictures;  // of the parts
};

// Any thread may call it, with bases of its own. Throws an Error that names the file and the place.
SkeletonDraft readSkeleton(const FigureFiles& files, SkeletonBases& bases);

}  // namespace engine
