#pragma once

#include <array>

#include "base/names/constants.h"
#include "game/state/hero/growth_tables.h"

namespace vyn {

// One round of practice, as the client shows it and the server charges it. Each of the three main
// attributes that isn't locked moves by chance; the player then keeps the outcome or lets it go.
struct PracticeRound {
  int style = 1;  // a row of the practice types
  std::array<bool, 3> locks = {};

  // The plain style is free once in a while, and otherwise a ticket pays for it. Locks always cost.
  enum class Payment { Money, Free, Ticket };
  Payment payment(int64_t sinceLastFree, int64_t tickets) const {
    if (style != 1) return Payment::Money;
    if (sinceLastFree >= TimeGap) return Payment::Free;
    return tickets > 0 ? Payment::Ticket : Payment::Money;
  }

  int lockRow() const { return 1 + static_cast<int>(std::ranges::count(locks, true)); }
  bool exists() const {
    return tables::practiceType->has(style) && tables::practiceLock->has(lockRow());
  }
  bool takesGold() const { return tables::practiceType->getCurrencyType(style) == 1; }
  int64_t price(Payment by) const {
    const PracticeLockTable& locked = *tables::practiceLock;
    return (by == Payment::Money ? tables::practiceType->getNum(style) : 0) +
           (takesGold() ? locked.getMana(lockRow()).value_or(0) : locked.getCryStal(lockRow()));
  }
  int maxPoints() const { return tables::practiceLock->getUpLimie(lockRow()); }
  // Whether an attribute that isn't locked can still rise.
  bool canRaise(const std::vector<int>& points) const {
    for (size_t i = 0; i < locks.size(); ++i) {
      if (!locks[i] && points[i] < maxPoints()) return true;
    }
    return false;
  }
};

// The index of its outcome in `waiting`, the undecided {who, points}; the size if there is none.
inline size_t placeOfOutcome(const Value& waiting, const Value& who) {
  size_t place = 0;
  while (place < waiting.size() && waiting[place]["who"] != who) ++place;
  return place;
}

}  // namespace vyn
