#pragma once

#include <functional>
#include <string_view>

#include "base/registered.h"
#include "base/windows/base_window.h"

namespace vyn {

// A window that many features open may leave its class to them: when the params fit a variant, that
// one is made in place of the class that the window's row names.
struct WindowVariant {
  std::string_view window;
  std::function<bool(const Value& params)> fits;
  std::function<Ref<BaseWindow>()> make;
};

}  // namespace vyn
