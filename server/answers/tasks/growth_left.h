#pragma once

#include <string_view>

#include "engine/core/value.h"

namespace server {
using engine::Value;

// Some day heroes have learned, enchanted and been given all there is. Answers whether the player
// can still do this deed so often, be it after raising a level or a rank. Most have no end.
bool isLeftToDo(const Value& player, std::string_view deed, int times);

bool canGainFavor(const Value& hero);  // by presents

}  // namespace server
