#pragma once

#include "base/vyn.h"

namespace vyn {

// The bubble alone, around the node. Its arrow points to the left.
void addBubbleFrame(engine::Node& node, int bubbleID);
// Puts the chat bubble of this id around what the node shows, with a few words in it. 0 is none.
void setBubble(Node& node, int bubbleID);

}  // namespace vyn
