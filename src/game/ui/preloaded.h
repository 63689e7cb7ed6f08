#pragma once

#include "base/windows/base_window.h"

namespace vyn {

// A window that opens with data that was loaded before, and reloads it when it may be outdated:
//
//   class RegattaRanksWindow : public Preloaded<> {
//     void reloadState(Done loaded) override { regatta_.loadRanks(std::move(loaded)); }
//     void showState() override { ... }
//   };
template <class Window = BaseWindow>
class Preloaded : public Window {
 protected:
  using Window::Window;
  virtual void reloadState(Done loaded) = 0;

 private:
  void loadState(Done loaded) final {
    if (std::exchange(isLoaded_, true)) return reloadState(std::move(loaded));
    loaded();
  }
  bool isLoaded_ = false;
};

}  // namespace vyn
