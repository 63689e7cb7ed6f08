#pragma once

#include <cstdint>
#include <string>

namespace vyn {

struct CoolTime {
  std::string next, full;  // "00:05:10" to the next one, and until none is missing
};

// Something that regenerates one by one until it is full: energy, skill points, free summons. The
// server sends the amount and when the last one came; from there on, client and server count alike.
// Create one for each query. It first brings both numbers up to date:
//
//   int64_t seconds = RegeneratingResource(energy, lastEnergy, 360, 60, now).secondsToFull();
class RegeneratingResource {
 public:
  // `last` is the time at which the last one came, 0 while it is full. An amount above the limit is
  // never reduced.
  RegeneratingResource(int64_t& amount, int64_t& last, int64_t interval, int64_t limit,
                       int64_t now);

  int64_t amount() const { return amount_; }
  // Seconds; 0 when it is full.
  int64_t secondsToNext() const;
  int64_t secondsToFull() const;
  CoolTime coolTime() const;
  // The time at which the next one comes; 0 when it is full.
  int64_t nextTime() const { return last_ == 0 ? 0 : last_ + interval_; }

 private:
  int64_t amount_, last_, interval_, limit_, now_;
};

}  // namespace vyn
