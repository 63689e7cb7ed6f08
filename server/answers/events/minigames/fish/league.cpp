#include "server/answers/events/minigames/fish/league.h"

#include <cmath>
#include <map>
#include <numeric>

#include "game/events/minigames/fish/fights/fish_fight.h"
#include "game/events/minigames/fish/fights/fish_table.h"
#include "game/events/minigames/fish/fish_misc.h"

namespace server {
namespace calendar = vyn::fishCalendar;
using vyn::tables::activityFish;

namespace {

constexpr int heats = 4, firstSemiFinal = 5, final = 7;

// The two matches whose winners meet in a later one.
std::pair<int, int> before(int match) {
  const int stage = calendar::stageOf(match), cup = match - stage;
  return stage == final ? std::pair(cup + 5, cup + 6)
                        : std::pair(cup + 2 * (stage - heats) - 1, cup + 2 * (stage - heats));
}

// How strongly the crowd believes in the first fish. It looks at teeth and scales as much as at
// what a fish can do, so a good eye finds odds that are too high.
double beliefIn(int fish, int other, engine::Dice& dice) {
  auto looks = [](int id) { return activityFish->atkScore(id) + activityFish->defScore(id); };
  const double strength = std::pow(activityFish->score(fish) / activityFish->score(other), 4);
  const double beauty = std::pow(static_cast<double>(looks(fish)) / looks(other), 3);
  const double mood = 0.8 + 0.45 * dice.real();
  const double ratio = strength * beauty * mood;
  return std::clamp(ratio / (1 + ratio), 0.15, 0.85);
}

}  // namespace

const League& League::of(int64_t start) {
  static std::map<int64_t, League> leagues;
  constexpr size_t max = 8;
  const auto known = leagues.find(start);
  if (known != leagues.end()) return known->second;
  if (leagues.size() == max) leagues.clear();
  return leagues.emplace(start, League(start)).first->second;
}

League::League(int64_t start) {
  engine::Dice dice;
  dice.setSeed(static_cast<uint64_t>(start));
  std::vector<int> drawn(vyn::ActivityFishTable::count);
  std::iota(drawn.begin(), drawn.end(), 1);
  for (int number = 1; number <= calendar::matches; ++number) {
    const int stage = calendar::stageOf(number);
    Match& match = matches_[static_cast<size_t>(number) - 1];
    if (stage == 1) dice.shuffle(drawn);
    for (int side = 0; side < 2; ++side) {
      const int earlier = stage > heats ? (side ? before(number).second : before(number).first) : 0;
      match.fish[side] = earlier ? matchAt(earlier).fish[matchAt(earlier).winner - 1]
                                 : drawn[static_cast<size_t>(2 * stage - 2 + side)];
    }
    vyn::FishFight fight(match.fish[0], match.fish[1], dice);
    fight.run();
    match.winner = fight.winner() == &fight.b() ? 2 : 1;
    match.report = fight.writeReport();
    match.belief = beliefIn(match.fish[0], match.fish[1], dice);
  }
}

int League::fish(int match, int side, int64_t now) const {
  const int stage = calendar::stageOf(match), cup = match - stage;
  // Each cup is drawn once the one before is decided.
  bool isKnown = cup == 0 || calendar::isResultOut(cup, now);
  if (stage > heats) {
    const auto [left, right] = before(match);
    isKnown = calendar::isResultOut(side == 1 ? left : right, now);
  }
  return isKnown ? matchAt(match).fish[side - 1] : 0;
}

int League::winner(int match, int64_t now) const {
  return calendar::isResultOut(match, now) ? matchAt(match).winner : 0;
}

int64_t League::pool(int match, int side, int64_t now) const {
  // Many wait for the betting to open, so one coin of the player's never turns the odds over.
  constexpr int64_t hour = 3600, perHour = 650, atOnce = 1000;
  const int64_t first = vyn::tables::fishMisc->initialGold;
  const int64_t passed = std::min(now, calendar::closes(match)) - calendar::opens(match);
  const int64_t staked = passed < 0 ? 0 : atOnce + passed * perHour / hour;
  const double share = side == 1 ? matchAt(match).belief : 1 - matchAt(match).belief;
  const auto wanted = static_cast<int64_t>(share * static_cast<double>(2 * first + staked));
  return first + std::clamp<int64_t>(wanted - first, 0, staked);
}

}  // namespace server
