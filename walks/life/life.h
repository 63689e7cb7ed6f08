#pragma once

#include "walks/life/resident.h"

namespace vyn {

// The days of a player, visit after visit, with the same dice each time (DICE in the environment
// chooses others). Each morning is kept beside the diary, and a life can go on from there.
class Life {
 public:
  Life(Playthrough& game, Diary& diary, const Manner& manner = {});

  // A new player on a new device, or from such a morning on.
  void begin();
  void resumeFrom(const std::string& morning);
  void live(int days);

  const std::vector<std::string>& faults() const { return judge_.faults(); }

 private:
  void playUntilNight();
  void restart();
  void keepMorning();

  Playthrough& game_;
  Diary& diary_;
  Memory memory_, today_;
  Judge judge_;
  Resident resident_;
  int day_ = 1;
};

}  // namespace vyn
