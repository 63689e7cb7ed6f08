#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>

namespace vyn {

// Replies tell amounts, not changes: one that a later one has overtaken may bring back old ones.
class ReplyOrder {
 public:
  int64_t nextPlace() { return ++lastSent_; }
  // Answers whether a later one was here before it.
  bool noteArrival(int64_t place, std::string_view reply) {
    newest_ = std::max(newest_, place);
    if (reply.find("\"economy_\"") == reply.npos) return false;
    newestAmounts_ = std::max(newestAmounts_, place);
    return place < newestAmounts_;
  }
  // The same, whatever they tell.
  bool isOvertaken(int64_t place) const { return place < newest_; }

 private:
  int64_t lastSent_ = 0, newest_ = 0, newestAmounts_ = 0;
};

}  // namespace vyn
