#include <cstdio>

#include "bench/bench.h"
#include "walks/deterministic_runs.h"
#include "walks/life/life.h"

// The first thirty days of a player who follows what the screen says. It prints what such a player
// complains about.
namespace vyn {
namespace {

Bench monthOfTaps("complaints in a month of taps", 0, [] {
  makeRunsDeterministic();
  Diary diary;
  Playthrough game(Playthrough::Records::InFiles);
  Life life(game, diary);
  life.begin();
  life.live(30);
  for (const std::string& fault : life.faults()) std::printf("%s\n", fault.c_str());
  return static_cast<double>(life.faults().size());
});

}  // namespace
}  // namespace vyn
