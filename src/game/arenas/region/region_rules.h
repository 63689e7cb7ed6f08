#pragma once

#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"

// What the region arena's screens and its server both go by.
namespace vyn {

int regionArenaLevel();  // from which on a player may take part

// The rows of the playoffs' schedule. Eight groups of four each send their winner on.
struct PlayoffStage {
  enum { Qualifying = 1, Groups, GroupFinals, QuarterFinals, SemiFinals, Final, Over };
  static constexpr int groups = 8, inGroup = 4, players = groups * inGroup;
  static constexpr int lastSupportStage = GroupFinals;  // until that is decided
};

// Two weeks: ranked and casual fights until the qualifying ends, and then the playoffs.
class RegionSeason {
 public:
  explicit RegionSeason(int64_t now);

  int number() const { return number_; }
  int64_t start() const;
  int day() const;  // from 1
  // When a stage is decided; Over is the season's end.
  int64_t timeOf(int stage) const;
  bool isArenaClosed() const { return now_ >= timeOf(PlayoffStage::Qualifying); }

 private:
  int64_t now_;
  int number_;
};

// In a live match the sides take turns choosing. The notice's `stage` counts the turns that are
// over.
struct DraftTurn {
  bool isOfSideA;
  size_t heroes;  // none: it is the pet's turn
};
inline constexpr DraftTurn draftTurns[] = {{true, 1}, {false, 2}, {true, 2}, {false, 2},
                                           {true, 2}, {false, 1}, {true, 0}, {false, 0}};
inline constexpr int draftTurnCount = std::size(draftTurns);

// Copies of a player's heroes as they fight in ranked fights: with the boosts that were bought, on
// the arena's standard. One who was only called for the season has its table id as its id.
std::vector<Ref<Hero>> regionRoster(const std::vector<Ref<Hero>>& own, const Value& awards);
Ref<Pet> regionPet(const Pet& own);
// Those with these ids, in that order, as far as there are any.
std::vector<Ref<Hero>> pickByIDs(const std::vector<Ref<Hero>>& roster, const std::vector<int>& ids);

// Somebody else's hero or pet of a record with table_id and star, on the standard of ranked fights.
Ref<Hero> regionHeroOf(const Value& record);
std::vector<Ref<Hero>> regionHeroesOf(const Value& team);  // without those that no table knows
Ref<Pet> regionPetOf(const Value& record);                 // empty for an empty record

}  // namespace vyn
