#pragma once

#include "base/windows/base_window.h"

namespace vyn {

// Shows every icon, card and badge on a few sheets, to look at while drawing them. `page` (from 1)
// says which sheet comes first.
class GalleryWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;

 private:
  void show(size_t page);
};

}  // namespace vyn
