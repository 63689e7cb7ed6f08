#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "engine/core/object.h"

namespace engine {

// The function that a widget calls when something happens to it. It may be replaced while it runs,
// and is no longer called after the widget's clean-up.
template <class... Arguments>
class Callback {
 public:
  using Function = std::function<void(Arguments...)>;

  void set(Object& widget, Function function) {
    tie_ = Tie(widget);
    function_ = std::make_shared<const Function>(std::move(function));
  }
  void operator()(Arguments... arguments) const {
    const auto function = function_;
    if (function && *function && tie_.holds()) (*function)(arguments...);
  }

 private:
  Tie tie_;
  std::shared_ptr<const Function> function_;
};

}  // namespace engine
