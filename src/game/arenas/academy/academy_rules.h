#pragma once

#include <map>
#include <set>

#include "game/arenas/academy/academy_tables.h"
#include "game/state/hero/hero.h"

// What the client and the server both calculate for the academy arena.
namespace vyn {

inline constexpr int academyFunction = 147;  // its row of the function table

enum class AcademyStage { SignUp = 1, EndSignUp, Battle, End };
enum class AcademyPhase { Order = 1, Ready };

struct AcademyLand {
  int64_t owner = 0;
  bool produces = false;
  int kind = 0;  // a row of the resource table
  int teams = 0;
  bool hasV = false;  // linked to its owner's base
};
using AcademyLands = std::map<int, AcademyLand>;

// A move when its target is the player's own land, else an attack.
struct AcademyCommand {
  int from = 0, to = 0;
  std::vector<int> teams;

  int price() const;  // in action points
  static std::vector<AcademyCommand> listFrom(const Value& list);
  static Value toList(const std::vector<AcademyCommand>& commands);
};

// Gives hasV to every land that `owner` reaches from this one without leaving their own.
void markLinkedLands(AcademyLands& lands, int64_t owner, int from);
// The shared regions of which `owner` has every land. A home region is never among them.
std::set<int> heldRegions(const AcademyLands& lands, int64_t owner);

struct AcademyYield {
  int action = 0, summon = 0, agility = 0;
};
// Twice as much in a region that is held.
AcademyYield yieldOfLand(int kind, bool isRegionHeld);
AcademyYield yieldOfLands(const AcademyLands& lands, int64_t owner);
// How many lands a player holds, and what they are worth: the greater pair is ahead.
std::pair<int, int> standingOf(const AcademyLands& lands, int64_t owner);
int countBuffLands(const AcademyLands& lands, int64_t owner);

// A recruit at the academy's standard. The player's `own` hero of that kind, if there is one,
// lends its stars and its second awakening.
Ref<Hero> academyHero(int tableID, const Ref<Hero>& own);

}  // namespace vyn
