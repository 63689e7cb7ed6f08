#pragma once

#include "base/windows/features.h"
#include "base/windows/window_manager.h"

namespace vyn {

// For a way to a window that may lie open below the one that asks: openFeature() would leave it
// there. It opens anew, in front.
inline void openInFront(std::string_view name, const Value& params = {}) {
  closeWindow(name);
  openFeature(name, params);
}

}  // namespace vyn
