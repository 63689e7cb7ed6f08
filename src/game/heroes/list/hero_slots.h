#pragma once

namespace vyn {

// In crystals, for each time that the player makes room for more heroes.
inline constexpr int heroSlotsPrice = 50;

}  // namespace vyn
