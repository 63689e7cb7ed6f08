#pragma once

#include "base/vyn.h"

namespace vyn {

// The same function, but silent once its owner is gone: for callbacks that travel in window params.
Value tied(Object& owner, Value function);

}  // namespace vyn
