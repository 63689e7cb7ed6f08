#pragma once

#include "engine/core/value.h"

namespace vyn {

// Takes over what a reply changes: fields that both have as records are merged in the same way, any
// other field of the source replaces the target's.
void tableMerge(engine::Value& target, const engine::Value& source);

}  // namespace vyn
