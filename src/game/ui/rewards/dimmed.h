#pragma once

#include "engine/scene/node.h"

namespace vyn {

// Dims the icon of something that was already claimed: the icon is darker, whatever its shape, and
// its count can still be read. On a dark icon this is hardly visible, so add a tick or a stamp.
// Things without one, such as those that the player lacks, are faded instead.
void setDimmed(Node& icon, bool isDimmed);

}  // namespace vyn
