#pragma once

#include <string>

namespace vyn {

// What a doll brings, in words: "Gold*8000、Spiced cocoa*2".
std::string clawPrizeText(int kind, int choice);

}  // namespace vyn
