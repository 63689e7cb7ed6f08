#pragma once

#include "engine/scene/node.h"

namespace vyn {

// What was taken already, or can't be had yet, lies in the shade: the icon itself is darker, in
// whatever shape it has.
void setShaded(Node& icon, bool isShaded);

}  // namespace vyn
