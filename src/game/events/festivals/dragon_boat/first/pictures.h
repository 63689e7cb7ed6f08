#pragma once

#include <string>

#include "engine/core/value.h"

namespace vyn {

// A boat by its number, which may come from other players' records.
inline std::string boatPicture(const engine::Value& boat) {
  const int number = boat.toInt();
  return "windows/activities/1060/boat" + std::to_string(number >= 1 && number <= 4 ? number : 1) +
         ".png";
}

}  // namespace vyn
