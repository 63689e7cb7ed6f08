#pragma once

namespace vyn {

// What the lantern machines take, and the guests of the night.
constexpr int moonCoin = 50174001, nightCoin = 50174002, guestsBell = 50174003;

}  // namespace vyn
