#pragma once

#include "base/vyn.h"

namespace vyn {

// When an activity or a season runs, by the server's clock: from its start to just before its end.
//
//   if (Period::of(activity).require()) buy();
struct Period {
  int64_t start = 0, end = 0;
  // Of a record with `start_time` and `end_time`.
  static Period of(const Value& record);

  enum class State { Before, Running, Over };
  State state() const;
  State stateAt(int64_t time) const;
  bool isRunning() const { return state() == State::Running; }
  // Until it begins, then until it ends, then 0.
  int64_t secondsLeft() const;

  // That it hasn't begun or is over, in the player's words; empty while it runs.
  std::string refusal() const;
  // Whether it runs. If not, a short text says so.
  bool require() const;
};

}  // namespace vyn
