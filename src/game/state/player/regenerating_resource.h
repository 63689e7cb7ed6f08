#pragma once

#include <cstdint>
#include <string>

namespace vyn {

struct CoolTime {
  std::string next, full;  // "00:05:10" to the next one, and until none is missing
};

// Something that comes back with time, one after the other, until none is missing: energy, skill
// points, free summons. The server tells how many there are and when the last one came; from there
// on both sides count alike. Made for one look, it first brings the two numbers up to date:
//
//   int64_t seconds = RegeneratingResource(energy, lastEnergy, 360, 60, now).secondsToFull();
class RegeneratingResource {
 public:
  // `last` is the second in which the last one came, 0 while none is missing. More than the limit
  // is never taken away.
  RegeneratingResource(int64_t& amount, int64_t& last, int64_t interval, int64_t limit,
                       int64_t now);

  int64_t amount() const { return amount_; }
  // Seconds; 0 when none is missing.
  int64_t secondsToNext() const;
  int64_t secondsToFull() const;
  CoolTime coolTime() const;
  // The second in which the next one comes; 0 when none is missing.
  int64_t nextTime() const { return last_ == 0 ? 0 : last_ + interval_; }

 private:
  int64_t amount_, last_, interval_, limit_, now_;
};

}  // namespace vyn
