#pragma once

namespace vyn {

// What the lantern machines take.
constexpr int moonCoin = 50174001, nightCoin = 50174002;

}  // namespace vyn
