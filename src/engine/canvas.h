#pragma once

#include "engine/geometry.h"

namespace engine {

// What the tree is drawn on.
class Canvas {};

}  // namespace engine
