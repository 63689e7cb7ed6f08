#pragma once

#include <functional>

#include "engine/core/value.h"

namespace vyn {

// What a feature does as soon as a player has logged in. By then the local records are that
// player's own, and the models have taken their parts of the login's reply. Stands in the
// feature's .cpp:
//
//   static const OnLogin guide{[](const engine::Value&) { resumeGuide(); }};
struct OnLogin {
  explicit OnLogin(std::function<void(const engine::Value& reply)> action);
};

void dispatchLogin(const engine::Value& reply);

}  // namespace vyn
