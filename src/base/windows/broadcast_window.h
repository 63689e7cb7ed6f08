#pragma once

#include "base/windows/base_window.h"

namespace vyn {

// The window "broadcast": a line of news across the screen. Its `text` may have colours. A tap on
// it sends it away, and still reaches what lies below.
class BroadcastWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void updateText(const Value& params);
};

}  // namespace vyn
