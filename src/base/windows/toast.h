#pragma once

#include "base/vyn.h"

namespace vyn {

// A short text that disappears by itself and takes no touches. It replaces the one that is shown.
// `callback` is called when it has gone.
void toast(std::string_view text, Value callback = {});

}  // namespace vyn
