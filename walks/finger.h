#pragma once

#include <string>
#include <string_view>

#include "base/vyn.h"
#include "engine/scene/node.h"

// Finds things on the screen and touches them as a player would. A place is written as
//
//   ok_btn                the node of that name in the newest window that has one
//   arena/ok_btn          the same in that window
//   offers[3]/buy         in the third row of a list, which is scrolled there, or in the third
//                         visible child of any other node
//   "Gold"  @SHOP_GOLD    the label that says this, or the text of this key
namespace vyn {

// Empty when there is none.
Ref<Node> findPlace(std::string_view place);
// What a label or a button says. Throws when there is no text.
std::string textAt(std::string_view place);
// "arena/tickets/plus" for messages: from the window down.
std::string pathOf(const Node& node);

constexpr int theFinger = 1;
// Puts the finger down and answers where. Throws when the place isn't there, is hidden or is
// covered, and says which.
Point press(std::string_view place);
Point press(Node& target);

}  // namespace vyn
