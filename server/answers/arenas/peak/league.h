#pragma once

#include "server/answers/arenas/ladder.h"

namespace server {

using RoundTeams = std::vector<std::vector<Ref<Unit>>>;

// A level of the peak arena. Either the winner of a fight takes a better-placed loser's rank, or
// ranks follow from points. Rivals' points never change; the player's are the ladder's `points`.
struct PeakLeague {
  Ladder ladder;
  int firstPoints = 0;  // of a newcomer; 0 where there are none

  Value beginning() const;
  int rank(const Value& player) const;
  int rankOf(const Value& player, int number) const;
  int points(const Value& player) const { return player[ladder.key]["points"].toInt(); }
  int pointsOf(int number) const;
  RoundTeams teams(int number) const;

  std::vector<int> offered(Value& player) const;
  // Refuses a rival who isn't on offer.
  int offeredRival(const Value& player, const Value& id) const;
  void settle(Value& player, int number, bool playerWon) const;
  // The rival whose attack is due, or 0.
  int dueAttacker(Value& player, int64_t now) const;
  Value ranking(const Value& player) const;  // rank_list and my_rank
};

// Refuses a player to whom the peak isn't open yet.
void requirePeak(const Value& player);

}  // namespace server
