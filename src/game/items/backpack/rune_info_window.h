#pragma once

#include "base/windows/base_window.h"

namespace vyn {

class Rune;

// The window "rune_info": another player's rune. Whoever opens it calls setRune(), or gives the
// params `rune_id` and `player_id`.
class RuneInfoWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void setRune(int64_t runeID, int64_t playerID);

 private:
  void showRune(const Rune& rune);
};

}  // namespace vyn
