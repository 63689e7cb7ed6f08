#pragma once

#include <string>

namespace vyn {

// What an item is good for, in words for the player, or money, whose ids are below 0. For an item
// without its own text, it is what it is made for. It may be empty.
std::string getItemDesc(int itemID);
// What it is made for, whatever its own text says.
std::string getItemUse(int itemID);

}  // namespace vyn
