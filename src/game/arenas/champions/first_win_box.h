#pragma once

#include "base/pictures/effect.h"
#include "base/windows/base_window.h"
#include "game/arenas/champions/champions_league.h"

namespace vyn {

// The box in the league's window that pays for the first win of a day. Until that win, a finger on
// it shows what is inside.
class FirstWinBox {
 public:
  // The window has the nodes "icon_box", "icon_cover", "box_touch" and "pos_tip".
  explicit FirstWinBox(BaseWindow& window) : window_(window) {}
  // Called again, it changes only what is different, as after the turn of the day.
  void show(const LeagueInfo& info);

 private:
  enum class State { Unknown, Preview, Ready, Taken };
  void clear();
  void offerPreview();
  Node& addTip(int gift);
  void makeReady();
  void open();
  void claim();
  Ref<SpineEffect> addEffect(const std::string& name);

  BaseWindow& window_;
  State state_ = State::Unknown;
  int gift_ = 0;  // that is in it
  Ref<SpineEffect> idle_, opening_;
  Point lidPlace_;
};

}  // namespace vyn
