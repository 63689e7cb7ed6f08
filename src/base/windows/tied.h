#pragma once

#include "base/vyn.h"

namespace vyn {

// The same function, which does nothing once its owner is gone: for callbacks in window params.
Value tied(Object& owner, Value function);

}  // namespace vyn
