#pragma once

namespace vyn {

// What the Cocoa Feast's games take.
constexpr int coin = 50173001, basket = 50173003, biscuit = 50173004, pot = 50173005;

}  // namespace vyn
