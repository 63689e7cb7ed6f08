#pragma once

#include "engine/core/value.h"

namespace server {

// What turns `before` into `after`. It holds what JSON can:
//
//   [5]                                 this value; [null] for a field that is gone
//   {"gold": [5], "tower": {...}}       a record in which these fields have changed
//   {"items": [7, 8, [9, {...}], ...]}  a list: what stood at 7 and 8, what has become of 9, ...
engine::Value changesBetween(const engine::Value& before, const engine::Value& after);
engine::Value withChanges(const engine::Value& before, const engine::Value& changes);

}  // namespace server
