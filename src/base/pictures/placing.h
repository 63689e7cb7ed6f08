#pragma once

#include <string_view>

#include "base/vyn.h"
#include "engine/scene/sprite.h"

namespace vyn {

// Adds a picture to a container and stretches it over the whole of it. `align` is "center",
// "bottom_left" or "bottom_right"; anything else leaves it where it stands.
void displaySpriteOnContainer(const Ref<Node>& sprite, Node& container, bool stretch = true,
                              std::string_view align = "center");

// Adds a picture whose anchor stands at a place in the parent.
Sprite& addPicture(Node& parent, std::string_view path, Point anchor, Point place, int z = 0);

// The middle of a node, in its own coordinates.
Point middleOf(const Node& node);

// Gives a node another anchor, about which it then turns and grows, without moving it.
void changeAnchorPoint(Node& node, Point anchor);
// Moves the anchor to a point of the world, so that what is zoomed stays under the finger.
void changeAnchorPointByWorldSpacePoint(Node& node, Point world);

}  // namespace vyn
