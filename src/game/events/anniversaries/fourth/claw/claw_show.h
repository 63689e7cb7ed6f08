#pragma once

#include "base/pictures/effect.h"
#include "base/windows/layout_host.h"
#include "game/events/anniversaries/fourth/claw/claw.h"

namespace vyn {

// The dolls and the claw in the machine's window. Whether a doll holds is known when an animation
// begins.
class ClawShow {
 public:
  ClawShow(LayoutHost& window, double speed);

  // Sets out dolls of these kinds, and sends the claw home.
  void deal(const std::vector<int>& kinds);

  // Steers the claw by hand for one step. draw() then shows the part of the step that has passed.
  void steer(int direction);
  void draw(float share);
  int slot() const { return slot_; }  // the one that is lit; 0 before the first step

  // Each calls back at its end. While one runs, nothing else may begin.
  bool isMoving() const { return isMoving_; }
  void lift(std::function<void()> done);             // the lit doll, to the chute
  void slip(std::function<void()> done);             // it falls, and the claw comes home
  void fetch(int slot, std::function<void()> done);  // automatically, from home

 private:
  struct Way {  // from a doll to the chute
    Point across, towards;
    double acrossSeconds, towardsSeconds;
    float dollGrows, clawGrows;
    Point dollTowards;
    bool jumps;  // the doll first jumps to below the claw, which was steered by hand
  };
  void carry(int slot, const Way& way, double delay, float rise, std::function<void()> done);
  void goHome();
  void hang(int slot);
  void light(int slot);
  void place(Point at, double scale);
  Node& doll(int slot) const;
  Node& lit(int slot) const;
  void play(const char* track, bool loop = false);
  Action playing(const char* track, bool loop = false);

  LayoutHost& window_;
  Claw claw_;
  Ref<SpineEffect> figure_;
  std::vector<Point> places_;  // of the dolls, in the layout
  Point before_;
  double scaleBefore_ = Claw::inFront;
  int slot_ = 0;
  bool isMoving_ = false;
};

}  // namespace vyn
