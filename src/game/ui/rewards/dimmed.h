#pragma once

#include "engine/scene/node.h"

namespace vyn {

// What was taken already is dimmed: the icon itself is darker, in whatever shape it has, and its
// count can still be read. On a dark icon that is hardly seen, so a tick or a stamp goes with it;
// what has none, such as things that the player lacks, is faint instead.
void setDimmed(Node& icon, bool isDimmed);

}  // namespace vyn
