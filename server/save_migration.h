#pragma once

#include "engine/core/value.h"

namespace server {
using engine::Value;

// Makes a save of an earlier version, or a damaged one, one of today. Changes nothing in others.
void migrateSave(Value& player);

}  // namespace server
