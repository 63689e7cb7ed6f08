#pragma once

#include <string_view>

#include "engine/core/value.h"

namespace server {
using engine::Value;

// In the end, heroes have nothing left to learn, to enchant or to be given. Returns whether the
// player can still do this action `times` times, if need be after raising a level or a rank. Most
// actions never run out.
bool isLeftToDo(const Value& player, std::string_view deed, int times);

bool canGainFavor(const Value& hero);  // from presents

}  // namespace server
