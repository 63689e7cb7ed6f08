#pragma once

#include "server/crowd.h"
#include "server/mail.h"

// A ranking of made-up players with the player among them. Nothing of it is kept: the same seed
// gives the same people, and their scores grow with the part of the round that has passed.
//
//   const Standings races{.seed = round, .best = 3000, .middle = 800,
//                         .grown = elapsedFraction(start, end, world.now())};
//   return {{"self_rank", races.rank(points)}, {"rank_list", races.list(player, points)}};
//
// When the round ends, sendRankPrize(player, "event", races.rank(points), prize) pays it by mail.
namespace server {

double elapsedFraction(int64_t from, int64_t until, int64_t now);  // 0 to 1

struct Standings {
  int64_t seed = 0;
  int rivals = 100;
  // What the first and the one in the middle have in the end. With less for the first, as in a
  // race, less is better; such scores don't grow. A daily player should pass the middle, and the
  // first should have three times as much at most.
  int64_t best = 0, middle = 0;
  double grown = 1;
  int64_t unit = 1;  // scores are multiples of it
  int highestLevel = 95, lowestLevel = 25;
  const char* field = "score";  // its name in their records
  // Where the player votes for others: how much each of them was given, by their player_id.
  const Value* given = nullptr;

  int rank(int64_t own) const;  // 0 without a score
  // {who it is, score, rank}, from the place `first` on.
  Value list(const Value& player, int64_t own, int count = 50, int first = 1) const;
  // The player, with `before` others ahead and `behind` after; from the top when unranked.
  Value around(const Value& player, int64_t own, int before, int behind) const;
  // Who is the next to be passed, with `pre_rank`; nothing for the first and the unranked.
  Value above(int64_t own) const;
  // Of the rivals alone.
  int64_t scoreAt(int place) const;
  int64_t total() const;

 private:
  struct Rival {
    int number;
    int64_t score;
  };
  bool isRace() const { return best < middle; }
  int64_t scoreOf(int number) const;
  Value person(int number) const;
  std::vector<Rival> inOrder() const;
  int rankAmong(const std::vector<Rival>& order, int64_t own) const;
  Value record(const Rival& rival) const;
};

}  // namespace server
