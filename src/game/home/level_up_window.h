#pragma once

#include <set>

#include "base/windows/base_window.h"

namespace vyn {

// The window "levelup": a happy moment that a tap ends. Its params are `vals` with oldLev, newLev,
// oldEnergy, newEnergy and perhaps newFuncIDs.
class LevelUpWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  // One more part of the game that has opened: {{"funcID", id}}.
  void addFuncID(const Value& params);

 private:
  void celebrate(int oldLev, int newLev);
  void placeFunctions();

  std::set<int> shown_;
};

}  // namespace vyn
