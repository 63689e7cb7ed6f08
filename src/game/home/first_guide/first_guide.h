#pragma once

#include <string>

// The first guide as the home screen sees it: lessons that each begin with a tap on one of its
// buttons. The windows behind the button lead on, and the lesson ends back at home.
namespace vyn {

struct Lesson {
  int start;                   // the step at which home points at the button
  int end;                     // from this step on it has been learnt
  std::string button;          // of a HomeButton; without one the player is free until it is done
  int next = 0;                // the step that the window behind the button waits for
  bool (*isDone)() = nullptr;  // there is nothing to show, wherever the guide stands
};

// The one that begins with this step, or none.
const Lesson* lessonAt(int step);

// Brings the guide to a step from which home can lead on: an interrupted lesson begins again. One
// that was interrupted several times in this run is skipped, since something prevents it.
void resumeLessons();

}  // namespace vyn
