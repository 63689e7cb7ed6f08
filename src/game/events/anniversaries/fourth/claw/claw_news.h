#pragma once

#include <string>

namespace vyn {

// What a doll brings, in words: "8000 x Gold, 2 x Spiced cocoa".
std::string clawPrizeText(int kind, int choice);

}  // namespace vyn
