#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>

namespace vyn {

// Replies carry totals, not changes: one that arrives after a newer one may bring back old totals.
class ReplyOrder {
 public:
  int64_t nextPlace() { return ++lastSent_; }
  // Whether the totals in this reply are older than those that have arrived already.
  bool noteArrival(int64_t place, std::string_view reply) {
    newest_ = std::max(newest_, place);
    if (reply.find("\"economy_\"") == reply.npos) return false;
    newestAmounts_ = std::max(newestAmounts_, place);
    return place < newestAmounts_;
  }
  // Whether any reply to a later request has arrived already.
  bool isOvertaken(int64_t place) const { return place < newest_; }

 private:
  int64_t lastSent_ = 0, newest_ = 0, newestAmounts_ = 0;
};

}  // namespace vyn
