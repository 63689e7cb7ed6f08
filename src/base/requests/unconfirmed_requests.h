#pragma once

#include <string>
#include <vector>

#include "base/vyn.h"

namespace vyn {

// Requests that were given up without knowing whether the server had carried them out, since the
// request or its reply was lost. The screen still offers the action, and a player who repeats it
// means the same one: it is sent with its first idempotency key, so that the server carries it out
// only once.
//
// The next login settles it, since its reply shows what was done. If one of these requests reaches
// the server only after that, it is refused: phones go on sending for a while what the game has
// given up.
class UnconfirmedRequests {
 public:
  // The code with which the server refuses such a late request. To repeat the action after that
  // takes a new key.
  static constexpr int neverDone = 3;

  void add(int mid, const Value& params, const std::string& key);
  // The first key of a request that is made again, which then no longer counts as given up. Empty
  // for a new request.
  std::string takeKey(int mid, const Value& params);
  Value keys() const;
  void clear() { requests_.clear(); }

 private:
  struct Request {
    int mid;
    Value params;
    std::string key;
  };
  std::vector<Request> requests_;  // oldest first: the same may have been meant twice
};

}  // namespace vyn
