#pragma once

#include "base/windows/base_window.h"

namespace vyn {

// Asks how much somebody has been given so far, and lets the player choose presents.
void choosePresents(
    BaseWindow& window, int64_t player, std::function<void()> failed = [] {});

}  // namespace vyn
