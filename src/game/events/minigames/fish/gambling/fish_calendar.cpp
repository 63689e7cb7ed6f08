#include "game/events/minigames/fish/gambling/fish_calendar.h"

#include <cmath>

#include "game/events/minigames/fish/fights/fish_table.h"
#include "game/events/minigames/fish/fish_misc.h"
#include "game/events/minigames/fish/gambling/gambling_tables.h"

namespace vyn::fishCalendar {

int64_t opens(int match) { return tables::activityFishGamblingOddSche->startTime(match); }
int64_t closes(int match) { return tables::activityFishGamblingOddSche->endTime(match); }

std::optional<int> current(int64_t now, bool onlyRunning) {
  for (int match = 1; match <= matches; ++match) {
    if (now > opens(match) && now < closes(match) + untilHistory) return match;
  }
  constexpr int64_t longestBreak = 2110;
  for (int match = 1; match < matches && !onlyRunning; ++match) {
    if (now > opens(match) && now <= closes(match) + longestBreak) return match + 1;
  }
  return {};
}

std::pair<double, double> odds(const Side& left, const Side& right) {
  if (!left.fish || !right.fish) return {};
  const double first = static_cast<double>(tables::fishMisc->initialGold);
  const auto poolA = static_cast<double>(left.pool), poolB = static_cast<double>(right.pool);
  if (poolA == first && poolB == first) {
    const double a = tables::activityFish->score(left.fish);
    const double b = tables::activityFish->score(right.fish);
    if (a <= 0 || b <= 0) return {};
    return {1 + std::pow(b / a, 6), 1 + std::pow(a / b, 6)};
  }
  if (poolA <= 0 || poolB <= 0) return {};
  const double paid = 1 - tables::fishMisc->commision;
  return {1 + poolB * paid / poolA, 1 + poolA * paid / poolB};
}

}  // namespace vyn::fishCalendar
