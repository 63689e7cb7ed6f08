#pragma once

#include <array>
#include <string>

#include "engine/core/value.h"
#include "game/events/minigames/fish/gambling/fish_calendar.h"

// The 21 fights of one Reef League, the same for all who bet on them.
namespace server {

class League {
 public:
  // All of a league follows from its start, so it is computed once and kept.
  static const League& of(int64_t start);

  // Sides are 1 and 2, and times seconds from the start. What nobody can know yet is 0: who swims
  // in a semi-final, and who has won.
  int fish(int match, int side, int64_t now) const;
  int winner(int match, int64_t now) const;
  const std::string& report(int match) const { return matchAt(match).report; }
  // What all others have staked by then, and what lay there from the start.
  int64_t pool(int match, int side, int64_t now) const;

 private:
  struct Match {
    int fish[2] = {}, winner = 0;
    double belief = 0;  // of the crowd, in the first side
    std::string report;
  };
  explicit League(int64_t start);
  const Match& matchAt(int match) const { return matches_.at(static_cast<size_t>(match) - 1); }

  std::array<Match, vyn::fishCalendar::matches> matches_;
};

}  // namespace server
