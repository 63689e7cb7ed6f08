#pragma once

#include <array>

#include "base/windows/base_window.h"

namespace vyn {

// A window whose pictures take taps within four slanted corners, given on the stage.
class HotAreaWindow : public BaseWindow {
 public:
  using Corners = std::array<Point, 4>;
  static bool isEventPossibleOnNode(const Corners& points, float x, float y);
  void didClose(const Value&) override;

 protected:
  void armHotArea(std::string_view picture, Corners corners, std::function<void()> action);
};

// The way into the dream world. The model has to be loaded before it opens.
class DreamWorldMainWindow : public HotAreaWindow {
 public:
  void willOpen(const Value&) override;
  void showState() override;
  void continueWalk();

 private:
  void start();
};

}  // namespace vyn
