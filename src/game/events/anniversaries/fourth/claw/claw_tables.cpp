#include "game/events/anniversaries/fourth/claw/claw_tables.h"

#include <algorithm>

#include "base/tables/refresh_cost.h"

namespace vyn {
namespace {

int chosen(const std::vector<int>& gifts, int choice) {
  return choice >= 1 && choice <= std::ssize(gifts) ? gifts[static_cast<size_t>(choice - 1)] : 0;
}

}  // namespace

int clawGift(int kind, int choice) {
  const int jackpot = chosen(tables::clawMisc->jackpots, choice);
  return kind == ActivityUfocatcherTable::jackpot && jackpot != 0
             ? jackpot
             : tables::fourthAnniUfocatcherTable->gift(kind);
}

int clawBonus(int choice) { return chosen(tables::clawMisc->bonuses, choice); }

int clawRefreshPrice(int times) {
  constexpr int lastPrice = 330;
  int row = std::clamp(times + 1, 1, lastPrice);
  while (row > 1 && tables::refreshCost->ufocatcherCost(row) == 0) --row;
  return tables::refreshCost->ufocatcherCost(row);
}

}  // namespace vyn
