#pragma once

#include "base/windows/base_window.h"

namespace vyn {

class Rune;

// The window "rune_info": another player's rune. The opener calls setRune(), or passes the params
// `rune_id` and `player_id`.
class RuneInfoWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void setRune(int64_t runeID, int64_t playerID);

 private:
  void showRune(const Rune& rune);
};

}  // namespace vyn
