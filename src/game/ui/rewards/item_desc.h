#pragma once

#include <string>

namespace vyn {

// What an item is good for, in words for the player, or money, whose ids are below 0. Items without
// a text of their own tell what they are made for; some have nothing to say.
std::string getItemDesc(int itemID);
// What it is made for, whatever its own text says.
std::string getItemUse(int itemID);

}  // namespace vyn
