#pragma once

#include "engine/core/value.h"

namespace server {
using engine::Value;

// Makes a save of an earlier version one of today. Changes nothing in others.
void bringUpToDate(Value& player);

}  // namespace server
