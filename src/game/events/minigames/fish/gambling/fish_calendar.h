#pragma once

#include <cstdint>
#include <optional>
#include <utility>

// When which match of the Reef League is bet on, fought and shown. Matches are numbered from 1 to
// 21; seven make a cup, of which they are the stages. Times are seconds from the league's start.
//
// Betting opens at opens() and closes at closes(). Five minutes later the result is out, and after
// as many more the replay gives way to the next match.
namespace vyn::fishCalendar {

constexpr int matches = 21, stages = 7;
constexpr int64_t untilResult = 300, untilReplay = 310, untilHistory = 600;

constexpr int roundOf(int match) { return (match + stages - 1) / stages; }
constexpr int stageOf(int match) { return match - stages * (roundOf(match) - 1); }
constexpr int matchOf(int round, int stage) { return stages * (round - 1) + stage; }

int64_t opens(int match);
int64_t closes(int match);
inline bool isWaiting(int match, int64_t now) { return now < opens(match); }
inline bool isBetting(int match, int64_t now) { return now > opens(match) && now < closes(match); }
inline bool isFought(int match, int64_t now) {
  return now >= closes(match) && now < closes(match) + untilResult;
}
inline bool isResultOut(int match, int64_t now) { return now >= closes(match) + untilResult; }
inline bool isShown(int match, int64_t now) {
  return now > closes(match) + untilReplay && now < closes(match) + untilHistory;
}
inline bool isHistory(int match, int64_t now) { return now > closes(match) + untilHistory; }

// The current match: between two matches it is the next one, or none with `onlyRunning`.
std::optional<int> current(int64_t now, bool onlyRunning = false);

// The odds: how many coins each staked one pays if its side wins. Until somebody has bet they
// follow from the fish's scores, then from the pools. 0 while a fish isn't drawn.
struct Side {
  int fish = 0;
  int64_t pool = 0;
};
std::pair<double, double> odds(const Side& left, const Side& right);

}  // namespace vyn::fishCalendar
