#pragma once

#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"

namespace vyn {

// Who fights one round of a match. Between windows it travels as {heros, pet}.
struct PeakTeam {
  std::vector<Ref<Hero>> heros;
  Ref<Pet> pet;

  int64_t force() const;
  std::string heroIDs() const;  // "12|7|30"
  std::string petID() const;    // empty for none
  std::string text() const;     // "12|7|30@2"
};
using PeakTeams = std::vector<PeakTeam>;

// Both take three at most.
PeakTeams peakTeamsOf(const Value& teams);
// The older arena keeps heroes and pets apart, in a list or a record for each round.
PeakTeams peakTeamsOf(const Value& heroGroups, const Value& petGroups);

// Fills a row that has the nodes "members" and "force". A team that lies face down shows neither.
class LayoutHost;
void showPeakTeam(LayoutHost& row, const PeakTeam& team, bool isFaceDown = false);

}  // namespace vyn
