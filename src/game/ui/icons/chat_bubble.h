#pragma once

#include "base/vyn.h"

namespace vyn {

// Puts the chat bubble of this id around what the node shows, with a few words in it. 0 is none.
void setBubble(Node& node, int bubbleID);

}  // namespace vyn
