#pragma once

#include "server/answers/arenas/peak/league.h"

// Matches of three teams against three, in both forms of the peak arena.
namespace server {

struct PeakMatch {
  RoundTeams attackers, defenders = {};
  std::vector<int> stars = {};  // the attacker's, by round
  Value reports = Value::list();
  bool isWon = false;  // by the attacker
};

// Reads a list of texts such as "12|7@2". Refuses unless there is a team for each round, all are
// the player's own, and nobody fights twice.
RoundTeams loadRoundTeams(Value& player, const Value& texts);
// Makes those texts from a request with team1 to team3 and pet1 to pet3.
Value roundTeamTexts(const Value& request);
// A list of {formation_info, pet_info}.
Value formationsOf(const RoundTeams& teams);
// Deals the player's heroes into three evenly strong teams. Empty with too few heroes.
Value dealtTeams(const Value& player);

// The seed of the player's next match. It stays until that is settled, so giving up gains nothing.
uint32_t peakSeed(Value& player);
// Takes the device's match against these defenders: plays each round again, settles the fight and
// pays its coins. Refuses a match that doesn't follow from these teams and that seed.
PeakMatch takePeakMatch(Value& player, const Value& request, RoundTeams defenders);
// Returns nothing when the defence isn't complete any more.
std::optional<PeakMatch> attackPeakDefense(Value& player, RoundTeams attackers,
                                           const Value& defense);

// -- The older form, which shares some requests

bool isOldPeakRival(const Value& id);
Value takeOldPeakResult(const Value& request, Value& player, World& world);
Value oldPeakReportKeys(const Value& player);  // as PEAK_RECORDS lists them

}  // namespace server
