#pragma once

#include "base/vyn.h"

// How all windows of the reef show its fish. Each clears the node first.
namespace vyn {

// As large as a card, in the middle of the node. One that nobody knows yet, 0, is a question mark.
Ref<Node> showFish(Node& place, int fish, float scale = 1);
// Icons as large as the node: the fish in the frame of its quality, or of another one, and its
// skill.
void showFishIcon(Node& place, int fish, bool gray = false, int quality = 0);
void showFishSkill(Node& place, int fish);

}  // namespace vyn
