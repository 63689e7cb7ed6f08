#pragma once

#include "engine/core/value.h"

namespace vyn {

// Stands out in a text that setColoredText() shows.
inline std::string highlighted(const engine::Value& words) {
  return "{#c0632b#" + words.text() + "}";
}

// Shows the model's latest records in "apply_reward", if that is open.
void refreshRewardWindow();

}  // namespace vyn
