#pragma once

#include "server/world.h"

// Matches of several rounds, which clients watch through RoundSeries. One is kept as its two sides
// and the seeds of its rounds, which are fought again when they are asked for. A side is
// {info, team, pet}: the player as others see one, the heroes' records, and perhaps a pet's.
namespace server {

struct MatchTerms {
  int campaignType;  // whose rules count
  int rounds;        // it ends when a side has won most of them
  bool isOnEqualFooting;
};
// The match has both sides as A and B, and how many rounds they have won as A_wins and B_wins.
Value fightMatch(const MatchTerms& terms, const Value& sideA, const Value& sideB);
const Value& winnerOf(const Value& match);  // its side

// Rounds count from 1.
int roundsOf(const Value& match);
Value roundReport(const Value& match, int round);  // as a list of one {content}
// All that the client needs to show a round. Refuses one that the match doesn't have.
Value roundReply(const Value& match, int round, int refusal);

}  // namespace server
